#pragma once
#include "engine/core/Bounds.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"

namespace engine {

class Texture;

/// A picture for images, or a part of one.
struct Sprite {
    std::shared_ptr<const engine::Texture> Texture;
    Rect Part{Vec2(0), Vec2(1)};  ///< Of the texture, from its lower left.
    Vec2 Size{0};                 ///< Canvas units, when nothing else says how large it is.
    Vec4 Border{0};               ///< Left, lower, right and upper rim in canvas units, which keep their width.
    /// Not 0: the texture tells how far an outline is, so the sprite is sharp at every size and takes the image's
    /// colour. 128 of 255 lie on it, 255 so many units of `Size` within. The texture goes on for a sixteenth of the
    /// size around the part.
    float Outline = 0;
};

/// A sprite in a rectangle, or a plain rectangle without one. To the game, everything that is filled or coloured is
/// an image.
class Image : public Graphic, public LayoutContent {
public:
    enum class Filling : uint8_t { Whole, Right, Left, Up, Down };

    std::shared_ptr<const engine::Sprite> Sprite;
    Filling Fill = Filling::Whole;  ///< Where it grows to when it fills up.
    float FillAmount = 1;           ///< 0..1.
    bool KeepsAspect = false;       ///< The sprite is as large as fits instead of filling the rectangle.
    float Halo = 0;  ///< A rim around an outline, in units of the sprite's size: for what lies on no plate.
    engine::Color HaloColor{0, 0, 0, 0.8f};

    void Paint(Painter& painter, Vec2 size) override;
    Extent AskedWidth() override;
    Extent AskedHeight(float width) override;

private:
    void PaintSliced(Painter& painter, Vec2 size) const;
    void PaintWhole(Painter& painter, Vec2 size) const;
};

/// A texture in a rectangle: a map, a film, a figure.
class RawImage : public Graphic {
public:
    std::shared_ptr<const engine::Texture> Texture;  ///< None: a plain rectangle.
    Rect Part{Vec2(0), Vec2(1)};                     ///< What it shows of it.

    void Paint(Painter& painter, Vec2 size) override;
};

}  // namespace engine
