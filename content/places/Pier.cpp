/*
 * Builds two places that stand on the same spot: the wheel, and the pier that carries it. OnWheel
 * is the common measure for the sun, the spokes and the cabins, which all lie around the hub in
 * planes across the x axis. What turns begins a named part, and shapes added afterwards belong to
 * it until the next one begins. For this reason the fixed shapes come first in SunWheel and in
 * Pier.
 */
#include "content/modelling/Inks.h"
#include "content/places/Places.h"

#include <algorithm>
#include <cmath>

namespace content::places {

using namespace modelling;
using namespace modelling::ink;

namespace {

constexpr float DeckEnd = 100, Promenade = 134;  // from there it comes down to the boards along the beach
constexpr int Rays = 16;
constexpr Ink Planks(0xBC9870, Finish::Planks), Post(0x8A6648), Linen(0xF7F1E4);
constexpr Ink Bright[] = {Coral, Teal, Gold, Navy, Ink(0xE8845C, Finish::Coat), Ink(0x3FA39A, Finish::Coat)};

// Angle 0 is the top of the wheel, and a quarter turn leads to positive z. With WheelRadius the
// top is at 92 m.
Vec3 OnWheel(float radius, float angle, float x = 0) {
    return {x, WheelHub + std::cos(angle) * radius, std::sin(angle) * radius};
}

void AddSun(Model& t) {
    for (int i = 0; i < Rays; ++i) {  // long and short, gold and coral
        // A ray is 0.3 wide at its foot while the rays are 0.39 apart, both in radians, so gaps
        // remain between them.
        const float angle = float(i) * FullTurn / Rays, half = 0.15f;
        t += Sheet({OnWheel(9, angle - half), OnWheel(i % 2 ? 21 : 30, angle), OnWheel(9, angle + half)},
                   i % 2 ? Ink(0xF2763C, Finish::Neon) : GoldLight);
    }
    // A disc on either side. It reaches 9.4 m and so covers the feet of the rays at 9; the paler
    // one stands 20 cm further out and shows in front of it.
    for (const float x : {-1.f, 1.f}) {
        std::vector<Vec3> face, inner;
        for (int i = 0; i < Rays; ++i) {
            face.push_back(OnWheel(9.4f, float(i) * FullTurn / Rays, x * 3.4f));
            inner.push_back(OnWheel(5.8f, float(i) * FullTurn / Rays, x * 3.6f));
        }
        t += Sheet(face, GoldLight) + Sheet(inner, Ink(0xFFE2A0, Finish::Neon));
    }
}

Solid Cabin(bool near, Ink color) {
    if (!near) return Box({4, 3.2f, 3.4f}, color);
    // Stands on its own origin and is 4 m high.
    return Lathe({{0.8f, 0}, {2.3f, 0.7f}, {2.3f, 1.6f}}, 8, color) + Lathe({{2.2f, 1.6f}, {2, 3}}, 8, Pane) +
           Lathe({{2.5f, 3}, {0.4f, 4}}, 8, Chalk);
}

void AddCarousel(Model& t, Vec3 at) {
    // Added before the part begins, so the base stays still while the rest turns.
    t += Lathe({{7.4f, 0}, {7.4f, 0.6f}}, 12, Chalk).At(at);
    t.Begin("carousel", at);
    t += Lathe({{0.9f, 0.6f}, {0.9f, 5}}, 8, Gold).At(at);
    Solid roof = Lathe({{7.8f, 4.8f}, {7.8f, 5.8f}, {0.2f, 9.4f}}, 12, Coral).At(at);
    // Lathe takes one ink for the whole roof, so the second colour is laid over single faces
    // afterwards.
    for (size_t i = 1; i < roof.Faces.size(); i += 2) roof.Faces[i].Ink = Linen;
    t += roof;
    for (int i = 0; i < 8; ++i) {
        const float angle = float(i) * FullTurn / 8;
        t += Bar(at + Polar(5.8f, angle, 0.6f), at + Polar(5.8f, angle, 4.9f), 0.07f, Gold, 3);
    }
}

void AddRails(Model& t) {
    const Vec3 up(0, 4, 0);
    // Heights count from the deck's top at 3 m, so 0 is the deck and -2.95 the foot of the ramp.
    // Across x = 34 the stretch between z = -8 and 8 is left open, as people pass there.
    const Vec3 stretches[][2] = {{{34, 0, 8}, {DeckEnd, 0, 8}},
                                 {{34, 0, -8}, {DeckEnd, 0, -8}},
                                 {{DeckEnd, 0, 8}, {Promenade, -2.95f, 8}},
                                 {{DeckEnd, 0, -8}, {Promenade, -2.95f, -8}},
                                 {{-34, 0, -27}, {-34, 0, 27}},
                                 {{-34, 0, 27}, {34, 0, 27}},
                                 {{-34, 0, -27}, {34, 0, -27}},
                                 {{34, 0, 8}, {34, 0, 27}},
                                 {{34, 0, -8}, {34, 0, -27}}};
    for (const auto& [from, to] : stretches) {
        t += Bar(from + up, to + up, 0.09f, WhiteLight, 3);
        // Rounded up, so posts are never more than 3 m apart: 19 m give 7 gaps of 2.7 m. No
        // stretch has length zero, which would divide by zero below.
        const int gaps = int(std::ceil(engine::Distance(from, to) / 3));
        for (int i = 0; i <= gaps; ++i) {
            // The foot starts 10 cm inside the planks and the post ends at the height of the rail.
            const Vec3 foot = glm::mix(from, to, float(i) / float(gaps)) + Vec3(0, 2.9f, 0);
            t += Bar(foot, foot + Vec3(0, 1.1f, 0), 0.07f, Post, 4);
        }
    }
}

}  // namespace

/// A wheel that is a sun. It closes the avenue in the west as if it were setting.
void SunWheel(Model& t) {
    const Vec3 hub(0, WheelHub, 0);
    for (const float x : {-7.f, 7.f})
        for (const float z : {-19.f, 19.f})
            t += Tube({{x * 1.25f, 3, z}, hub + Vec3(x, 0, 0)}, {1.3f, 0.8f}, 4, Marble);
    t += Bar(hub - Vec3(8, 0, 0), hub + Vec3(8, 0, 0), 1.5f, Navy, 8);
    // The hub is the point the wheel turns about; the shapes themselves keep the coordinates of
    // the place.
    t.Begin("wheel", hub);
    for (const float x : {-3.f, 3.f}) {
        t += Hoop(hub + Vec3(x, 0, 0), engine::Right, WheelRadius, 0.55f, 32, WhiteLight);
        for (int i = 0; i < Rays; ++i)
            t += Bar(hub + Vec3(x * 0.6f, 0, 0), OnWheel(WheelRadius, float(i) * FullTurn / Rays, x), 0.16f, Chalk, 3);
    }
    AddSun(t);
    for (int i = 0; i < Rays; ++i) {
        // Half a step on, so the cabins hang between the spokes, the first at 11.25 degrees.
        const Vec3 at = OnWheel(WheelRadius, (float(i) + 0.5f) * FullTurn / Rays);
        // Begun as a child of the wheel: it travels round with it, yet stays an object of its own
        // that can be held upright. The cabin hangs 4.4 m below the rim, with its roof 40 cm under
        // it.
        t.Begin("cabin " + std::to_string(i), at, "wheel");
        t += Cabin(t.IsNear(), Bright[i % 4]).At(at - Vec3(0, 4.4f, 0));
    }
}

/// Its end carries the wheel and a carousel; a promenade runs along the beach.
void Pier(Model& t) {
    t += Box({-34, 1.9f, -27}, {34, 3, 27}, Planks) + Box({34, 1.9f, -8}, {DeckEnd, 3, 8}, Planks);
    // Eight corners of a slab that continues the deck's end, 3 m down to 0.05, level with the
    // boards of the promenade.
    std::vector<Vec3> ramp;
    for (const float z : {-8.f, 8.f})
        ramp.insert(ramp.end(), {{DeckEnd, 3, z}, {DeckEnd, 1.9f, z}, {Promenade, 0.05f, z}, {Promenade, -1, z}});
    t += Hull(ramp, Planks);
    const int posts = t.Count(12, 6);
    for (int i = 0; i < posts; ++i) {
        // Spread evenly from 40 m to the deck's end, the last one exactly on it. There must be at
        // least two posts, or this divides by zero.
        const float x = 40 + (DeckEnd - 40) * float(i) / float(posts - 1);
        for (const float z : {-7.f, 7.f}) t += Bar({x, -8, z}, {x, 2, z}, 0.45f, Post);
    }
    for (const float x : {-32.f, -11.f, 11.f, 32.f})
        for (const float z : {-25.f, 0.f, 25.f}) t += Bar({x, -8, z}, {x, 2, z}, 0.6f, Post);
    // The faces below are dropped, here and on the next boards.
    t += Box({134, -0.6f, -430}, {141, 0.06f, 430}, Planks).Drop([](Vec3 normal, Vec3) { return normal.y < 0; });
    t += Box({141, -0.6f, -5}, {168, 0.06f, 5}, Planks).Drop([](Vec3 normal, Vec3) { return normal.y < 0; });
    if (t.IsNear()) AddRails(t);
    // Comes last, because it begins a part and later shapes would turn with it.
    AddCarousel(t, {22, 3, -15});
}

}  // namespace content::places
