/*
 * Builds a hospital on a square of 126 m: four low arms in a cross, a tower in their middle with a
 * heart on each side, and a landing deck on top. It is one fixed model without moving parts. Marks
 * on ground, walls and deck are stacked in thin layers, each lifted a little above the one below.
 * The roof gear and the heartbeat are added to the near model only.
 */
#include "content/modelling/Inks.h"
#include "content/places/Kit.h"
#include "content/places/Places.h"

#include <cmath>

namespace content::places {

using namespace modelling;
using namespace modelling::ink;

namespace {

// Arms, core, rim and landing marks follow from these two, but the hearts and their panels stand
// at fixed heights around 71 and must be moved by hand when Deck changes.
constexpr float Arm = 32, Deck = HospitalDeck;  // four cells and eleven
constexpr Ink Teal(0x35A5A0), Wall(0xF4F1EA, Finish::Ribbon), Core(0xF6F3EC, Finish::Punched);

/// Thrown onto a wall in convex pieces.
void AddHeart(Solid& wall, Side side, Vec2 middle, float width, Ink ink, float lift) {
    // A width of 20 gives lobes of radius 5.4 around points 4.7 to each side, so they overlap in
    // the middle.
    const float radius = width * 0.27f;
    for (const float half : {-1.f, 1.f}) {
        std::vector<Vec2> lobe;
        for (int i = 0; i < 10; ++i) {
            const float angle = float(i) * FullTurn / 10;
            lobe.push_back(middle + Vec2(half * width * 0.235f, width * 0.12f) +
                           Vec2(std::sin(angle), std::cos(angle)) * radius);
        }
        wall.Decal(side, lobe, ink, lift);
    }
    const auto at = [&](float x, float y) { return middle + Vec2(x, y) * width; };
    // The lower piece overlaps the lobes and is lifted 2 cm more, so that their faces do not
    // flicker.
    wall.Decal(side, {at(-0.46f, 0), at(0, -0.46f), at(0.46f, 0), at(0.2f, 0.2f), at(-0.2f, 0.2f)}, ink, lift + 0.02f);
}

/// The line that a heartbeat draws.
void AddBeat(Solid& wall, Side side, float lift) {
    constexpr Vec2 beat[] = {{-8.6f, 71}, {-3.6f, 71}, {-1.4f, 75.5f}, {1.6f, 65.5f}, {3.6f, 71}, {8.6f, 71}};
    for (size_t i = 0; i + 1 < std::size(beat); ++i) {
        // `out` stands at right angles to the stroke and is 0.5 long, so the line is 1 m wide.
        const Vec2 along = glm::normalize(beat[i + 1] - beat[i]), out = Vec2(-along.y, along.x) * 0.5f;
        wall.Decal(side, {beat[i] - out, beat[i] + out, beat[i + 1] + out, beat[i + 1] - out}, WhiteLight, lift);
    }
}

Solid LandingMark(Vec2 at, float height) {
    Solid mark;
    for (const float x : {-4.f, 4.f}) mark += Rectangle(at + Vec2(x - 1, -6), at + Vec2(x + 1, 6), height, Line);
    return mark + Rectangle(at + Vec2(-4, -1), at + Vec2(4, 1), height, Line);
}

}  // namespace

/// A turquoise cross with a beating heart; one lands on its head.
void Hospital(Model& t) {
    t += Rectangle({-63, -63}, {63, 63}, 0.03f, Paving);
    t += House({-44, 0, -12}, {44, Arm, 12}, Wall, Teal, Chalk);
    t += House({-12, 0, 12}, {12, Arm, 44}, Wall, Teal, Chalk);
    t += House({-12, 0, -44}, {12, Arm, -12}, Wall, Teal, Chalk);
    Solid core = Box({-12, Arm, -12}, {12, Deck - 2, 12}, Core);
    for (const Side side : {Side::Front, Side::Back, Side::Right, Side::Left}) {
        // From the wall outwards: panel at 0.05, heart at 0.12 to 0.14, beat at 0.35.
        core.Decal(side, {-11, 59}, {11, 83}, Ink(0xF6F3EC), 0.05f);
        AddHeart(core, side, {0, 71}, 20, Ink(0xF0604A, Finish::Neon), 0.12f);
        if (t.IsNear()) AddBeat(core, side, 0.35f);
    }
    t += core;
    t += Lathe({{12, Deck - 4}, {18, Deck - 1}, {18, Deck}}, t.Count(24, 12), Chalk);
    t += Disc({0, Deck + 0.03f, 0}, 17.2f, 24, Ink(0x4A525C)) +
         Band({0, Deck + 0.06f, 0}, 13.6f, 14.8f, 24, WhiteLight) + LandingMark({0, 0}, Deck + 0.08f);

    // The yard in the south-west takes ambulances and heroes, the other corners are gardens.
    t += Disc({-38, 0.07f, -38}, 15, 24, Teal) + Band({-38, 0.09f, -38}, 12.6f, 13.8f, 24, Line) +
         LandingMark({-38, -38}, 0.1f);
    // Lies in the corner between two arms and touches both walls, so it needs posts only along its
    // free edge.
    t += Box({-32, 5, -20}, {-12, 5.6f, -12}, Coral);
    for (const float x : {-31.f, -22.f}) t += Bar({x, 0, -19.4f}, {x, 5, -19.4f}, 0.25f, Chalk);
    // The lawns reach from 17 to 59 m on both axes, clear of the arms, which are 12 m wide to each
    // side.
    for (const Vec2& garden : {Vec2(38, -38), Vec2(-38, 38), Vec2(38, 38)}) {
        t += Rectangle(garden - 21.f, garden + 21.f, 0.07f, Grass) + Disc({garden.x, 0.12f, garden.y}, 6, 12, Gravel);
        t += Way({garden - 21.f, garden + 21.f}, 3, 0.1f, Gravel);
    }
    if (!t.IsNear()) return;
    for (const float side : {-1.f, 1.f})
        for (const float out : {22.f, 36.f}) {  // what breathes on the roofs
            t += Box({side * out - 2.5f, Arm, -4}, {side * out + 2.5f, Arm + 2, 4}, Chalk);
            t += Box({-4, Arm, side * out - 2.5f}, {4, Arm + 2, side * out + 2.5f}, Chalk);
        }
}

}  // namespace content::places
