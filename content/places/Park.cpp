/*
 * Builds the park around its lake and tells other code where the shore and the paths run.
 * LakeShore is the one source for the water's edge, the gravel around it and the start of the
 * paths, so a change to it moves them together. The tree, the bridge and the pavilion are made as
 * solids around the park's middle or their own, and Park puts them in.
 */
#include "content/modelling/Inks.h"
#include "content/places/Places.h"

#include <cmath>

namespace content::places {

using namespace modelling;
using namespace modelling::ink;

// Stays between 43 and 67 m. The angle is multiplied by whole numbers only, so that the line meets
// itself after a full turn.
float LakeShore(float angle) { return 55 + 7 * std::sin(2 * angle + 0.7f) + 5 * std::sin(3 * angle + 2); }

std::array<Vec3, 3> ParkPath(int number) {
    const float angle = float(number) * FullTurn / ParkPaths;
    // Starts within the gravel ring, which reaches 5 m beyond the shore. Even numbers end at the
    // middle of a side, 137 m out; odd ones run on to 192, close to the corner of the square of
    // 138.
    const Vec3 from = Polar(LakeShore(angle) + 3, angle), to = Polar(number % 2 ? 192 : 137, angle);
    // The bend is halfway, pushed 9 m to the side.
    return {from, (from + to) / 2.f + Polar(9, angle + engine::Pi / 2), to};
}

namespace {

constexpr float BridgeAngle = 2.2f, PavilionAngle = 3.93f;

/// 64 m high and 66 m wide: one sees it over all roofs around.
Solid GiantTree(const Model& t) {
    constexpr Ink bark(0x7A5840);
    Solid tree =
        Tube({{0, 1, 0}, {0.6f, 9, 0.4f}, {0, 17, 0}, {1, 26, -1}}, {4.4f, 2.9f, 2.6f, 1.6f}, t.Count(9, 5), bark);
    for (int i = 0; i < 6; ++i) {
        const float angle = float(i) * FullTurn / 6 + 0.3f;
        tree += Tube({Polar(2, angle, 4.4f), Polar(5.2f, angle, 2.7f), Polar(9.5f, angle + 0.2f, 1.2f)},
                     {1.5f, 1.1f, 0.3f}, 4, bark);
        tree += Tube({{0, 14, 0}, Polar(8, angle + 0.5f, 21), Polar(15, angle + 0.5f, 27)}, {1.5f, 1, 0.6f}, 4, bark);
    }
    struct Lump {
        float Out, Angle, Height, Width, Thickness;
    };
    // One lump on top, five around it and five lower and further out, whose angles fall between
    // those of the inner five and fill the gaps.
    constexpr Lump lumps[] = {{0, 0, 42, 25, 15},        {13, 0.2f, 35, 22, 14},    {13, 1.5f, 37, 21, 14},
                              {13.5f, 2.8f, 34, 22, 13}, {13, 4.1f, 37, 21, 14},    {13, 5.3f, 35, 21, 13},
                              {18.5f, 0.9f, 29, 18, 11}, {18.5f, 2.2f, 30, 17, 11}, {19, 3.5f, 28, 18, 11},
                              {18.5f, 4.8f, 30, 17, 11}, {18.5f, 6, 28, 17, 11}};
    for (const Lump& lump : lumps) {
        // Lighter towards the top. A lump at exactly 30 still gets the darkest green.
        const Ink green(lump.Height > 36 ? 0x86BC46 : lump.Height > 30 ? 0x72AA3E : 0x5E963C);
        // The whole number from angle and height differs for all eleven lumps: 42 for the first,
        // 36 for the second.
        tree += Crown(Polar(lump.Out, lump.Angle, lump.Height), {lump.Width, lump.Thickness, lump.Width},
                      int(lump.Angle * 7 + lump.Height), t.Count(16, 9), green);
    }
    // All measures above are before this scale: the middle of the top lump goes from 42 to 53.8 m.
    // The trunk's foot rises to 1.28 m and still stands inside the island, which is 3 m high.
    return tree.Scale(1.28f);
}

Solid RedBridge(int steps) {
    // From the slope of the island at 21 m to 62 m, about 10 m past the shore at this angle. The
    // arch is 0.6 m high at both ends and 4.8 in the middle. Steps must be at least 1.
    const auto at = [&](int i) {
        const float way = float(i) / float(steps);
        return Polar(21 + 41 * way, BridgeAngle, 0.6f + 4.2f * std::sin(engine::Pi * way));
    };
    const Vec3 side = Polar(1.6f, BridgeAngle + engine::Pi / 2), down(0, 0.5f, 0), rail(0, 1.1f, 0);
    Solid bridge;
    for (int i = 0; i < steps; ++i) {
        // The end of one piece is computed just like the start of the next, so they join without a
        // gap.
        const Vec3 a = at(i), b = at(i + 1);
        bridge += Hull({a - side, a + side, b - side, b + side, a - side - down, a + side - down, b - side - down,
                        b + side - down},
                       Coral);
        for (const float s : {-1.f, 1.f}) bridge += Bar(a + side * s + rail, b + side * s + rail, 0.12f, Coral);
    }
    return bridge;
}

Solid Pavilion() {
    Solid pavilion = Lathe({{8, 0}, {8, 0.9f}}, 8, Chalk);
    for (int i = 0; i < 8; ++i) {
        const float angle = float(i) * FullTurn / 8;
        // The posts end 10 cm above the eaves, inside the roof.
        pavilion += Bar(Polar(7, angle, 0.9f), Polar(7, angle, 5.6f), 0.2f, Marble);
    }
    return pavilion + Lathe({{8.4f, 5.5f}, {5, 7.6f}, {0.2f, 9.4f}}, 8, Ink(0x5FA58E, Finish::Coat));
}

}  // namespace

/// One giant tree on an island in a lake. No street crosses the park.
void Park(Model& t) {
    // The flat layers are stacked by height: grass 0.05, paths 0.08, shore gravel 0.09, water
    // 0.10. Each hides the edge of the one below, so the paths end under the gravel and the gravel
    // under the water. Changing one height means checking the others.
    t += Rectangle({-138, -138}, {138, 138}, 0.05f, Grass);
    // Gravel and water share this count, so that their corners fall on the same angles.
    const int round = t.Count(56, 28);
    t += Band(
        {0, 0.09f, 0}, [](float a) { return LakeShore(a) - 1; }, [](float a) { return LakeShore(a) + 5; }, round,
        Gravel);
    t += Disc({0, 0.10f, 0}, LakeShore, round, Pool);
    for (int i = 0; i < ParkPaths; ++i) {
        const auto [from, bend, to] = ParkPath(i);
        t += Way({{from.x, from.z}, {bend.x, bend.z}, {to.x, to.z}}, 4.5f, 0.08f, Gravel);
    }
    t += Lathe({{25, 0}, {20, 1.4f}, {9, 2.8f}, {0.1f, 3}}, t.Count(18, 10), Grass);
    t += GiantTree(t);
    t += RedBridge(t.Count(10, 4));
    t += Pavilion().At(Polar(104, PavilionAngle));
}

}  // namespace content::places
