#include "content/modelling/Inks.h"
#include "content/places/Places.h"

#include <algorithm>
#include <cmath>

namespace content::places {

using namespace modelling;
using namespace modelling::ink;

namespace {

constexpr float Join = 62, Top = 200;  // where the legs meet, and the tip

/// One cut through the blade: a lens that leans north and grows thinner.
Ring Section(float height, float x, float width) {
    const float up = height / Top, middle = -9 + 44 * std::pow(up, 1.6f);
    const float depth = 14.5f * std::pow(1 - up, 0.75f) + 0.3f, half = (7.4f * std::pow(1 - up, 0.9f) + 0.15f) * width;
    return {{x, height, middle - depth},
            {x + half, height, middle + depth * 0.25f},
            {x, height, middle + depth},
            {x - half, height, middle + depth * 0.25f}};
}

/// Runs on into the blade and vanishes there.
Solid Leg(float side, int steps) {
    std::vector<Ring> rings;
    for (int i = 0; i <= steps; ++i) {
        const float height = 92.f * float(i) / float(steps), up = std::min(height / Join, 1.f),
                    inside = std::max(0.f, height - Join) / 30;
        const float x = 14.5f * std::sqrt(1 - up * up) + 2.2f * up * (1 - inside);
        Ring ring = Section(height, side * x, 0.5f - 0.3f * inside);
        const float middle = (ring[0].z + ring[2].z) / 2;
        for (Vec3& p : ring) p.z = middle + (p.z - middle) * (1 - 0.35f * up * up - 0.25f * inside);
        rings.push_back(std::move(ring));
    }
    return Loft(rings, Marble);
}

Solid Blade(int steps) {
    std::vector<Ring> rings;
    std::vector<Vec3> edge;
    for (int i = 0; i <= steps; ++i) {
        const float height = engine::Lerp(Join - 6, Top, float(i) / float(steps));
        Ring ring = Section(height, 0, 0.92f);
        const Vec3 keystone(0, height, -2);
        if (i == 0)
            for (Vec3& p : ring) p = keystone + (p - keystone) * 0.12f;
        else
            edge.push_back(ring[0] - Vec3(0, 0, 0.1f));
        rings.push_back(std::move(ring));
    }
    return Loft(rings, Marble) + Tube(edge, {0.4f}, 4, GoldLight);
}

/// The shadow points north at noon and west in the morning, 17 degrees an hour.
void AddHours(Model& t) {
    for (int hour = 5; hour <= 19; ++hour) {
        const bool isQuarter = hour % 6 == 0;
        const float angle = float(hour - 12) * FullTurn / 24 * 1.15f, half = isQuarter ? 0.05f : 0.022f;
        t += Band({0, 0.08f, 0}, isQuarter ? 33 : 40, 51.5f, 1, isQuarter ? Gold : Navy, angle - half, angle + half);
        if (t.IsNear()) t += Disc(Polar(30.8f, angle, 0.08f), isQuarter ? 1.3f : 0.7f, 8, Gold);
    }
}

}  // namespace

/// The hand of the city's clock: a white blade on two legs, whose shadow tells the hour.
void Sundial(Model& t) {
    constexpr Ink brick(0xC9785A), slabs(0xE8E2D6, Finish::Slabs);
    const int round = t.Count(48, 24), steps = t.Count(12, 5);
    t += Disc({0, 0.04f, 0}, 56, round, Paving);
    t += Band({0, 0.06f, 0}, 27.4f, 28.2f, round, brick);
    t += Band({0, 0.06f, 0}, 53, 56, round, brick);
    AddHours(t);
    for (const float side : {-1.f, 1.f}) {
        t += Leg(side, steps);
        t += Disc({side * 14.5f, 0.1f, -8}, 17, round / 2, slabs) +
             Band({side * 14.5f, 0.12f, -8}, 16, 17, round / 2, Gold);
        // Two rounds before the hero: where the race and the arena begin.
        t += Disc({side * 30, 0.09f, -30}, 5.5f, 20, side < 0 ? Teal : Coral) +
             Band({side * 30, 0.11f, -30}, 4.2f, 4.8f, 20, WhiteLight);
    }
    t += Blade(steps);
}

}  // namespace content::places
