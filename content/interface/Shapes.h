#pragma once
// The shapes of the interface. To the game they are images: it sets their colour and how full they are.
#include "content/interface/Palette.h"
#include "engine/ui/Image.h"

namespace content {

/// Panels, buttons, frames, shades behind words.
class Plate : public engine::Image {
public:
    float Lean = Slope;
    float Radius = 0;
    float Line = 0;        ///< Width of a frame; 0: it is filled.
    engine::Vec4 Fade{1};  ///< Opacity at its left, right, lower and upper end.
    bool Opens = false;    ///< Makes way for the cape: buttons, tiles, rows.

    void Paint(engine::Painter& painter, engine::Vec2 size) override;
};

/// Health, energy, timers. What it loses stays for a moment and then runs after it.
class Bar : public engine::Image {
public:
    float Lean = Slope;
    float Cloth = 0;  ///< 0.8: the filling is the cape.
    engine::Color Trail = Glove;
    engine::Color Ground = Glove.WithAlpha(0.18f);
    bool LeavesTrail = false;
    float Preview = 0;  ///< Where it is going, shown by the trail.

    void Paint(engine::Painter& painter, engine::Vec2 size) override;

private:
    void FollowFill();

    float _trail = 0, _before = 0, _rest = 0;
};

/// Rings, discs and sectors; `FillAmount` is the share of the circle, clockwise from the top.
class Ring : public engine::Image {
public:
    static constexpr float Disc = 1e4f;
    float Width = Disc;

    void Paint(engine::Painter& painter, engine::Vec2 size) override;
};

/// A picture whose sides lean, or a round one.
class CutPicture : public engine::RawImage {
public:
    float Lean = Slope;
    float Radius = 0;
    float Saturation = 1;
    engine::Vec2 Focus{0.5f};  ///< The part of the texture that stays in sight where the rectangle has other sides.

    void Paint(engine::Painter& painter, engine::Vec2 size) override;
};

/// A sprite that covers its whole rectangle and keeps its proportions.
class CoveringImage : public engine::Image {
public:
    void Paint(engine::Painter& painter, engine::Vec2 size) override;
};

}  // namespace content
