#include "content/modelling/Inks.h"
#include "content/places/Places.h"

#include <algorithm>
#include <cmath>

namespace content::places {

using namespace modelling;
using namespace modelling::ink;

namespace {

constexpr float Join = 62, Top = 200;                      // where the legs meet, and the tip
constexpr float Course = 4.8f, Foot = 5.4f, Highest = 56;  // of stones, and from where to where one sees them

/// One cut through the blade: a lens that leans north and grows thinner.
Ring Section(float height, float x, float width) {
    const float up = height / Top, middle = -9 + 44 * std::pow(up, 1.6f);
    const float depth = 14.5f * std::pow(1 - up, 0.75f) + 0.3f, half = (7.4f * std::pow(1 - up, 0.9f) + 0.15f) * width;
    return {{x, height, middle - depth},
            {x + half, height, middle + depth * 0.25f},
            {x, height, middle + depth},
            {x - half, height, middle + depth * 0.25f}};
}

/// Gold along an edge. It casts no shade into the corner that it fills.
Solid Inlay(const std::vector<Vec3>& edge) {
    Solid line = Tube(edge, {0.32f}, 4, GoldLight);
    for (Solid::Face& face : line.Faces) face.IsDecal = true;
    return line;
}

/// One cut through a leg. It runs on into the blade and vanishes there.
Ring SectionOfLeg(float side, float height) {
    const float up = std::min(height / Join, 1.f), inside = std::max(0.f, height - Join) / 30;
    const float x = 14.5f * std::sqrt(1 - up * up) + 2.2f * up * (1 - inside);
    Ring ring = Section(height, side * x, 0.5f - 0.3f * inside);
    const float middle = (ring[0].z + ring[2].z) / 2;
    for (Vec3& p : ring) p.z = middle + (p.z - middle) * (1 - 0.35f * up * up - 0.25f * inside);
    return ring;
}

/// A collar round a leg that stands out so many metres.
Solid Collar(float side, float from, float to, float out, Ink ink) {
    const auto ring = [&](float height) {
        Ring wide = SectionOfLeg(side, height);
        const Vec3 middle = (wide[0] + wide[2]) / 2.f;
        for (Vec3& p : wide) {
            const Vec3 way = p - middle;
            p += Vec3(std::abs(way.x) > 0.1f ? std::copysign(out, way.x) : 0, 0, std::copysign(2 * out, way.z));
        }
        return wide;
    };
    return Loft({ring(from), ring(to)}, ink);
}

/// Strokes of gold as on a dial: long ones for the hours, short ones between.
void AddHourMarks(Solid& leg, float side, size_t face) {
    const auto at = [&](float share, float height) {
        const Ring ring = SectionOfLeg(side, height);
        const Vec3 along = ring[(face + 1) % 4] - ring[face], middle = (ring[0] + ring[2]) / 2.f;
        const Vec3 place = ring[face] + along * share, out = engine::Normalised(Vec3(-along.z, 0, along.x));
        return place + out * std::copysign(0.05f, glm::dot(out, place - middle));
    };
    const bool isLong = face == 0 || face == 3;  // towards the south, where one comes from
    const int marks = isLong ? 24 : 12;
    for (int i = 1; i < marks; ++i) {
        const float share = float(i) / float(marks), half = (i % 4 ? 0.07f : 0.14f) / (isLong ? 18 : 11);
        const float low = i % 4 ? 4.1f : 2.9f;
        leg += Sheet({at(share - half, low), at(share - half, 5.1f), at(share + half, 5.1f), at(share + half, low)},
                     Ink(0xD09A38, Finish::Flood));
    }
}

/// What one sees who walks between the legs: a dark foot, and a dial with its band of gold.
Solid Masonry(float side) {
    constexpr Ink foot(0x6F737E, Finish::Flood);
    Solid all = Collar(side, 0, 1.1f, 0.22f, foot) + Collar(side, 5.0f, 5.35f, 0.12f, GoldLight);
    for (int face = 0; face < 4; ++face) AddHourMarks(all, side, size_t(face));
    return all;
}

/// Bands of red stone, as high up as one looks while walking there.
Solid RedBands(float side) {
    constexpr Ink red(0xD08A6E, Finish::Flood);
    constexpr float Thick = 0.8f;
    Solid all;
    for (float height = Foot + Course; height < Highest; height += Course)
        all += Collar(side, height, height + Thick, 0.06f, red);
    return all;
}

Solid Leg(float side, int steps) {
    std::vector<Ring> rings;
    std::vector<Vec3> edge;
    for (int i = 0; i <= steps; ++i) {
        const float share = float(i) / float(steps);
        rings.push_back(SectionOfLeg(side, 92 * share * (0.4f + 0.6f * share)));  // dense where it is near
        edge.push_back(rings.back()[0]);
    }
    return Loft(rings, Ink(0xE2E0DA, Finish::Ashlar)) + Inlay(edge);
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

/// Where the flower bed on that side begins, in the west.
float BedFrom(float side) { return side < 0 ? -15.6f : 12.4f; }

void PlantFlowers(Model& t) {
    constexpr Ink blossoms[] = {Ink(0xF2B238), Ink(0xF7F1E4), Ink(0xE9694A), Ink(0xF5D36B)};
    t.Begin("flowers", Vec3(0));
    for (const float side : {-1.f, 1.f})
        for (int i = 0; i < 48; ++i) {  // in rows of one colour, each a little out of line
            const float sways = 0.12f * std::sin(float(i) * 2.4f), size = 0.62f + 0.1f * std::sin(float(i) * 1.7f);
            t += Rock({size, size * 0.85f, size}, i + 3, blossoms[i % 4], 6)
                     .At(BedFrom(side) + 0.55f + 0.7f * float(i % 4) + sways, 0.68f,
                         -45.7f + 0.92f * float(i / 4) + sways);
        }
}

/// Rays of stone run towards the blade, all within two centimetres of the height at which one walks. What lies on top
/// comes first: it hides the rest before that is painted.
void LayFloor(Model& t) {
    constexpr Ink rim(0xB8AE9F);
    // Water and flowers lead the eye to the arch; the way between them stays free.
    for (const float side : {-1.f, 1.f}) {
        const auto strip = [&](float in, float out, float from, float to, float height, Ink ink) {
            t += Rectangle({std::min(side * in, side * out), from}, {std::max(side * in, side * out), to}, height, ink);
        };
        strip(6.4f, 10.6f, -46.1f, -29.9f, 0.08f, Pool);
        strip(6, 11, -46.5f, -29.5f, 0.07f, rim);
        const float low = BedFrom(side);
        t += Box({low, 0, -46.5f}, {low + 3.2f, 0.48f, -35}, rim) +
             Box({low + 0.25f, 0.4f, -46.2f}, {low + 2.95f, 0.54f, -35.3f}, Ink(0x5C8F3C));
    }
    constexpr Ink pale(0xCFC8BB, Finish::Slabs), warm(0xBDB09D, Finish::Slabs);
    constexpr int Rays = 36;
    for (int i = 0; i < Rays; ++i) {
        const float from = (float(i) - 0.5f) * FullTurn / Rays;
        t += Band({0, 0.045f, 0}, 28.2f, 53, 1, i % 2 ? pale : warm, from, from + FullTurn / Rays);
    }
}

/// The shadow points north at noon and west in the morning, 17 degrees an hour.
void AddHours(Model& t) {
    for (int hour = 5; hour <= 19; ++hour) {
        const bool isQuarter = hour % 6 == 0;
        const float angle = float(hour - 12) * FullTurn / 24 * 1.15f, half = isQuarter ? 0.05f : 0.022f;
        t += Band({0, 0.06f, 0}, isQuarter ? 33 : 40, 51.5f, 1, isQuarter ? Gold : Navy, angle - half, angle + half);
        if (t.IsNear()) t += Disc(Polar(30.8f, angle, 0.06f), isQuarter ? 1.3f : 0.7f, 8, Gold);
    }
}

}  // namespace

/// The hand of the city's clock: a white blade on two legs, whose shadow tells the hour.
void Sundial(Model& t) {
    constexpr Ink brick(0xAE8A78), slabs(0xE8E2D6, Finish::Slabs);
    const int round = t.Count(48, 24), steps = t.Count(12, 5);
    for (const float side : {-1.f, 1.f}) t += Leg(side, steps) + RedBands(side);
    t += Blade(steps);
    if (t.IsNear()) t += Masonry(-1) + Masonry(1);
    for (const float side : {-1.f, 1.f}) {
        t += Band({side * 14.5f, 0.08f, -8}, 16, 17, round / 2, Gold);
        t += Disc({side * 14.5f, 0.07f, -8}, 17, round / 2, slabs);
        // Two rounds before the hero: where the race and the arena begin.
        t += Band({side * 30, 0.08f, -30}, 4.2f, 4.8f, 20, WhiteLight);
        t += Disc({side * 30, 0.07f, -30}, 5.5f, 20, side < 0 ? Teal : Coral);
    }
    AddHours(t);
    t += Band({0, 0.05f, 0}, 27.4f, 28.2f, round, brick);
    t += Band({0, 0.05f, 0}, 53, 56, round, brick);
    LayFloor(t);
    t += Disc({0, 0.04f, 0}, 28.2f, round, Paving);
    if (t.IsNear()) PlantFlowers(t);
}

}  // namespace content::places
