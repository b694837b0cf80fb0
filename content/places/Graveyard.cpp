/*
 * Builds a walled graveyard 126 m square: a mound with a bare tree and one grave on it, a chapel
 * behind and a gate in front, towards -z. The pieces share one set of coordinates with the mound's
 * middle at the origin, so heights on the mound and places along the wall are written out and must
 * change together. The tree grows by recursion from a fixed seed. The leaves of the gate are parts
 * of their own and come last.
 */
#include "content/modelling/Inks.h"
#include "content/places/Kit.h"
#include "content/places/Places.h"

#include <cmath>

namespace content::places {

using namespace modelling;
using namespace modelling::ink;

namespace {

constexpr Ink Turf(0x557A44, Finish::Lawn), Slate(0x4B5563), Wall(0xB9B0A2), Pale(0xD9D2C6, Finish::Flood),
    Plaster(0xE9E0CF);

// Adds one limb and then its twigs, each 0.74 as long. `way` must have length 1 and not lie along
// (0.3, 0.2, 1), or the cross product cannot be normalised. Depth 4 gives 1 + 3 + 9 + 27 + 54 = 94
// limbs, depth 2 only 10.
void Branch(Solid& tree, Vec3 from, Vec3 way, float length, float radius, int depth, int seed) {
    const Vec3 to = from + way * length;
    tree += Tube({from, to}, {radius, radius * 0.66f}, depth > 2 ? 5 : 3, Pale);
    if (depth == 0) return;
    const Vec3 right = glm::normalize(glm::cross(way, Vec3(0.3f, 0.2f, 1))), up = glm::cross(way, right);
    const int twigs = depth > 1 ? 3 : 2;
    for (int i = 0; i < twigs; ++i) {
        const float angle = float(i) * 2.1f + float(seed) * 1.3f + Chance(seed, i),
                    spread = 0.62f + 0.25f * Chance(seed, i + 5);
        const Vec3 out = (right * std::cos(angle) + up * std::sin(angle)) * spread + Vec3(0, 0.12f, 0);
        Branch(tree, to, glm::normalize(way + out), length * 0.74f, radius * 0.6f, depth - 1, seed * 3 + i + 1);
    }
}

/// An outline with a pointed arch; `width` is half of it.
std::vector<Vec2> Arch(float middle, float low, float shoulder, float tip, float width) {
    return {{middle - width, low},
            {middle - width, shoulder},
            {middle, tip},
            {middle + width, shoulder},
            {middle + width, low}};
}

/// Its spire rises 62 m over low roofs.
Solid Chapel(bool near) {
    constexpr Ink pane(0xFFB84A, Finish::Neon);
    Solid nave = Prism({{-6, 0}, {-6, 8}, {0, 15}, {6, 8}, {6, 0}}, 42, 60, Plaster);
    nave.Dye(Slate, [](Vec3 normal, Vec3) { return normal.y > 0.3f; });
    Solid tower = Box({-3.6f, 0, 35.5f}, {3.6f, 23, 42.7f}, Plaster);
    tower.Decal(Side::Back, Arch(0, 0, 3, 4.3f, 1.3f), Ink(0x6B4A35), 0.05f);
    for (const Side side : {Side::Back, Side::Front}) tower.Decal(side, Arch(0, 15, 19, 20.6f, 1), Slate, 0.05f);
    // On the sides the first coordinate runs along z, hence the tower's middle at 39.1 where front
    // and back use 0.
    tower.Decal(Side::Sides, Arch(39.1f, 15, 19, 20.6f, 1), Slate, 0.05f);
    if (near) {
        tower.Decal(Side::Back, Arch(0, 7, 10, 11.4f, 1), pane, 0.05f);
        for (const float z : {46.f, 50.f, 54.f, 58.f})
            nave.Decal(Side::Sides, Arch(z, 2.5f, 5.4f, 6.6f, 0.7f), pane, 0.05f);
    }
    Solid chapel = nave + tower + Lathe({{5.4f, 23}, {1.9f, 31}, {0.06f, 43}}, 4, Slate).At(0, 0, 39.1f);
    // Stretches the finished chapel, decals included. The spire goes from 43 to 43 * 1.45 = 62 m.
    // z is stretched about 60, so the far end stays put, 1 m before the wall, and the tower moves
    // towards the mound.
    return chapel.Map([](Vec3 p) { return Vec3(p.x * 1.25f, p.y * 1.45f, (p.z - 60) * 1.15f + 60); });
}

/// His own, towards the gate. Its flowers are the only magenta in the world besides him.
void AddHerosGrave(Model& t) {
    t += Box({-0.9f, 4.2f, -6.6f}, {0.9f, 4.75f, -3.6f}, Ink(0x7E8794, Finish::Flood));
    t += Prism({{-0.8f, 0}, {-0.8f, 1.7f}, {0, 2.3f}, {0.8f, 1.7f}, {0.8f, 0}}, -0.16f, 0.16f,
               Ink(0x8A93A0, Finish::Flood))
             .At(0, 4.5f, -3.3f);
    // Reaches from 2 cm before the stone's face to 1 cm inside it, so the sign does not flicker
    // against the stone.
    t += Prism({{-0.46f, 1.42f}, {-0.3f, 1.42f}, {0, 1.06f}, {0.3f, 1.42f}, {0.46f, 1.42f}, {0, 0.86f}}, -0.18f, -0.15f,
               Marble)  // the sign on his chest
             .At(0, 4.5f, -3.3f);
    const Vec3 lantern(0.62f, 4.75f, -6.2f);
    t += Box({0.2f, 0.28f, 0.2f}, GoldLight).At(lantern + Vec3(0, 0.04f, 0));
    if (!t.IsNear()) return;
    t +=
        Box({0.3f, 0.04f, 0.3f}, Iron).At(lantern) + Lathe({{0.21f, 0.32f}, {0.03f, 0.44f}}, 4, Iron, 0.5f).At(lantern);
    for (const float x : {-0.12f, 0.12f})
        for (const float z : {-0.12f, 0.12f}) t += Box({0.025f, 0.3f, 0.025f}, Iron).At(lantern + Vec3(x, 0.03f, z));
    for (int i = 0; i < 9; ++i) {
        // The remainders of i by 2, 3 and 4 scatter the flowers without chance. The stems start at
        // 4.74, 1 cm inside the slab.
        const Vec3 foot(-0.55f + 0.1f * i, 4.74f, -6.2f + 0.13f * (i % 3)),
            lean = Vec3(0.05f * (i % 4) - 0.1f, 0, 0.05f * (i % 2) - 0.08f);
        const Vec3 top = foot + lean + Vec3(0, 0.2f + 0.05f * (i * 5 % 4), 0);
        t += Bar(foot, top, 0.012f, Ink(0x4F7A3F), 3);
        t += Lathe({{0.02f, 0}, {0.065f, 0.06f}, {0.045f, 0.16f}}, 5, Ink(0xFA1A70, Finish::Flood), 0.2f * i).At(top);
    }
}

void AddWall(Model& t) {
    struct Stretch {
        Vec2 Low, High;
    };
    constexpr Stretch stretches[] = {{{-62, -62.5f}, {-4, -61.5f}},
                                     {{4, -62.5f}, {62, -61.5f}},
                                     {{-62, 61}, {62, 62}},
                                     {{-62, -62}, {-61, 61}},
                                     {{61, -62}, {62, 61}}};
    for (const Stretch& s : stretches) t += Box({s.Low.x, 0, s.Low.y}, {s.High.x, 1.5f, s.High.y}, Wall);
    // The posts cover 3.7 to 5.5 on each side, so they hide the ends of the walls at 4 and leave
    // 7.4 m for the gate.
    for (const float x : {-4.6f, 4.6f})
        t += Box({x - 0.9f, 0, -62.6f}, {x + 0.9f, 5.2f, -60.8f}, Wall) +
             Lathe({{1.4f, 5.2f}, {0.1f, 6.6f}}, 4, Slate).At(x, 0, -61.7f);
    t += Hoop({0, 3.4f, -61.7f}, engine::Forward, 4.2f, 0.16f, 16, Iron).Drop([](Vec3, Vec3 middle) {
        return middle.y < 3.4f;
    });
}

void AddGate(Model& t) {
    for (const float side : {-1.f, 1.f}) {
        t.Begin(side < 0 ? "gate left" : "gate right", {side * 3.7f, 0, -61.7f});
        const int bars = t.Count(7, 3);
        for (int i = 0; i < bars; ++i) {
            const float x = side * (3.6f - 0.55f * i);
            t += Bar({x, 0.2f, -61.7f}, {x, 3.1f + 0.18f * i, -61.7f}, 0.05f, Iron, 3);
        }
        t += Bar({side * 3.7f, 1.6f, -61.7f}, {side * 0.2f, 1.6f, -61.7f}, 0.06f, Iron, 3);
    }
}

}  // namespace

/// One bare white tree on a mound, stones in rings around it. Here the story begins.
void Graveyard(Model& t) {
    t += Rectangle({-63, -63}, {63, 63}, 0.03f, Turf);
    t += Lathe({{25, 0}, {17, 2.6f}, {9, 4.3f}, {0.1f, 4.6f}}, t.Count(20, 10), Turf);
    for (const float radius : {29.f, 46.f})
        t += Band({0, 0.07f, 0}, radius - 1.5f, radius + 1.5f, t.Count(40, 20), Gravel);
    // Paths lie at 0.08, rings at 0.07 and turf at 0.03, so that a path shows on top where it
    // crosses a ring.
    t += Way({{0, -63}, {0, -24}}, 4, 0.08f, Gravel) + Way({{0, 27}, {0, 40}}, 4, 0.08f, Gravel);
    const int steps = t.Count(16, 4);
    for (int i = 0; i < steps; ++i) {
        const float from = -24.5f + 17.6f * float(i) / float(steps), high = 4.05f * float(i + 1) / float(steps);
        t += Box({-1.8f, 0, from}, {1.8f, high, from + 17.6f / float(steps) + 0.2f}, Wall);
    }
    Solid tree;
    // Seeds and lengths do not depend on the depth, so the coarse tree is the fine one with twigs
    // left out. It starts at y = 4, about half a metre inside the mound.
    Branch(tree, {0, 4, 4}, glm::normalize(Vec3(0.12f, 1, -0.1f)), 9.6f, 1.35f, t.Count(4, 2), 3);
    t += tree;
    AddHerosGrave(t);
    t += Chapel(t.IsNear());
    AddWall(t);
    // Must stay last: the gate opens parts of its own, and whatever came after it would swing with
    // the right leaf.
    AddGate(t);
}

}  // namespace content::places
