/*
 * Builds a cable bridge along x: two fixed needles, a ramp at each end and a road of nine separate
 * pieces. Needles and ramps go into the model first; after that each piece of road opens a part of
 * its own, so that it can be moved by itself. A piece carries its own threads, which may lead to a
 * needle that stands in the next one. Together the pieces cover -225 to 225, where the ramps take
 * over.
 */
#include "content/modelling/Inks.h"
#include "content/places/Places.h"

#include <algorithm>
#include <cmath>

namespace content::places {

using namespace modelling;
using namespace modelling::ink;

namespace {

constexpr int Sections = 9;
constexpr float Length = 50, Tower = 113;  // of a section; the needles stand at that distance from the middle
constexpr Ink Thread(0xE05C42, Finish::Flood), Cable(0xE05C42, Finish::Thread);

/// Threads run from a needle to every 12.2 m of the road; this section owns those that hold it, so a gap shows at once.
void AddThreads(Solid& section, float from, float to, float radius) {
    for (const float tower : {-Tower, Tower})
        for (int i = 1; i <= 9; ++i)
            for (const float way : {-1.f, 1.f}) {
                const float x = tower + way * float(i) * 12.2f;
                // Half open, so a thread on a joint belongs to one section only. The one at 113 +
                // 12.2 = 125.2 goes to section 7, from 125 to 175, though its needle stands in
                // section 6.
                if (x < from || x >= to) continue;
                // A bar of three sides has 120 degrees between the normals of its faces, so
                // smoothing up to 130 makes it look round.
                for (const float side : {-1.f, 1.f})
                    section += Bar({x, 0.4f, side * 9.4f}, {tower, 62 + 3.4f * i, side * (11.6f - 0.85f * i)}, radius,
                                   Cable, 3)
                                   .Smooth(130);
            }
}

Solid Section(int number, bool near) {
    // Divides by 2. and not by 2: section 0 starts at -4.5 * 50 = -225, and section 4 lies across
    // the middle, from -25 to 25.
    const float from = (float(number) - Sections / 2.) * Length, to = from + Length;
    std::vector<Vec3> profile;
    for (const Vec2& p : {Vec2(9.6f, 0), Vec2(5, -2.6f), Vec2(10.2f, -1)})
        for (const float side : {-1.f, 1.f})
            for (const float x : {from, to}) profile.push_back({x, p.y, side * p.x});
    Solid section = Hull(profile, Ink(0xB9B2A6));
    // Inks are chosen by the direction of the faces, before kerbs and lines are added, so that
    // these keep their own. The slanting edge has |z| = 0.86 and turns red; the underside meets
    // neither test and stays grey.
    section.Dye(Road, [](Vec3 normal, Vec3) { return normal.y > 0.9f; });
    section.Dye(Thread, [](Vec3 normal, Vec3) { return std::abs(normal.z) > 0.8f; });
    for (const float side : {-1.f, 1.f}) {
        section += Box({from, 0, std::min(side * 9.6f, side * 8)}, {to, 0.22f, std::max(side * 9.6f, side * 8)},
                       Ink(0xD9D3C8));
        section += Box({from, 0.2f, side * 9.4f - 0.15f}, {to, 1.25f, side * 9.4f + 0.15f}, Thread);
        section += Rectangle({from, side * 0.19f - 0.09f}, {to, side * 0.19f + 0.09f}, 0.03f, Ink(0xF5C242));
        section += Rectangle({from, side * 5.5f - 0.08f}, {to, side * 5.5f + 0.08f}, 0.03f, Line);
        if (near)
            section += Bar({from + 25, 0, side * 8.4f}, {from + 25, 7, side * 8.4f}, 0.12f, Iron) +
                       Box({0.5f, 0.3f, 2.2f}, WhiteLight).At(from + 25, 7, side * 7.4f);
    }
    AddThreads(section, from, to, near ? 0.2f : 0.32f);
    return section;
}

/// Two legs that part at the water, run round the eye and close above it.
Solid Needle(float x, int sides) {
    constexpr Vec2 line[] = {{15, -17},   {16.4f, 0}, {16.6f, 18}, {14.6f, 40},
                             {11.2f, 62}, {6.6f, 82}, {2, 94}};  // out, up
    Solid needle = Lathe({{23, -30}, {23, -16.5f}, {19, -15}}, sides, Granite).Scale({0.45f, 1, 1}).At(x, 0, 0);
    for (const float side : {-1.f, 1.f}) {
        std::vector<Ring> rings;
        for (const Vec2& p : line) {
            const float wide = 2.7f - (p.y + 17) * 0.009f, deep = 2.6f - (p.y + 17) * 0.008f;
            // At y = 18 the inner edge lies 16.6 - 2.32 * 0.7 = 15 m out, which gives the eye its
            // width of 30 m.
            const float inner = side * (p.x - deep * 0.7f), outer = side * (p.x + deep);
            rings.push_back({{x - wide, p.y, inner},
                             {x - wide * 0.5f, p.y, outer},
                             {x + wide * 0.5f, p.y, outer},
                             {x + wide, p.y, inner}});
        }
        needle += Loft(rings, Marble);
    }
    // The legs end 1.6 m apart at y = 94; this cap fills the gap from 88 up and closes the eye.
    needle += Hull({{x - 1.7f, 88, -4.6f},
                    {x + 1.7f, 88, -4.6f},
                    {x - 1.7f, 88, 4.6f},
                    {x + 1.7f, 88, 4.6f},
                    {x - 1.3f, 96, -3},
                    {x + 1.3f, 96, -3},
                    {x - 1.3f, 96, 3},
                    {x + 1.3f, 96, 3},
                    {x, 118, 0}},
                   Marble);
    return needle + Lathe({{0.9f, 113}, {0.05f, 124}}, 4, GoldLight).At(x, 0, 0);
}

/// 138 m long; they begin behind the last crossing. The outermost avenue passes below their upper end.
Solid Ramp(float side) {
    constexpr float Thick = 2.4f, Fall = 17.96f / 138;
    const float from = side * 225, gate = side * 239, to = side * 363, atGate = -14 * Fall;
    std::vector<Vec3> deck, foot;
    for (const float z : {-9.6f, 9.6f}) {
        for (const float down : {0.f, Thick}) deck.insert(deck.end(), {{from, -down, z}, {gate, atGate - down, z}});
        // From the gate on the ramp is a solid wedge down to -18.2. Before it there is only the
        // slab of 2.4 m, which leaves the way below free.
        foot.insert(foot.end(), {{gate, atGate, z}, {to, -17.96f, z}, {gate, -18.2f, z}});
    }
    Solid ramp = Hull(deck, Ink(0xC9C1B2)) + Hull(foot, Ink(0xC9C1B2));
    ramp.Dye(Road, [](Vec3 normal, Vec3) { return normal.y > 0.8f; });
    for (const float z : {-0.19f, 0.19f})
        ramp += Flat(
            {{from, 0.03f, z - 0.09f}, {from, 0.03f, z + 0.09f}, {to, -17.93f, z + 0.09f}, {to, -17.93f, z - 0.09f}},
            Ink(0xF5C242));
    for (const float edge : {-9.4f, 9.4f}) {
        std::vector<Vec3> wall;
        for (const float z : {edge - 0.2f, edge + 0.2f})
            for (const Vec3& p : {Vec3(from, 1.2f, z), Vec3(to, -16.9f, z), Vec3(from, 0, z), Vec3(to, -18, z)})
                wall.push_back(p);
        ramp += Hull(wall, Coral);
    }
    return ramp;
}

}  // namespace

/// Two needles with red thread. One flies through both eyes, 30 m wide and 80 m high. y = 0 is the road.
void GreatBridge(Model& t) {
    for (const float x : {-Tower, Tower}) t += Needle(x, t.Count(14, 8));
    for (const float side : {-1.f, 1.f}) t += Ramp(side);
    for (int i = 0; i < Sections; ++i) {
        // Here Sections / 2 must stay a whole division, giving 4: section 0 gets its pivot at
        // -200, the middle of -225 to -175. Dividing by 2.f would put it on the section's edge.
        t.Begin("section " + std::to_string(i), {(float(i) - Sections / 2) * Length, 0, 0});
        t += Section(i, t.IsNear());
    }
}

}  // namespace content::places
