/*
 * Builds the heavier things of the city, from rubbish to a stretch of raised railway, out of
 * simple solids. Each function fills the model it is given according to the distance it is seen
 * from, and often returns early once the parts for that distance are in. What comes after such a
 * return is therefore near detail only. Nothing here is random: variety comes from loop indices
 * and fixed numbers, so a thing looks the same each time it is built.
 */
#include "content/modelling/Inks.h"
#include "content/props/Props.h"

#include <algorithm>
#include <cmath>

namespace content::props {

using namespace modelling;
using namespace modelling::ink;

void GarbageBag(Model& t) {
    constexpr Ink plastic(0x2C3038, Finish::Coat);
    // The bag is moved to its height first and then mapped, because the map compares with the
    // ground: a point at y = -0.03 is pressed up to 0, which gives the bag a flat bottom. Mapped
    // before the move, it would be cut far too high.
    const Solid bag = Rock({0.74f, 0.62f, 0.68f}, 6, plastic, t.IsNear() ? 14 : 7).At(0, 0.28f, 0).Map([](Vec3 p) {
        return Vec3(p.x, std::max(p.y, 0.f), p.z);
    });
    t.Piece("bag", bag, 3, Ink(0xA88E62));
    if (!t.IsNear()) return;
    t.Piece("knot", Lathe({{0.09f, 0.52f}, {0.035f, 0.62f}, {0.11f, 0.74f}}, 6, plastic));
    t.Piece("second bag", Rock({0.56f, 0.46f, 0.52f}, 11, Ink(0x3B4250, Finish::Coat), 11).At(0.52f, 0.20f, 0.18f));
}

void Dumpster(Model& t) {
    constexpr Ink green(0x3D8468, Finish::Coat);
    Solid body = SidePlate({{0.72f, 0.22f}, {0.86f, 1.18f}, {-0.70f, 1.42f}, {-0.62f, 0.22f}}, 2, green);
    if (t.IsNear()) {
        for (const float x : {-0.62f, 0.f, 0.62f})
            body.Decal(Side::Front, {x - 0.05f, 0.28f}, {x + 0.05f, 1.14f}, green.Shade(0.78f), 0.010f);
        body.Decal(Side::Front, {0.18f, 0.5f}, {0.50f, 0.84f}, Cream, 0.014f);
    }
    t.Piece("body", body, 4, green.Shade(0.5f));
    // Two lids, each 0.98 wide and centred 1 m apart, leave a slit of 2 cm. Their slope follows
    // the top of the body, from 1.18 in front to 1.42 behind.
    for (const float x : {-0.5f, 0.5f})
        t.Piece("lid",
                SidePlate({{0.92f, 1.17f}, {0.92f, 1.23f}, {-0.72f, 1.48f}, {-0.72f, 1.42f}}, 0.98f, Dark.Shade(1.3f))
                    .At(x, 0, 0));
    if (!t.IsNear()) return;
    // The wheel's centre is one radius above the ground, and its top at 0.22 just meets the body.
    for (const float x : {-0.8f, 0.8f})
        for (const float z : {-0.45f, 0.55f})
            t.Piece("wheel", Drum(0.11f, 0.08f, 6, Rubber).Turn(0, 0, 90).At(x, 0.11f, z));
    t.Piece("arm", Box({2.2f, 0.1f, 0.12f}, green.Shade(0.8f)).At(0, 0.95f, 0.1f));
}

/// What a fallen house leaves behind.
void Debris(Model& t) {
    constexpr Ink colors[] = {Concrete, Ink(0xB5AB9C), Ink(0xC98A6B), Ink(0xD8D2C6)};
    if (t.IsFar()) {
        t += Rock({3.4f, 1.5f, 3.2f}, 2, Concrete, 7).At(0, 0.4f, 0);
        return;
    }
    t.Piece("stays heap", Rock({3.6f, 1.1f, 3.2f}, 4, colors[1], 10).At(0, 0.22f, 0));
    const int slabs = t.IsNear() ? 11 : 6;
    // Width repeats after 4 slabs and depth after 3, so no two of the 11 have the same size. The
    // slabs wind outward and down: the first lies at radius 0.35 and height 0.75, the eleventh at
    // 1.65 and 0.2. The six of the middle distance are the first six of the near ones, in the same
    // places.
    for (int i = 0; i < slabs; ++i)
        t.Piece("slab", Box({0.7f + 0.16f * (i % 4), 0.20f, 0.55f + 0.13f * (i % 3)}, colors[i % 4])
                            .Turn(18 + 11 * (i % 5), i * 73, 14 - 9 * (i % 4))
                            .At(Polar(0.35f + 0.13f * i, float(i) * 2.4f, 0.75f - 0.055f * i)));
    if (!t.IsNear()) return;
    for (int i = 0; i < 5; ++i) {
        const float angle = float(i) * 1.3f;
        t.Piece("rod",
                Tube({Polar(0.5f, angle, 0.5f), Polar(0.9f, angle + 0.3f, 1.25f), Polar(1.25f, angle + 0.5f, 1.35f)},
                     {0.022f}, 3, Ink(0x9A5B3C)));
    }
}

void Container(Model& t) {
    Solid walls = Box({-1.22f, 0, -3.03f}, {1.22f, 2.59f, 3.03f}, Trim);
    if (t.IsNear()) {
        for (int i = 0; i < 11; ++i) {  // folds of the sheet metal
            // A fold is 0.26 wide and the step is twice that, so folds and gaps are equal. The
            // eleven run from 2.72 to -2.74, nearly the whole length.
            const float z = 2.72f - 0.52f * i;
            walls.Decal(Side::Sides, {z, 0.2f}, {z - 0.26f, 2.4f}, Trim.Shade(0.84f), 0.012f);
        }
        for (const float x : {-0.9f, -0.35f, 0.35f, 0.9f})
            walls.Decal(Side::Front, {x - 0.06f, 0.1f}, {x + 0.06f, 2.5f}, Steel, 0.03f);
        walls.Decal(Side::Front, {-0.05f, 0.1f}, {0.05f, 2.5f}, Trim.Shade(0.4f), 0.02f);
        // This crosses the folds, and its last number, 0.02, is larger than their 0.012.
        walls.Decal(Side::Sides, {0.9f, 1.5f}, {-0.9f, 2}, Cream, 0.02f);
        walls.Decal(Side::Top, {-1, 2.8f}, {1, -2.8f}, Trim.Shade(0.92f), 0.01f);
    }
    // The underside lies on the ground, where nobody sees it.
    if (t.IsFar()) walls.Drop([](Vec3 normal, Vec3) { return normal.y < 0; });
    t.Piece("wall", walls, 9, Trim.Shade(0.5f));
    if (!t.IsNear()) return;
    for (const float x : {-1.2f, 1.2f})
        for (const float z : {-3.f, 3.f})
            t.Piece("post", Box({x - 0.05f, 0, z - 0.06f}, {x + 0.05f, 2.62f, z + 0.06f}, Trim.Shade(0.7f)));
}

/// Ten metres of the raised line; the rails lie at y = 0.
void TrainTrack(Model& t) {
    Solid deck = Box({-2, -1.15f, -5}, {2, -0.28f, 5}, Concrete);
    if (t.IsNear()) deck.Bevel(0.35f, -engine::Up);
    t.Piece("deck", deck, 6, Concrete.Shade(0.8f));
    if (!t.IsFar())
        for (const float x : {-1.9f, 1.9f})
            t.Piece("wall", Box({x - 0.1f, -0.3f, -5}, {x + 0.1f, 0.55f, 5}, Concrete.Shade(1.08f)), 3);
    for (const float x : {-0.75f, 0.75f})
        t.Piece("rail", Box({x - 0.05f, -0.14f, -5}, {x + 0.05f, 0, 5}, Steel.Shade(0.75f)));
    // Half a step is left free at both ends, so the spacing runs on into the next piece: with 12
    // sleepers the step is 0.83 m, the last lies at 4.58 and the first of the next piece at 5.42.
    // They fill the height between the deck at -0.28 and the underside of the rails at -0.14. Far
    // away there are none, and the division by zero is never reached.
    const int sleepers = t.IsNear() ? 12 : t.IsFar() ? 0 : 6;
    for (int i = 0; i < sleepers; ++i)
        t.Piece(
            "sleeper",
            Box({2.5f, 0.14f, 0.26f}, Bark.Shade(1.1f)).At(0, -0.28f, -5 + 10 * (float(i) + 0.5f) / float(sleepers)));
}

}  // namespace content::props
