/*
 * Builds three billboards, each with pictures made of flat shapes laid on the front of a box.
 * `Poster` places those shapes as shares of the picture, so one drawing can be put on boards of
 * different sizes. The picture functions add their shapes to the board's own solid, and they run
 * before that solid goes to `Piece`. From far off a single coloured rectangle takes the picture's
 * place.
 */
#include "content/modelling/Inks.h"
#include "content/props/Props.h"

#include <cmath>

namespace content::props {

using namespace modelling;
using namespace modelling::ink;

namespace {

/// Draws on the front of a solid. Places are shares of the picture; each layer lies over the one before.
class Poster {
public:
    // Keeps a reference to the solid, not a copy, so the solid has to outlive the poster. Copies
    // of a poster draw on the same solid, though each counts its own layers.
    Poster(Solid& wall, Vec2 corner, Vec2 size, Finish finish)
        : _wall(wall), _corner(corner), _size(size), _finish(finish) {}

    void Rectangle(Vec2 low, Vec2 high, uint32_t color) {
        Outline({low, {low.x, high.y}, high, {high.x, low.y}}, color);
    }
    void Outline(std::vector<Vec2> outline, uint32_t color) {
        for (Vec2& p : outline) p = _corner + p * _size;
        _wall.Decal(Side::Front, outline, Ink(color, _finish), _lift);
        // The next shape lies 4 mm further out, at 0.02, 0.024, 0.028 and so on, so that
        // overlapping shapes do not share a plane.
        _lift += 0.004f;
    }
    void Disc(Vec2 middle, float radius, uint32_t color) {
        std::vector<Vec2> outline;
        // Half a step of offset gives the circle a flat edge at its top and bottom rather than a
        // corner.
        for (int i = 0; i < 12; ++i) outline.push_back(OnCircle(middle, radius, (float(i) + 0.5f) * FullTurn / 12));
        Outline(std::move(outline), color);
    }
    /// `radius` as a share of the height.
    Vec2 OnCircle(Vec2 middle, float radius, float angle) const {
        // Widths and heights are shares of different lengths, so x is scaled to keep circles
        // round: on 8.6 by 4.1 m a radius of 0.3 is 1.23 m both ways.
        return middle + Vec2(std::cos(angle) * _size.y / _size.x, std::sin(angle)) * radius;
    }

private:
    Solid& _wall;
    Vec2 _corner, _size;
    Finish _finish;
    float _lift = 0.02f;
};

void SailingBoat(Poster p) {
    p.Rectangle({0, 0}, {1, 1}, 0x1F8A93);
    p.Disc({0.70f, 0.56f}, 0.30f, 0xF6C044);
    // Drawn after the sun, whose lower edge reaches down to about 0.27, so that the water hides
    // its foot.
    p.Rectangle({0, 0}, {1, 0.30f}, 0x16576E);
    p.Outline({{0.08f, 0.24f}, {0.30f, 0.88f}, {0.30f, 0.24f}}, 0xF4F1E8);
    p.Outline({{0.32f, 0.24f}, {0.32f, 0.74f}, {0.46f, 0.24f}}, 0xE8743B);
    p.Outline({{0.04f, 0.20f}, {0.50f, 0.20f}, {0.44f, 0.10f}, {0.10f, 0.10f}}, 0xF4F1E8);
}

void Orange(Poster p) {
    constexpr Vec2 middle(0.28f, 0.5f);
    p.Rectangle({0, 0}, {1, 1}, 0xF2B73C);
    p.Disc(middle, 0.38f, 0xE2602F);
    p.Disc(middle, 0.31f, 0xF9D9A0);
    for (int i = 0; i < 6; ++i) {
        const float angle = float(i) * FullTurn / 6;
        // Slices stand 1.05 radians apart and are 0.72 wide, which leaves the pale disc showing
        // between them.
        p.Outline({p.OnCircle(middle, 0.05f, angle), p.OnCircle(middle, 0.27f, angle - 0.36f),
                   p.OnCircle(middle, 0.27f, angle + 0.36f)},
                  0xEE8A3C);
    }
    p.Rectangle({0.56f, 0.60f}, {0.94f, 0.74f}, 0x2B3F66);
    p.Rectangle({0.56f, 0.40f}, {0.86f, 0.52f}, 0xE2602F);
    p.Rectangle({0.56f, 0.24f}, {0.76f, 0.32f}, 0x2B3F66);
}

void Mountains(Poster p) {
    p.Rectangle({0, 0}, {1, 1}, 0x22304F);
    p.Outline({{0, 0}, {0, 0.42f}, {0.30f, 0.80f}, {0.62f, 0}}, 0x3E7FA8);
    p.Outline({{0.44f, 0}, {0.44f, 0.22f}, {0.70f, 0.60f}, {1, 0.22f}, {1, 0}}, 0x35698F);
    p.Outline({{0.18f, 0.65f}, {0.30f, 0.80f}, {0.38f, 0.65f}, {0.28f, 0.58f}}, 0xF4F1E8);
    p.Disc({0.82f, 0.76f}, 0.12f, 0xF6C044);
    p.Rectangle({0.08f, 0.08f}, {0.56f, 0.16f}, 0xF4F1E8);
}

}  // namespace

void Billboard(Model& t) {
    Solid board = Box({-4.5f, 3.2f, -0.16f}, {4.5f, 7.7f, 0.16f}, Iron);
    if (t.IsFar())
        board.Decal(Side::Front, {-4.3f, 3.4f}, {4.3f, 7.5f}, Teal, 0.02f);
    else
        SailingBoat({board, {-4.3f, 3.4f}, {8.6f, 4.1f}, Finish::Plain});
    t.Piece("board", board, 7, Timber);
    if (t.IsFar()) {
        t += Box({-2.7f, 0, -0.4f}, {2.7f, 3.2f, -0.2f}, Steel);
        return;
    }
    for (const float x : {-2.6f, 2.6f}) {
        t.Piece("post", Box({x - 0.16f, 0, -0.42f}, {x + 0.16f, 7, -0.16f}, Steel));
        if (t.IsNear()) t.Piece("strut", Bar({x, 0, -2.2f}, {x, 4.6f, -0.35f}, 0.08f, Steel));
    }
    if (!t.IsNear()) return;
    t.Piece("walkway", Box({-4.5f, 2.86f, 0.1f}, {4.5f, 2.96f, 0.95f}, Steel.Shade(0.8f)));
    for (const float x : {-2.8f, 0.f, 2.8f}) t.Piece("light", Box({0.42f, 0.14f, 0.22f}, Lamp).At(x, 3.02f, 0.8f));
}

/// Its face, 11.4 by 6.2 m, takes the running pictures.
void AnimatedBillboard(Model& t) {
    Solid frame = Box({-6, 1.4f, -0.35f}, {6, 8.2f, 0.35f}, Iron);
    if (t.IsNear()) frame.Bevel(0.12f);
    t.Piece("case", frame, 6, Dark);
    // Its front at z 0.37 stands 2 cm proud of the case, which would hide it otherwise.
    Solid face = Box({-5.7f, 1.7f, 0.34f}, {5.7f, 7.9f, 0.37f}, Dark);
    if (t.IsFar())
        face.Decal(Side::Front, {-5.7f, 1.7f}, {5.7f, 7.9f}, Ink(0xF2B73C, Finish::Glow), 0.02f);
    else
        Orange({face, {-5.7f, 1.7f}, {11.4f, 6.2f}, Finish::Glow});
    t.Piece("screen", face, 6, Dark);
    if (t.IsFar()) return;
    for (const float x : {-4.f, 4.f}) {
        t.Piece("post", Box({x - 0.2f, 0, -0.3f}, {x + 0.2f, 1.4f, 0.3f}, Steel));
        if (t.IsNear()) t.Piece("strut", Bar({x, 0, -3}, {x, 6.2f, -0.3f}, 0.11f, Steel));
    }
}

/// Hugs the corner of a house that stands at its origin.
void CornerBillboard(Model& t) {
    const auto wing = [&](void (*picture)(Poster)) {
        Solid wing = Box({0, 0, 0}, {7.5f, 9, 0.45f}, Iron);
        if (t.IsFar())
            wing.Decal(Side::Front, {0.2f, 0.3f}, {7.2f, 8.7f}, Ink(0x3E7FA8, Finish::Glow), 0.02f);
        else
            picture({wing, {0.25f, 0.3f}, {7, 8.4f}, Finish::Glow});
        return wing;
    };
    // The front wing ends at x 0, where the turned side wing begins; near by, the brass edge below
    // covers the corner between them.
    t.Piece("screen front", wing(Mountains).At(-7.5f, 0, 0), 4, Dark);
    t.Piece("screen side", wing(Orange).Turn(0, 90, 0), 4, Dark);
    if (!t.IsNear()) return;
    t.Piece("edge", Box({0, -0.2f, -0.05f}, {0.5f, 9.2f, 0.5f}, Brass));
    t.Piece("roof", Box({-7.5f, 9, 0}, {0.5f, 9.25f, 0.6f}, Brass));
}

}  // namespace content::props
