/*
 * Builds a parasol and a deck chair out of simple solids, with fewer faces as the viewer moves
 * away, until from far off nothing but their cloth is left.
 */
#include "content/modelling/Inks.h"
#include "content/props/Props.h"

namespace content::props {

using namespace modelling;
using namespace modelling::ink;

void Umbrella(Model& t) {
    const int sides = t.IsNear() ? 10 : t.IsFar() ? 6 : 8;
    Solid canopy = Lathe({{1.55f, 2.02f}, {0.95f, 2.38f}, {0.04f, 2.62f}}, sides, Trim);
    canopy.Drop([](Vec3 normal, Vec3) { return normal.y < -0.9f; });
    // The remainder by `sides` starts the count anew at each ring, so a stripe keeps its colour
    // from rim to top: with 8 sides, faces 3 and 11 are both Cream.
    for (size_t i = 0; i < canopy.Faces.size(); ++i)
        if (i % size_t(sides) % 2) canopy.Faces[i].Ink = Cream;
    t.Piece("canopy", canopy.Lined(Cream.Shade(0.8f)));
    if (!t.IsFar()) t.Piece("pole", Bar({0, 0, 0}, {0, 2.75f, 0}, 0.035f, White));
}

void DeckChair(Model& t) {
    const bool near = t.IsNear();
    const std::vector<Vec2> line =
        near  // of the cloth, as (z, y)
            ? std::vector<Vec2>{{0.66f, 0.44f}, {0.30f, 0.26f}, {-0.08f, 0.24f}, {-0.42f, 0.52f}, {-0.86f, 1.02f}}
            : std::vector<Vec2>{{0.62f, 0.42f}, {-0.1f, 0.24f}, {-0.85f, 1.02f}};
    const int stripes = near ? 3 : 1;
    Solid cloth;
    for (size_t i = 0; i + 1 < line.size(); ++i)
        for (int k = 0; k < stripes; ++k) {
            const float left = -0.27f + 0.54f * float(k) / float(stripes), right = left + 0.54f / float(stripes);
            const Vec2 a = line[i], b = line[i + 1];
            cloth += Sheet({{left, a.y, a.x}, {right, a.y, a.x}, {right, b.y, b.x}, {left, b.y, b.x}},
                           k == 1 ? Cream : Trim);
        }
    t.Piece("cloth", cloth);
    if (t.IsFar()) return;
    for (const float x : {-0.30f, 0.30f}) {
        // A straight beam sheared into a slope: its end at z 0.62 lands at z 0.86 close to the
        // ground, the other at z -0.86 about a metre up, where the cloth ends.
        t.Piece("frame", Box({x - 0.02f, -0.02f, -0.62f}, {x + 0.02f, 0.03f, 0.62f}, Timber).Map([](Vec3 p) {
            return Vec3(p.x, p.y + (0.66f - p.z) * 0.78f, p.z * 1.38f);
        }));
        t.Piece("prop", Box({x - 0.02f, -0.02f, -0.5f}, {x + 0.02f, 0.03f, 0.5f}, Timber).Map([](Vec3 p) {
            return Vec3(p.x * 0.9f, p.y + 0.25f + p.z * 0.5f, p.z * 1.3f - 0.02f);
        }));
    }
}

}  // namespace content::props
