/*
 * Paints the shapes of the interface by handing the Painter a rectangle, a material and a few
 * numbers for its shader. A Material set on the shape itself goes before the built-in one. Shapes
 * that lean ask for extra room at the sides, and the two that show pictures use Covering to choose
 * the part of the texture in sight. Bar alone keeps state from one paint to the next, for its
 * trail.
 */
#include "content/interface/Shapes.h"

#include "engine/core/Time.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/ui/Painter.h"

namespace content {

using namespace engine;

namespace {

constexpr float TrailRest = 0.35f, TrailSpeed = 1.5f;  // seconds; bars a second

/// Leaning ends reach out of the rectangle on both sides.
Vec2 RoomFor(Vec2 size, float lean) { return {1 + size.y * std::fabs(lean) / 2, 1}; }

/// What is seen of a part of a texture that covers so much room and keeps its own proportions.
Rect Covering(const Rect& part, Vec2 pixels, Vec2 room, Vec2 focus) {
    // The side that needs the larger scale is shown whole, the other is cut. A whole texture of
    // 1600 x 900 in a room of 400 x 400 gives shares of 0.25 and 0.444, so 0.5625 of its width is
    // shown; with the focus at 0.5 the cut begins at 0.21875.
    const Vec2 share = room / (part.Size() * pixels), shown = part.Size() * share / std::max(share.x, share.y);
    const Vec2 corner = part.Min + (part.Size() - shown) * focus;
    return {corner, corner + shown};
}

std::shared_ptr<engine::Material> OpeningPlate() {
    auto material = engine::Material::Create("Plate");
    material->SetKeyword("OPENS", true);
    return material;
}

}  // namespace

void Plate::Paint(Painter& painter, Vec2 size) {
    static const auto plain = Painter::MaterialOf("CanvasPlain"), shaped = Painter::MaterialOf("Plate"),
                      opening = OpeningPlate();
    // One value off these is enough to need the plate shader. Lean starts as Slope, so a plain
    // rectangle has to set it to 0.
    const bool isPlain = Lean == 0 && Radius == 0 && Line == 0 && Fade == Vec4(1) && !Opens;
    painter.Add(Material  ? Material
                : isPlain ? plain
                : Opens   ? opening
                          : shaped,
                {.Size = size,
                 .Room = isPlain ? Vec2(0) : RoomFor(size, Lean),
                 .Fill = FillAmount,
                 .A = {Lean, Radius, Line, 0},
                 .B = Fade,
                 .First = Color * Tint});
}

// A drop from 1 to 0.4 leaves the trail at 1 for 0.35 seconds; then it runs down 0.6 at 1.5 a
// second, which takes 0.4 seconds. Another loss on the way starts the rest anew, and a gain above
// the trail takes it along at once. Paint calls this, so time counts only in frames that paint the
// bar.
void Bar::FollowFill() {
    if (FillAmount >= _trail || !LeavesTrail) _trail = FillAmount;
    if (FillAmount < _before) _rest = TrailRest;
    _before = FillAmount;
    _rest -= Time::UnscaledDelta();
    if (_rest <= 0) _trail = MoveTowards(_trail, FillAmount, TrailSpeed * Time::UnscaledDelta());
}

void Bar::Paint(Painter& painter, Vec2 size) {
    static const auto shader = Painter::MaterialOf("Bar");
    FollowFill();
    // Extra is the larger of trail and preview. The trail counts only while it is ahead of the
    // filling: with 0.6 filled, no trail and a Preview of 0.8, Extra is 0.8.
    painter.Add(Material ? Material : shader, {.Size = size,
                                               .Room = RoomFor(size, Lean),
                                               .Fill = Clamp01(FillAmount),
                                               .Extra = Clamp01(std::max(_trail > FillAmount ? _trail : 0.f, Preview)),
                                               .A = {Cloth, Lean, 0, 0},
                                               .First = Color * Tint,
                                               .Second = Trail,
                                               .Third = Ground});
}

// Disc is far wider than a ring on screen; cut to the rectangle, a handle of 26 gets a width of
// 26.
void Ring::Paint(Painter& painter, Vec2 size) {
    static const auto shader = Painter::MaterialOf("Ring");
    // Half the size would leave a dot in the middle of a disc.
    painter.Add(Material ? Material : shader, {.Size = size,
                                               .Room = Vec2(1),
                                               .Fill = FillAmount,
                                               .A = {std::min(Width, size.x), 0, 0, 0},
                                               .First = Color * Tint});
}

void CutPicture::Paint(Painter& painter, Vec2 size) {
    static const auto shader = Painter::MaterialOf("CutPicture");
    if (!Texture) return;
    // The leaning ends reach out by half of this extra width on each side, so the picture has to
    // cover them as well.
    const Rect shown = Covering(Part, Texture->Size(), size + Vec2(std::fabs(Lean) * size.y, 0), Focus);
    painter.Add(Material ? Material : shader,
                {.Size = size,
                 .Room = RoomFor(size, Lean),
                 .A = {shown.Min, shown.Size()},
                 .B = {Lean, Radius, Saturation, 0},
                 .First = Color * Tint},
                Texture);
}

void CoveringImage::Paint(Painter& painter, Vec2 size) {
    static const auto shader = Painter::MaterialOf("CanvasPicture");
    if (!Sprite || !Sprite->Texture) return;
    const Rect shown = Covering(Sprite->Part, Sprite->Texture->Size(), size, Vec2(0.5f));
    painter.Add(Material ? Material : shader, {.Size = size, .A = {shown.Min, shown.Size()}, .First = Color * Tint},
                Sprite->Texture);
}

}  // namespace content
