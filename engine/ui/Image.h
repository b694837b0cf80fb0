#pragma once
#include "engine/core/Bounds.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"

namespace engine {

class Texture;

/// A picture for images, or a part of one.
struct Sprite {
    std::shared_ptr<const engine::Texture> Texture;
    Rect Part{Vec2(0), Vec2(1)};        ///< Of the texture.
    Vec2 Size{0};                       ///< Canvas units when nothing else says how large it is.
    Vec4 Border{0};                     ///< Left, lower, right and upper rim in canvas units, which keep their width.
    /// The texture tells distances to an outline, so it is sharp at every size and takes the image's colour: 128 on the edge,
    /// `Spread` units from 0 to 255.
    float Spread = 0;
};

/// A sprite in a rectangle, or a plain rectangle without one. Game code knows every filled or coloured shape as an image.
class Image : public Graphic, public LayoutContent {
public:
    enum class Filling : uint8_t { Whole, Right, Left, Up, Down, Around };

    std::shared_ptr<const engine::Sprite> Sprite;
    Filling Fill = Filling::Whole;      ///< The way in which it fills up.
    float FillAmount = 1;               ///< 0..1.
    bool KeepsAspect = false;           ///< Its sprite is as large as fits instead of filling the rectangle.

    void Paint(Painter& painter, Vec2 size) override;
    Extent AskedWidth() override;
    Extent AskedHeight(float width) override;
};

/// A texture in a rectangle: a map, a film, a figure.
class RawImage : public Graphic {
public:
    std::shared_ptr<const engine::Texture> Texture;     ///< None: a plain rectangle.
    Rect Part{Vec2(0), Vec2(1)};        ///< What it shows of it.

    void Paint(Painter& painter, Vec2 size) override;
};

}  // namespace engine
