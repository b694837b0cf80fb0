/*
 * Builds a hill with a ring of great stone heads on its plateau, and separately the head for the
 * seat left open. The table Slope shapes the hill, and HillHeight reads the same table, so the
 * stairs follow it. Face makes a head one unit high, Head scales and marks it, and the two public
 * builders set it in place. EmptySeat is the angle from which seats, paths, stairs and rubble are
 * all counted.
 */
#include "content/places/StoneHeads.h"

#include "content/modelling/Inks.h"
#include "content/places/Kit.h"
#include "content/places/Places.h"

#include <algorithm>
#include <cmath>

namespace content::places {

using namespace modelling;
using namespace modelling::ink;

namespace {

constexpr int Seats = 8;             // round the plateau
// In radians, about 135 degrees.
constexpr float EmptySeat = 2.356f;  // towards the city: its owner walks
constexpr float Plateau = 25;
constexpr Ink Turf(0x6E9A48, Finish::Lawn), Bare(0xB7A585);

/// Of the hill: radius, height.
constexpr Vec2 Slope[] = {{137, -0.1f}, {118, 2.4f}, {101, 9}, {86, 17}, {75, 22.6f}, {66, Plateau}};

/// Looks to +z; one high.
Solid Face(Ink rock) {
    Solid head = Hull(Both({{0.20f, 0, -0.17f},
                            {0.20f, 0, 0.15f},
                            {0.27f, 0.26f, 0.21f},
                            {0.17f, 0.14f, 0.27f},
                            {0.26f, 0.62f, 0.17f},
                            {0.24f, 0.90f, 0.12f},
                            {0.17f, 1, -0.05f},
                            {0.25f, 0.72f, -0.2f}}),
                      rock);
    // A hull has no hollows, so whatever juts out needs a hull of its own; added to the first, its
    // points would only swell the whole head.
    head += Hull(Both({{0.285f, 0.64f, 0.14f}, {0.262f, 0.75f, 0.12f}, {0.22f, 0.66f, 0.28f}, {0.18f, 0.72f, 0.26f}}),
                 rock);  // brow
    head += Hull(Both({{0.045f, 0.70f, 0.2f}, {0.10f, 0.38f, 0.2f}, {0.07f, 0.37f, 0.38f}, {0, 0.66f, 0.29f}}),
                 rock.Shade(1.06f));  // nose
    head += Hull(Both({{0.16f, 0.25f, 0.2f}, {0.15f, 0.30f, 0.22f}, {0.12f, 0.27f, 0.32f}}),
                 rock.Shade(1.05f));  // lips
    head += Hull(Both({{0.14f, 0.19f, 0.2f}, {0.13f, 0.235f, 0.22f}, {0.10f, 0.20f, 0.31f}}), rock.Shade(0.96f));
    // Each ear is a separate hull, since one hull over both would reach right through the head.
    for (const float side : {-1.f, 1.f})
        head += Hull({{side * 0.24f, 0.36f, 0.06f},
                      {side * 0.31f, 0.40f, 0.02f},
                      {side * 0.32f, 0.66f, 0},
                      {side * 0.24f, 0.70f, 0.06f},
                      {side * 0.25f, 0.40f, -0.08f},
                      {side * 0.25f, 0.68f, -0.1f}},
                     rock.Shade(0.94f));
    return head;
}

Solid Head(float height, int seed) {
    constexpr Ink dark(0x4A443B), moss(0x7DA04A);
    Solid head = Face(Ink(seed % 2 ? 0xB5A991 : 0xA89D88, Finish::Flood)).Scale(height);
    // The head is already scaled here, so the outlines are multiplied by height as well.
    for (const float side : {-1.f, 1.f})
        head.Decal(Side::Front,
                   {Vec2(side * 0.07f, 0.50f) * height, Vec2(side * 0.075f, 0.635f) * height,
                    Vec2(side * 0.22f, 0.635f) * height, Vec2(side * 0.20f, 0.52f) * height},
                   dark, 0.05f);
    if (Detail() == DetailLevel::Near)
        for (int i = 0; i < 5; ++i) {  // five signs down the back
            const float y = height * (0.16f + 0.12f * i), half = height * (0.055f + 0.012f * (i % 2));
            head.Decal(Side::Back, {{-half, y}, {0, y + half}, {half, y}, {0, y - half}}, dark, 0.05f);
        }
    // Moss grows only on nearly level faces in the top fifth.
    return head.Dye(moss, [&](Vec3 normal, Vec3 middle) { return normal.y > 0.78f && middle.y > height * 0.8f; });
}

Solid Hill(int sides) {
    std::vector<Layer> layers;
    for (const Vec2& at : Slope) {
        Layer& layer = layers.emplace_back(Layer{at.y, {}});
        // The foot stays a true circle and the plateau's rim nearly so; the rings between are
        // rougher. HillHeight knows nothing of this and gives the smooth slope.
        const float uneven = at.x == Slope[0].x ? 0 : at.y == Plateau ? 0.02f : 0.055f;
        for (int i = 0; i < sides; ++i) {
            const Vec3 p =
                Polar(at.x * (1 + uneven * (Chance(i, int(at.x)) - 0.5f)), float(i) * FullTurn / float(sides));
            layer.Outline.push_back({p.x, p.z});
        }
    }
    return Stack(layers, Turf);
}

Solid Stairs(int steps) {
    Solid stairs;
    for (int i = 0; i < steps; ++i) {
        // Takes the height two metres further in, where the hill is higher, and adds 0.7 so that
        // the tread stays above the turf. Steps are 76 / steps deep but only 74 / steps apart, so
        // they overlap slightly.
        const float radius = 137 - 74 * (float(i) + 0.5f) / float(steps), height = HillHeight(radius - 2) + 0.7f;
        stairs += Box({-5, std::max(-0.1f, height - 5), -38.f / steps}, {5, height, 38.f / steps}, Bare.Shade(1.15f))
                      .Turn(0, engine::Degrees(EmptySeat), 0)
                      .At(Polar(radius, EmptySeat));
    }
    return stairs;
}

}  // namespace

// Walks from the foot inwards to the first stretch that holds the radius, which needs the radii in
// Slope to fall strictly. Radius 80 lies between 86 and 75: the share is 5 / 11, so the height is
// 22.6 - 5.6 * 0.45, about 20. At 66 or less it is the plateau.
float HillHeight(float radius) {
    for (size_t i = 0; i + 1 < std::size(Slope); ++i)
        if (radius > Slope[i + 1].x)
            return engine::Lerp(Slope[i + 1].y, Slope[i].y, (radius - Slope[i + 1].x) / (Slope[i].x - Slope[i + 1].x));
    return Plateau;
}

/// Seven heads stare at whoever stands in their middle. The eighth seat is empty.
void StoneHeads(Model& t) {
    t += Rectangle({-138, -138}, {138, 138}, 0.05f, Turf);  // no street crosses the hill
    t += Hill(t.Count(40, 20));
    // Disc, band and paths lie a centimetre apart in height, because the paths overlap both others
    // and must show on top.
    t += Band({0, Plateau + 0.05f, 0}, 30, 33, t.Count(32, 16), Gravel) +
         Disc({0, Plateau + 0.04f, 0}, 15, t.Count(20, 10), Gravel);
    // Starts at 0, so a path leads to the empty seat too.
    for (int i = 0; i < Seats; ++i) {
        const float angle = EmptySeat + float(i) * FullTurn / Seats;
        const Vec3 from = Polar(15, angle), to = Polar(31, angle);
        t += Way({{from.x, from.z}, {to.x, to.z}}, 1.6f, Plateau + 0.06f, Gravel);
    }
    t += Stairs(t.Count(30, 8));
    const int rubble = t.Count(9, 3);
    for (int i = 0; i < rubble; ++i)
        t += Stone({3 + 2 * Chance(i, 1), 2.4f, 2.6f}, i, Ink(0x9B917F), 6)
                 .Turn(0, float(i) * 50, 8)
                 .At(Polar(50 + 5 * (Chance(i, 2) - 0.5f), EmptySeat + (i % 2 ? 0.17f : -0.17f) + 0.08f * Chance(i, 3),
                           Plateau + 0.6f));
    // Starts at 1 to leave seat 0 empty. Seat 4 is half a turn away from it and holds the tallest
    // head, 36 m.
    for (int i = 1; i < Seats; ++i) {
        const float angle = EmptySeat + float(i) * FullTurn / Seats, height = i == 4 ? 36 : 22 + 5 * Chance(i, 9);
        t.Begin("head " + std::to_string(i), Polar(52, angle, Plateau));
        // Heads look to +z, so half a turn is added to face the middle. Tall ones stand further
        // out, 53.6 m for the tallest, and all are sunk by 0.8 m. EighthHead repeats this placing,
        // so change both together.
        t += Head(height, i)
                 .Turn(4, engine::Degrees(angle) + 180, i % 3 * 2 - 2)
                 .At(Polar(50 + height * 0.1f, angle, Plateau - 0.8f));
    }
}

/// Whoever put it back has left the slings on: a belt over the brow, and four straps up to a ring.
void EighthHead(Model& t) {
    // Measured on a head one unit high; the slings are added before scaling, so head and belt grow
    // as one.
    constexpr float Height = 24, Belt = 0.80f, Wide = 0.268f, Back = -0.225f, Front = 0.205f, Knot = 1.13f;
    constexpr Ink Sling(0xF2B71F, Finish::Flood);
    constexpr Vec3 Corners[] = {{-Wide, Belt, Back}, {-Wide, Belt, Front}, {Wide, Belt, Front}, {Wide, Belt, Back}};
    const Vec3 knot{0, Knot, -0.03f};
    Solid head = Head(1, 0);
    for (size_t i = 0; i < std::size(Corners); ++i) {
        // The modulo closes the belt: the last corner joins the first.
        head += Bar(Corners[i], Corners[(i + 1) % std::size(Corners)], 0.014f, Sling, 4);
        head += Bar(Corners[i], knot, 0.009f, Sling, 4);
    }
    head += Hoop(knot + Vec3(0, 0.03f, 0), engine::Forward, 0.028f, 0.009f, 10, Iron);
    t += head.Scale(Height)
             .Turn(4, engine::Degrees(EmptySeat) + 180, -3)
             .At(Polar(50 + Height * 0.1f, EmptySeat, Plateau - 0.8f));
}

}  // namespace content::places
