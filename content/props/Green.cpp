/*
 * Builds a tree, a bush, a hedge and a palm, from fewer or coarser solids as the viewer moves
 * away. From far off the tree and the hedge return early with a plain shape instead of named
 * pieces. The palm's trunk, fronds and coconuts take their places from `PalmTrunk`, so they stay
 * joined if its curve is changed.
 */
#include "content/modelling/Inks.h"
#include "content/props/Props.h"

#include <cmath>

namespace content::props {

using namespace modelling;
using namespace modelling::ink;

void Tree(Model& t) {
    if (t.IsFar()) {
        t += Crown({0, 4.2f, 0}, {4.6f, 4.4f, 4.6f}, 5, 10, Leaf);
        t += Spike({0, 0, 0}, {0, 5, 0}, 0.55f, Bark);  // thick enough to be seen: crowns must not float
        return;
    }
    t.Piece("stays stump", Lathe({{0.30f, 0}, {0.21f, 0.9f}}, t.Sides(6), Bark));
    // Begins at the height and radius where the stump ends, 0.9 m and 0.21, so the two look like
    // one.
    t.Piece("trunk", Lathe({{0.21f, 0.9f}, {0.15f, 2.7f}}, t.Sides(6), Bark));
    t.Piece("crown", Crown({0, 5.1f, 0.1f}, {3.5f, 3.1f, 3.4f}, 3, 13, Leaf));
    if (!t.IsNear()) return t.Piece("crown low", Crown({0, 3.9f, 0}, {4.6f, 2.7f, 4.6f}, 4, 15, Leaf));
    t.Piece("crown right", Crown({1.2f, 3.9f, 0.45f}, {2.8f, 2.3f, 2.7f}, 8, 11, Leaf));
    t.Piece("crown left", Crown({-1.05f, 3.7f, 0.8f}, {2.9f, 2.4f, 2.6f}, 13, 11, Leaf));
    t.Piece("crown back", Crown({-0.1f, 3.8f, -1.2f}, {3, 2.3f, 2.6f}, 21, 11, Leaf));
}

void Bush(Model& t) {
    const int points = t.IsNear() ? 11 : t.IsFar() ? 6 : 8;
    t.Piece("left", Crown({-0.32f, 0.42f, 0}, {1.15f, 0.98f, 1.1f}, 4, points, Leaf));
    if (!t.IsFar()) t.Piece("right", Crown({0.42f, 0.34f, 0.12f}, {0.95f, 0.78f, 0.95f}, 9, points, Leaf));
    if (t.IsNear()) t.Piece("front", Crown({0.05f, 0.24f, 0.48f}, {0.8f, 0.56f, 0.7f}, 17, 9, Leaf));
}

void Hedge(Model& t) {
    if (t.IsFar()) {
        t += Box({3, 1.1f, 0.8f}, Leaf);
        return;
    }
    for (int i = 0; i < 3; ++i) {
        // Blocks 1.04 m wide stand 1 m apart, so they overlap by 4 cm and no gap shows.
        Solid block = Box({1.04f, i == 1 ? 1.17f : 1.10f, 0.78f + 0.05f * i}, Leaf);
        if (t.IsNear())
            block.Bevel(0.16f, engine::Up).Map([=](Vec3 p) {  // cut by hand, not quite straight
                // The shift depends on nothing but position and block, so corners that share a
                // place move together and the faces stay joined.
                return p + Vec3(0.03f, 0.05f, 0.04f) * std::sin(p.x * 9 + p.z * 13 + p.y * 5 + float(i) * 2);
            });
        block.Dye(Leaf.Shade(0.84f), [](Vec3 normal, Vec3) { return normal.y < 0.3f; }).At(float(i) - 1, 0, 0);
        t.Piece("block", block, 2, Leaf.Shade(0.7f));
    }
}

namespace {

/// The middle of a palm's trunk, which leans and bends.
Vec3 PalmTrunk(float height) {
    constexpr float Top = 8.2f;
    // The lean grows with the square of the height: none at the ground, 0.24 m halfway up and 0.95
    // m at the top.
    return {0.95f * (height / Top) * (height / Top), height, 0.12f * std::sin(height * 0.7f)};
}

Solid Frond(int number, int count) {
    const float angle = float(number) * FullTurn / float(count) + 0.3f, lift = number % 2 ? 0.9f : 0.35f;
    const Vec3 out(std::cos(angle), 0, std::sin(angle)), side(-out.z, 0, out.x), root = PalmTrunk(8.2f);
    const auto at = [&](float way, float aside, float drop) {
        // The sine lifts the frond and the square pulls it down: with a lift of 0.9 the rib is
        // 0.34 m above the root at 0.45 of the way, and the tip 1.22 m below it.
        return root + out * (2.9f * way) + side * aside +
               Vec3(0, lift * std::sin(way * 2.1f) - 1.9f * way * way - drop, 0);
    };
    Solid frond;
    for (const float half : {-1.f, 1.f}) {
        frond += Sheet({at(0, 0, 0), at(0.45f, 0, 0), at(0.42f, half * 0.52f, 0.22f), at(0.08f, half * 0.18f, 0.05f)},
                       Leaf.Shade(half > 0 ? 1 : 0.88f));
        frond += Sheet({at(0.45f, 0, 0), at(1, 0, 0.1f), at(0.42f, half * 0.52f, 0.22f)},
                       Leaf.Shade(half > 0 ? 0.94f : 0.82f));
    }
    return frond;
}

}  // namespace

void PalmTree(Model& t) {
    const int sides = t.Sides(6), fronds = t.IsNear() ? 9 : t.IsFar() ? 5 : 6;
    t.Piece("stays stump", Tube({PalmTrunk(0), PalmTrunk(1.2f)}, {0.26f, 0.19f}, sides, Bark.Shade(1.35f)));
    t.Piece("trunk", Tube({PalmTrunk(1.2f), PalmTrunk(3.4f), PalmTrunk(5.8f), PalmTrunk(8.2f)},
                          {0.19f, 0.15f, 0.14f, 0.17f}, sides, Bark.Shade(1.45f)));
    for (int i = 0; i < fronds; ++i) t.Piece("frond", Frond(i, fronds));
    if (!t.IsNear()) return;
    for (int i = 0; i < 3; ++i)
        t.Piece("coconut", Rock({0.28f, 0.3f, 0.28f}, i, Bark, 7).At(PalmTrunk(8) + Polar(0.2f, float(i) * 2.1f)));
}

}  // namespace content::props
