/*
 * Turns a sprite, a texture or nothing at all into shapes for the painter, and tells layouts how
 * large a sprite wants to be. A sprite with a border is cut into nine pieces, and all else becomes
 * a single shape. Both ways work in canvas units around the middle of the rectangle, with y
 * upwards, and multiply `Color` by `Tint`. A material set on the element replaces the built-in
 * ones, which are shared so that their shapes can be drawn together.
 */
#include "engine/ui/Image.h"

#include "engine/render/Material.h"
#include "engine/ui/Painter.h"

namespace engine {
namespace {

constexpr float OutlineRoom = 1 / 16.f;

const std::shared_ptr<Material>& Plain() {
    static const auto& material = Painter::MaterialOf("CanvasPlain");
    return material;
}
const std::shared_ptr<Material>& Picture() {
    static const auto& material = Painter::MaterialOf("CanvasPicture");
    return material;
}
const std::shared_ptr<Material>& Outline() {
    static const auto& material = Painter::MaterialOf("CanvasOutline");
    return material;
}

Vec4 PartOf(const Rect& part) { return {part.Min, part.Size()}; }

}  // namespace

// Materials of the game's own learn what part of the texture a piece shows (A), and how large the whole rectangle is
// and where in it the piece lies (B).

// ---- sprites ----

void Image::Paint(Painter& painter, Vec2 size) {
    // A border on one side is enough for nine pieces. Filling, aspect and outline are handled in
    // `PaintWhole` alone, so they have no effect on a sprite with a border.
    if (Sprite && Sprite->Border != Vec4(0))
        PaintSliced(painter, size);
    else
        PaintWhole(painter, size);
}

void Image::PaintWhole(Painter& painter, Vec2 size) const {
    Rect place{-size * 0.5f, size * 0.5f}, part = Sprite ? Sprite->Part : Rect{Vec2(0), Vec2(1)};
    // The smaller of the two ratios makes the sprite fit both ways: 200 x 100 in a square of 100
    // gives 0.5, so 100 x 50 in the middle. A sprite without a size would divide by zero and fills
    // the rectangle instead.
    if (KeepsAspect && Sprite && Sprite->Size.x > 0 && Sprite->Size.y > 0) {
        const Vec2 fitting = Sprite->Size * std::min(size.x / Sprite->Size.x, size.y / Sprite->Size.y);
        place = {-fitting * 0.5f, fitting * 0.5f};
    }
    if (Fill != Filling::Whole) {
        const float empty = 1 - Clamp01(FillAmount);
        // Place and part lose the same share at the same side, so the picture is uncovered and not
        // squeezed. With `Right` and an amount of 0.25, a width of 100 keeps its left 25 and shows
        // the left quarter of the part.
        const auto cut = [&](Rect& rect) {
            const Vec2 off = rect.Size() * empty;
            if (Fill == Filling::Right) rect.Max.x -= off.x;
            if (Fill == Filling::Left) rect.Min.x += off.x;
            if (Fill == Filling::Up) rect.Max.y -= off.y;
            if (Fill == Filling::Down) rect.Min.y += off.y;
        };
        cut(place);
        cut(part);
    }
    ShapeNumbers shape{.Center = place.Center(),
                       .Size = place.Size(),
                       .Fill = FillAmount,
                       .A = PartOf(part),
                       .B = {size, place.Center()},
                       .First = Color * Tint};
    const bool isOutline = Sprite && Sprite->Outline > 0;
    // For an outline, B carries the numbers of the outline instead of the rectangle. The extra
    // room lets a halo reach beyond the edge; a partly filled sprite gets none, as it would show
    // again what was cut off.
    if (isOutline) {
        shape.B = {Sprite->Outline, Halo, Sprite->Size};
        shape.Second = HaloColor;
        if (Fill == Filling::Whole) shape.Room = place.Size() * OutlineRoom;
    }
    painter.Add(Material    ? Material
                : !Sprite   ? Plain()
                : isOutline ? Outline()
                            : Picture(),
                shape, Sprite ? Sprite->Texture : nullptr);
}

/// Nine pieces: corners keep their size, sides grow along, the middle grows both ways.
void Image::PaintSliced(Painter& painter, Vec2 size) const {
    const Vec4 border = Sprite->Border;
    const Vec2 lower(border.x, border.y), upper(border.z, border.w);
    // Where both rims together are larger than the rectangle, they shrink, each axis for itself:
    // rims of 20 and 20 in a width of 30 are scaled by 0.75 to 15 each, and nothing is left for
    // the middle.
    const Vec2 smaller = glm::min(Vec2(1), size / glm::max(lower + upper, Vec2(1e-3f)));
    const Vec2 at[] = {-size * 0.5f, -size * 0.5f + lower * smaller, size * 0.5f - upper * smaller, size * 0.5f};
    const Rect& part = Sprite->Part;
    // From canvas units to the texture: a rim of 16 in a sprite 64 wide is a quarter of the part.
    // These cuts don't shrink with the rims, so a small rectangle still shows whole corners.
    const Vec2 unit = part.Size() / glm::max(Sprite->Size, Vec2(1e-3f));
    const Vec2 of[] = {part.Min, part.Min + lower * unit, part.Max - upper * unit, part.Max};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            const Rect place{{at[column].x, at[row].y}, {at[column + 1].x, at[row + 1].y}};
            const Rect piece{{of[column].x, of[row].y}, {of[column + 1].x, of[row + 1].y}};
            if (place.Size().x <= 0 || place.Size().y <= 0) continue;
            painter.Add(Material ? Material : Picture(),
                        {.Center = place.Center(),
                         .Size = place.Size(),
                         .A = PartOf(piece),
                         .B = {size, place.Center()},
                         .First = Color * Tint},
                        Sprite->Texture);
        }
}

// Least and preferred are the same, so a group can't make the image narrower than its sprite
// unless a `LayoutElement` says otherwise.
Extent Image::AskedWidth() {
    const float width = Sprite ? Sprite->Size.x : 0;
    return {width, width};
}

Extent Image::AskedHeight(float) {
    const float height = Sprite ? Sprite->Size.y : 0;
    return {height, height};
}

// ---- textures ----

void RawImage::Paint(Painter& painter, Vec2 size) {
    painter.Add(Material  ? Material
                : Texture ? engine::Picture()
                          : Plain(),
                {.Size = size, .A = PartOf(Part), .B = {size, 0, 0}, .First = Color * Tint}, Texture);
}

}  // namespace engine
