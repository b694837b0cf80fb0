/*
 * Builds a liner, a hauler and a courier, all flying towards +z with glowing engines at the stern.
 * The hulls come from cross-sections or corner points, and Engine supplies the nozzles for all
 * three. Liner and hauler remain a single part; the courier begins a second one for its ring, and
 * what is added after that turns with the ring.
 */
#include "content/modelling/Inks.h"
#include "content/vehicles/Coachwork.h"
#include "content/vehicles/Vehicles.h"

#include <cmath>

namespace content::vehicles {

using namespace ink;

namespace {

constexpr Ink EngineLight(0x7FE3FF, Finish::Glow);

// The point "at" lies in the plane of the nozzle's mouth. The glowing disc reaches 0.10 radius
// behind it, and the dark shell narrows from 1.25 to 1.02 radii over 0.9 radius ahead of it. A
// radius of 1.9 gives a mouth of 2.375 and a shell 1.71 long.
Solid Engine(Vec3 at, float radius) {
    return Drum(radius, radius * 0.10f, 8, EngineLight).Turn(-90, 0, 0).At(at) +
           Lathe({{radius * 1.25f, 0}, {radius * 1.02f, radius * 0.9f}}, 8, Dark, 0.5f).Turn(90, 0, 0).At(at);
}

}  // namespace

/// Passengers travel in a broad leaf with lit windows.
void SpaceLiner(Model& t) {
    // Stations run from the bow at z 30 to the stern at -24 and list the same three points,
    // bottom, flank and top, so that each point has its partner in the next station. Widest is the
    // one at -12, with 17.
    Solid hull = Skin({{30, {{0.6f, -0.4f}, {1.6f, 0.2f}, {0.8f, 0.7f}}},
                       {22, {{2.6f, -1.6f}, {5.2f, 0.1f}, {2.6f, 2.2f}}},
                       {6, {{4.5f, -2.4f}, {11.5f, 0}, {4, 3.6f}}},
                       {-12, {{4.5f, -2.4f}, {17, 0.1f}, {4.2f, 4.2f}}},
                       {-24, {{4.5f, -1.6f}, {14, 0.4f}, {4.4f, 3.4f}}}},
                      White);
    hull.Decal(Side::Top, {{-3.4f, 21}, {3.4f, 21}, {3, 17}, {-3, 17}}, Pane, 0.05f);
    // The number of window rows follows the level of detail.
    const int rows = t.Count(3, 1);
    // Each row starts 2 further back and lies 0.95 higher than the one below, as the hull narrows
    // upwards: the third begins at z 10 and height 2.65.
    for (int i = 0; i < rows; ++i)
        hull.Decal(Side::Sides, {14 - 2 * i, 0.75f + 0.95f * i}, {-21, 1.2f + 0.95f * i},
                   Ink(0xFFD98A, Finish::Glow).Shade(0.8f), 0.05f);
    hull.Decal(Side::Top, {{-17, -8}, {17, -8}, {16.5f, -12}, {-16.5f, -12}}, Paint, 0.06f);
    t += hull + Wing({{{3.4f, 2.8f, -12}, 11, 0.7f}, {{6.8f, 11, -22}, 5, 0.35f}}, Paint).Mirror();
    // The engines sit 0.4 behind the hull's last station. The middle one is larger.
    for (const float x : {-8.5f, 0.f, 8.5f}) t += Engine({x, 0.8f, -24.4f}, x == 0 ? 1.9f : 1.5f);
    t += Box({0.7f, 0.5f, 0.7f}, Beacon).At(16.6f, 0.2f, -12) +
         Box({0.7f, 0.5f, 0.7f}, Ink(0x40FF70, Finish::BlinkB)).At(-16.6f, 0.2f, -12);
}

/// Freight hangs round a spine between cab and engines.
void SpaceHauler(Model& t) {
    constexpr Ink boxes[] = {Ink(0xD9603B, Finish::Coat), Teal, Gold, Navy, White};
    // The spine runs 0.5 into the cab, which begins at z 16.5, and 1.2 into the engine block,
    // which begins at -18.8, so neither joint shows a gap.
    t += Box({-0.9f, -0.9f, -20}, {0.9f, 0.9f, 17}, Steel.Shade(0.7f));
    Solid cab = Hull({{-2.6f, -2.2f, 16.5f},
                      {2.6f, -2.2f, 16.5f},
                      {-2.8f, 2.6f, 16.5f},
                      {2.8f, 2.6f, 16.5f},
                      {-2.2f, -1.4f, 22},
                      {2.2f, -1.4f, 22},
                      {-1.9f, 1, 22.6f},
                      {1.9f, 1, 22.6f},
                      {-2.2f, 2.6f, 19.5f},
                      {2.2f, 2.6f, 19.5f}},
                     Paint);
    cab.Decal(Side::Front, {-1.6f, 1.1f}, {1.6f, 2.4f}, Pane, 0.04f);
    cab.Decal(Side::Sides, {21.2f, -0.2f}, {17.4f, 0.8f}, Pane, 0.04f);
    t += cab;
    // Counts places, not boxes. The ninth of the sixteen, the first of the third row, stays empty.
    int number = 0;
    // Four places lie round the spine in each row, and rows are 7.6 apart for boxes 7 long. The
    // colour index moves on by 7 % 5 = 2 per place, so the four of a row differ: the first row
    // takes 2, 4, 1 and 3. Taking off 1.6, half the height, centres a box that stands on its
    // origin.
    for (int row = 0; row < 4; ++row)
        for (const Vec2& side : {Vec2(2.7f, 0), Vec2(-2.7f, 0), Vec2(0, 2.7f), Vec2(0, -2.7f)})
            if (++number % 9)
                t += Box({3.2f, 3.2f, 7}, boxes[(number * 7 + row) % 5])
                         .Bevel(0.25f)
                         .At(side.x, side.y - 1.6f, 12 - 7.6f * row);
    t += Hull({{-3.4f, -3.2f, -18.8f},
               {3.4f, -3.2f, -18.8f},
               {-3.4f, 3.2f, -18.8f},
               {3.4f, 3.2f, -18.8f},
               {-4.4f, -4, -24},
               {4.4f, -4, -24},
               {-4.4f, 4, -24},
               {4.4f, 4, -24}},
              Dark.Shade(1.5f));
    for (const float x : {-2.2f, 2.2f})
        for (const float y : {-2.f, 2.f}) t += Engine({x, y, -24.3f}, 1.45f);
    t += Box({0.5f, 0.5f, 0.5f}, Beacon).At(0, 2.8f, 19);
}

/// Small and quick: a bubble in a ring, which turns about z.
void SpaceCourier(Model& t) {
    t += Spindle({{6.2f, 0.25f, 0.25f}, {5, 1.25f, 1.1f}, {2.4f, 1.9f, 1.6f}, {-1.6f, 1.7f, 1.5f}, {-5, 0.9f, 0.9f}},
                 t.Sides(10), Paint)
             .Decal(Side::Top, {{-1, 5.2f}, {1, 5.2f}, {1.5f, 1.8f}, {-1.5f, 1.8f}}, Pane, 0.03f)
             .Decal(Side::Sides, {1.2f, -0.25f}, {-3.5f, 0.25f}, Trim, 0.03f) +
         Engine({0, 0, -5.2f}, 0.9f);
    // The loop makes one cut more than there are sides; the last falls on the first and closes the
    // ring.
    const int sides = t.Sides(14);
    std::vector<Ring> rings;
    for (int i = 0; i <= sides; ++i) {
        const float angle = float(i) * FullTurn / float(sides);
        // A cut is a diamond: 1.1 to the front and back at radius 5, and 0.42 outwards and
        // inwards, from 5.42 to 4.58.
        const Vec3 out(std::cos(angle), std::sin(angle), 0), deep(0, 0, 1.1f);
        rings.push_back({out * 5.f + deep, out * 5.42f, out * 5.f - deep, out * 4.58f});
    }
    t.Begin("ring", {0, 0, -1.2f});
    t += Loft(rings, White, false).At(0, 0, -1.2f);
    for (int i = 0; i < 3; ++i) {
        // A strut begins at 1.2, within the body, and ends at 4.8, within the ring, so both ends
        // are hidden.
        t += Box({-0.14f, 1.2f, -1.9f}, {0.14f, 4.8f, -0.5f}, Trim).Turn(0, 0, float(i) * 120);
        // Moving comes before turning: the pod goes out to 5.15 first and is then swung about z.
        // Pods stand at 60, 180 and 300 degrees, halfway between the struts at 0, 120 and 240.
        t += Box({0.8f, 0.5f, 1.6f}, EngineLight).Bevel(0.15f).At(0, 5.15f, -1.2f).Turn(0, 0, float(i) * 120 + 60);
    }
}

}  // namespace content::vehicles
