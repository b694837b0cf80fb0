/*
 * Builds the airport island and its buildings out of simple solids that are added to the Model
 * passed in. Measures are metres in the place's own coordinates, with y up and the ground at 0.
 * The detail follows from t.Count, whose first number serves the near model and whose second the
 * coarse one. Flat surfaces lie a few centimetres above each other, so that paint, road and grass
 * do not flicker. What moves comes last in its function, since Begin opens a named part that takes
 * what is added after it.
 */
#include "content/city/CityMap.h"
#include "content/modelling/Inks.h"
#include "content/places/Kit.h"
#include "content/places/Places.h"

#include <algorithm>
#include <cmath>

namespace content::places {

using namespace modelling;
using namespace modelling::ink;

namespace {

constexpr Ink Runway(0x5E5F68), Taxiway(0x6A6B73), Glass(0x9CC0CE, Finish::Curtain);

// Walks once round the island along the shore, moved outwards by `beyondShore` or inwards when
// that is negative. Rings made with the same `sides` have their points at the same angles, so the
// layers of a Stack match point for point.
std::vector<Vec2> IslandRing(float beyondShore, int sides) {
    std::vector<Vec2> ring;
    for (int i = 0; i < sides; ++i) {
        const float angle = float(i) * FullTurn / float(sides);
        const Vec3 p = Polar(CityMap::EastIslandShore(angle) + beyondShore, angle);
        ring.push_back({p.x, p.z});
    }
    return ring;
}

/// Seven strokes, read by the pilot who comes in from that side.
void AddDigit(Model& t, Vec2 at, float side, std::string_view strokes) {
    constexpr float Half = 4, High = 7, Thick = 1.3f;
    constexpr std::string_view Names = "abcdefg";
    // One box for each letter of `Names`, in the same order, so the two must change together. x
    // runs to the top of the digit: stroke a spans 5.7 to 7 there, and g lies across the middle.
    constexpr Vec2 lines[][2] = {{{High - Thick, -Half}, {High, Half}},   {{0, -Half}, {High, Thick - Half}},
                                 {{-High, -Half}, {0, Thick - Half}},     {{-High, -Half}, {Thick - High, Half}},
                                 {{-High, Half - Thick}, {0, Half}},      {{0, Half - Thick}, {High, Half}},
                                 {{-Thick / 2, -Half}, {Thick / 2, Half}}};
    for (const char stroke : strokes) {
        // The letter's position becomes the index unchecked, so `strokes` may hold only a to g.
        const auto& [low, high] = lines[Names.find(stroke)];
        // `side` turns the digit half round. For a pilot from -x it is -1, and stroke a lands 5.7
        // to 7 m towards +x, at the end farthest from him.
        t += Rectangle(at - low * side, at - high * side, 0.09f, Line);
    }
}

/// 800 by 54 m.
void AddRunway(Model& t) {
    t += Rectangle({-400, -252}, {400, -198}, 0.05f, Runway);
    for (int i = 0; i < 17; ++i) t += Rectangle({-330 + 40 * i, -225.8f}, {-308 + 40 * i, -224.2f}, 0.09f, Line);
    for (const float side : {-1.f, 1.f}) {
        for (int i = 0; i < 8; ++i)
            t += Rectangle({side * 392, -248 + 6.2f * i}, {side * 366, -244.6f + 6.2f * i}, 0.09f, Line);
        t += Way({{side * 380, -198}, {side * 380, -160}, {side * 330, -140}}, 22, 0.05f, Taxiway);
        AddDigit(t, {side * 345, -225 + side * 7}, side, side < 0 ? "abcdef" : "abged");
        AddDigit(t, {side * 345, -225 - side * 7}, side, side < 0 ? "abcdfg" : "abc");
    }
    // No lamps in the coarse model. With 21 the steps of 40 m reach exactly from -400 to 400, both
    // rows 3 m outside the runway's edges.
    const int lamps = t.Count(21, 0);
    for (int i = 0; i < lamps; ++i)
        for (const float z : {-255.f, -195.f}) t += Box({0.8f, 0.5f, 0.8f}, WhiteLight).At(-400 + 40 * i, 0, z);
}

/// Up to the wrist, then down and back to the tip.
Solid Wing(float side, int steps) {
    constexpr Ink tip(0x4A5260, Finish::Coat), white(0xEDE9E0, Finish::Flood);
    std::vector<Ring> rings;
    for (int i = 0; i <= steps; ++i) {
        const float out = float(i) / float(steps), x = side * (7 + 152 * out);
        // 0 up to the wrist at 0.42 of the span, then rising to 1 at the tip. The max is needed
        // because pow of a negative number with the exponent 1.5 is not a number.
        const float bend = std::pow(std::max(0.f, out - 0.42f) / 0.58f, 1.5f);
        // Climbs from 19 at the body to about 29 at half span. From there the sine is held at 1,
        // and the bend draws the tip down to 30 - 19 = 11.
        const float y = 19 + 11 * std::sin(std::min(out, 0.5f) * engine::Pi) - 19 * bend;
        const float front = -10 - 16 * std::sin(std::min(out / 0.42f, 1.f) * engine::Pi / 2) + 58 * bend;
        // Narrows from 56 to 40 * 0.04 = 1.6 at the tip, so the last ring stays an outline and
        // does not shrink to a point.
        const float chord = (56 - 16 * out) * (1 - 0.96f * std::pow(out, 5)), thick = 2.6f * (1 - out) + 0.5f;
        rings.push_back({{x, y, front},
                         {x, y + thick + 1, front + chord * 0.3f},
                         {x, y, front + chord},
                         {x, y - 0.6f, front + chord * 0.3f}});
    }
    return Loft(rings, white).Dye(tip, [](Vec3, Vec3 middle) { return std::abs(middle.x) > 128; });
}

Solid GullBody(int sides) {
    constexpr Ink white(0xEDE9E0, Finish::Flood);
    Solid body = Hull({{-8, 19, -12},
                       {8, 19, -12},
                       {-8, 20, 44},
                       {8, 20, 44},
                       {-4, 27.5f, -6},
                       {4, 27.5f, -6},
                       {0, 27, 34},
                       {-3.4f, 26.5f, -38},
                       {3.4f, 26.5f, -38},
                       {-3.4f, 21, -38},
                       {3.4f, 21, -38},
                       {-9, 20.5f, 76},
                       {9, 20.5f, 76},
                       {-9, 21.6f, 76},
                       {9, 21.6f, 76}},
                      white);
    body += Blob({12, 11, 15}, sides, white).At(0, 25, -42);
    body += Hull(
        {{-2.6f, 26, -48}, {2.6f, 26, -48}, {-2.6f, 22.4f, -48}, {2.6f, 22.4f, -48}, {0, 22, -63}, {0, 23.2f, -62}},
        Gold);
    for (const float side : {-1.f, 1.f})
        body += Disc(Vec3(0), 1.3f, 8, Dark).Turn(0, 0, -90 * side).At(side * 5.9f, 26.5f, -45);
    return body;
}

}  // namespace

void EastIsland(Model& t) {
    const int sides = t.Count(80, 40);
    t += Stack({{-7, IslandRing(40, sides)}, {-2.9f, IslandRing(14, sides)}, {-0.4f, IslandRing(-8, sides)}}, Sand);
    // The grass starts below the sand: 5 m inside the shore the sand lies at about -0.74 and the
    // foot of the grass at -1.2, so no gap opens along the edge.
    t += Stack({{-1.2f, IslandRing(-5, sides)}, {-0.2f, IslandRing(-8, sides)}, {0, IslandRing(-16, sides)}}, Grass);
    // Bridge, terminal, laboratory.
    t += Way({{-312, 0}, {-230, 0}, {-190, 40}, {-190, 110}, {-165, 133}, {150, 133}}, 12, 0.05f, Road);
    t += Way({{-190, 100}, {-190, 20}}, 12, 0.06f, Road);
    AddRunway(t);
    t += Rectangle({-340, -150}, {340, -128}, 0.05f, Taxiway) +
         Rectangle({-150, -128}, {230, -38}, 0.05f, Ink(0xB3AFA7, Finish::Slabs));
    for (int i = 0; i < 4; ++i) t += Way({{-100 + 90 * i, -128}, {-100 + 90 * i, -80}}, 0.8f, 0.09f, Ink(0xF5C242));
}

/// A gull with spread wings, 318 m from tip to tip, is its roof. The origin lies in the middle of its front.
void Terminal(Model& t) {
    t += Box({-118, 0, 8}, {118, 10.5f, 34}, Glass) + Box({-26, 0, -8}, {26, 17, 44}, Glass);
    for (const float side : {-1.f, 1.f}) t += Wing(side, t.Count(12, 6));
    t += GullBody(t.Count(10, 6));
    for (const float x : {-104.f, -72.f, -40.f, 40.f, 72.f, 104.f}) t += Bar({x, 0, -2}, {x, 20, 6}, 0.5f, Chalk);
    for (int i = 0; i < 4; ++i)  // bridges to the planes
        t += Box({-103.8f + 68 * i, 4.4f, -30}, {-100.4f + 68 * i, 7.6f, 9}, Ink(0xE8E4DA, Finish::Ribbon));
}

/// 58 m high; its cabin leans out like a head that looks round.
void ControlTower(Model& t) {
    const int sides = t.Count(12, 6);
    t += Lathe({{6.5f, 0}, {3.2f, 12}, {2.6f, 42}}, sides, Marble);
    // The rings shrink with the shaft, 0.12 per 8 m against its 0.16, and so stand 0.15 to 0.23
    // outside it at their lower edges.
    for (int i = 0; i < 3; ++i)
        t += Lathe({{3.25f - 0.12f * i, 17 + 8 * i}, {3.15f - 0.12f * i, 20.4f + 8 * i}}, sides, Coral);
    t += Lathe({{2.6f, 41}, {8.2f, 46}, {8.2f, 47}}, sides, Chalk) + Lathe({{7.4f, 47}, {9.2f, 51.4f}}, sides, Pane);
    t += Lathe({{9.9f, 51.4f}, {9.4f, 52.6f}, {2, 54.4f}}, sides, Coral);
    t.Begin("radar", {0, 54.4f, 0});
    t += Bar({0, 54, 0}, {0, 57, 0}, 0.3f, Chalk) + Box({7, 1.6f, 0.5f}, Chalk).At(0, 56.6f, 0);
}

/// Open to -z; there is room for a fight under its roof.
void Hangar(Model& t) {
    constexpr Ink skin(0xD5DADB, Finish::Coat), inside(0x77808A);
    const int steps = t.Count(12, 6);
    // Point i of the roof's half ellipse, from (-26, 3) over (0, 19) to (26, 3). Panels and back
    // wall both use it, so they meet at either number of steps.
    const auto at = [&](int i, float z) {
        const float angle = engine::Pi * float(i) / float(steps);
        return Vec3(-std::cos(angle) * 26, 3 + std::sin(angle) * 16, z);
    };
    std::vector<Vec2> back{{-26, 0}};
    for (int i = 0; i <= steps; ++i) back.push_back({at(i, 0).x, at(i, 0).y});
    back.push_back({26, 0});
    for (int i = 0; i < steps; ++i)
        t += Flat({at(i, 0), at(i + 1, 0), at(i + 1, 44), at(i, 44)}, i % 4 == 1 ? Trim : skin).Lined(inside);
    for (const float side : {-26.f, 26.f}) t += Box({side - 0.4f, 0, 0}, {side + 0.4f, 3, 44}, skin);
    t += Prism(back, 43.4f, 44, Ink(0xB9C2C6)) +
         Rectangle({-25.5f, 0}, {25.5f, 43.4f}, 0.06f, Ink(0x9A9C9E, Finish::Slabs));
    for (const float x : {-12.f, -4.f, 4.f, 12.f}) {
        const float up = std::abs(x) > 8 ? 14.8f : 17.2f;
        t += Box({x - 2, up, 6}, {x + 2, up + 0.3f, 38}, WhiteLight);
    }
    for (const float side : {-1.f, 1.f}) {
        t.Begin(side < 0 ? "door left" : "door right", {side * 13, 0, -0.8f});
        // min and max put the lower corner first for the left door too, where side * 26 is the
        // smaller.
        t += Box({std::min(side * 14, side * 26), 0, -1}, {std::max(side * 14, side * 26), 11, -0.5f}, Trim);
    }
}

}  // namespace content::places
