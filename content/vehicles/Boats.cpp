/*
 * Builds the shapes of the boats, in metres, with the bow towards positive z and heights measured
 * from about the level of the sea. ShipHull, Sail and DeckHouse make the larger solids; each
 * public function adds its hull and fittings as the shell, then opens named parts with `Begin`.
 * Some of these names, such as "boom", "jib" and "seat", are looked up when a boat is made ready
 * for traffic, so they have to stay the same there and here.
 */
#include "content/modelling/Inks.h"
#include "content/vehicles/Coachwork.h"
#include "content/vehicles/Vehicles.h"

#include <cmath>

namespace content::vehicles {

using namespace ink;

namespace {

/// A cut through a hull: heights of keel and deck, half widths at the water line and at the deck.
struct Frame {
    // Mind the order in the tables, which run from stern to bow: {-2, -0.55f, 1.45f, 1.65f, 0.90f}
    // is a cut 2 m behind the middle, with its keel 0.55 below zero, 1.45 to each side at the
    // water, 1.65 at the deck, and the deck 0.90 high.
    float Z, Keel, Water, Beam, Deck;
};

// Each frame gives three points from the keel up; the lowest lies at 30% of the width at the
// water, which leaves a flat bottom. Colours go by face: with the water line at 0.14 the strip
// below it has its middle under 0.126 and gets `below`, the strip above keeps `side`. Faces within
// about 41 degrees of level, looking up, are deck. The water line has to be above 0 for the factor
// 0.9 to lower the limit.
Solid ShipHull(const std::vector<Frame>& frames, Ink side, Ink below, Ink deck, float waterLine) {
    std::vector<Station> stations;
    for (const Frame& f : frames)
        stations.push_back({f.Z, {{f.Water * 0.30f, f.Keel}, {f.Water, waterLine}, {f.Beam, f.Deck}}});
    return Skin(stations, side)
        .Dye(below, [=](Vec3, Vec3 middle) { return middle.y < waterLine * 0.9f; })
        .Dye(deck, [](Vec3 normal, Vec3) { return normal.y > 0.75f; });
}

/// Filled by the wind.
Solid Sail(Vec3 tack, Vec3 head, Vec3 clew, float belly, int rows) {
    // `back` runs from the front edge (0) to the rear edge (1), `up` from the foot (0) to the head
    // (1). At the head all values of `back` give the same point.
    const auto at = [&](float back, float up) {
        Vec3 p = engine::Lerp(engine::Lerp(tack, head, up), engine::Lerp(clew, head, up), back);
        // The first term is zero at both edges and at the head and greatest halfway back, about
        // two fifths up. The second lets the lower rear corner drift sideways: with a belly of
        // 0.75 by 0.19 m.
        p.x += belly * std::sin(back * engine::Pi) * std::sin((0.15f + 0.85f * up) * engine::Pi) +
               0.25f * belly * back * (1 - up);
        return p;
    };
    Solid sail;
    for (int row = 0; row < rows; ++row)
        for (int k = 0; k < 3; ++k) {
            const float low = float(row) / float(rows), high = float(row + 1) / float(rows), from = float(k) / 3,
                        to = float(k + 1) / 3;
            std::vector<Vec3> cloth{at(from, low), at(from, high), at(to, high), at(to, low)};
            // In the top row both upper corners are the head. Without dropping one the sheet would
            // have an edge of no length; so it is a triangle.
            if (row == rows - 1) cloth.erase(cloth.begin() + 2);  // all meet at the head
            sail += Sheet(cloth, row == 1 ? Trim : White);
        }
    return sail.Smooth(70);
}

/// A storey of a ship with windows all along.
Solid DeckHouse(float half, Vec2 heights, Vec2 ends, int windows, float rake) {
    // `heights` holds floor and roof, `ends` the back and the front. The lower ring reaches
    // further forward by `rake`, so the front wall leans back.
    const auto ring = [&](float width, float y, float front) {
        return Ring{{-width, y, ends.x}, {width, y, ends.x}, {width, y, front}, {-width, y, front}};
    };
    Solid house = Loft({ring(half, heights.x, ends.y + rake), ring(half * 0.97f, heights.y, ends.y)}, White);
    const float low = engine::Lerp(heights.x, heights.y, 0.38f), high = engine::Lerp(heights.x, heights.y, 0.76f);
    // One metre of the length is kept free for the ends. From -17 to 14 with 12 windows the step
    // is 2.5 m: each is 1.85 m long, the first starts at -16.3 and the last ends at 13.05. With a
    // single window one pane of 22.2 m takes the place of the row.
    const float width = (ends.y - ends.x - 1) / float(windows);
    for (int i = 0; i < windows; ++i) {
        const float z = ends.x + 0.7f + width * float(i);
        house.Decal(Side::Sides, {z, low}, {z + width * 0.74f, high}, Cabin, 0.02f);
    }
    return house.Decal(Side::Front, {-half * 0.86f, low}, {half * 0.86f, high}, Pane, 0.02f);
}

}  // namespace

void SailingBoat(Model& t) {
    Solid hull = ShipHull({{-4.9f, -0.15f, 1.1f, 1.35f, 0.95f},
                           {-2, -0.55f, 1.45f, 1.65f, 0.90f},
                           {1.2f, -0.60f, 1.25f, 1.50f, 0.98f},
                           {3.8f, -0.40f, 0.50f, 0.75f, 1.15f},
                           {5.4f, 0.10f, 0.02f, 0.05f, 1.35f}},
                          White, Paint, Wood, 0.14f);
    // The stripe follows the sheer: it drops by 0.42 m from bow to stern and stays below the edge
    // of the deck.
    hull.Decal(Side::Sides, {{5.2f, 1.10f}, {5.2f, 1.22f}, {-4.8f, 0.80f}, {-4.8f, 0.68f}}, Paint, 0.012f);
    t += hull;
    t += Hull({{-0.85f, 0.9f, 1.7f},
               {0.85f, 0.9f, 1.7f},
               {-1, 0.9f, -1.6f},
               {1, 0.9f, -1.6f},
               {-0.55f, 1.42f, 0.7f},
               {0.55f, 1.42f, 0.7f},
               {-0.80f, 1.50f, -1.6f},
               {0.80f, 1.50f, -1.6f}},
              White)
             .Decal(Side::Sides, {1, 1.12f}, {-1.3f, 1.32f}, Pane);
    // The mast leans back by 0.15 m over its height. The front edge of the mainsail follows it a
    // little behind, so the cloth does not cut into it.
    t += Box({-1.05f, 0.93f, -4.3f}, {1.05f, 0.96f, -1.8f}, Wood.Shade(0.6f)) +
         Tube({{0, 0.9f, 0.9f}, {0, 13.2f, 0.75f}}, {0.09f, 0.05f}, 5, Steel);
    // Boom and mainsail are one part with the pivot at the mast, so the sail swings along with the
    // boom.
    t.Begin("boom", {0, 2.1f, 0.85f});
    t += Bar({0, 2.1f, 0.85f}, {0, 2.05f, -4.3f}, 0.06f, Steel) +
         Sail({0, 2.25f, 0.75f}, {0, 12.9f, 0.68f}, {0, 2.2f, -4.2f}, 0.75f, t.Count(5, 3));
    t.Begin("jib", {0, 1.5f, 5.1f});
    t += Sail({0, 1.5f, 5.1f}, {0, 11.2f, 0.95f}, {0.35f, 1.7f, 0.55f}, 0.65f, t.Count(4, 3));
    // Only a place, with no geometry of its own.
    t.Begin("helmsman", {0.55f, 0.98f, -3.4f});
    // The wake starts near the stern, -4.8 for a hull that ends at -4.9. Whoever lengthens the
    // hull has to move it too.
    AddWake(t, -4.8f, 0.9f, 5);
}

void Speedboat(Model& t) {
    Solid hull = ShipHull({{-3.4f, -0.30f, 0.95f, 1.12f, 0.72f},
                           {0, -0.35f, 1, 1.20f, 0.80f},
                           {2.2f, -0.20f, 0.60f, 0.90f, 0.95f},
                           {3.7f, 0.30f, 0.03f, 0.10f, 1.08f}},
                          Paint, White, White, 0.10f);
    hull.Decal(Side::Sides, {{3.4f, 0.74f}, {3.3f, 0.90f}, {-3.4f, 0.52f}, {-3.4f, 0.34f}}, Trim, 0.012f);
    t += hull + Flat({{-0.86f, 0.83f, 0.7f}, {0.86f, 0.83f, 0.7f}, {0.9f, 0.76f, -2.5f}, {-0.9f, 0.76f, -2.5f}},
                     Dark.Shade(1.4f));
    t += Hull({{-0.9f, 0.84f, 1.5f},
               {0.9f, 0.84f, 1.5f},
               {-0.95f, 0.80f, 0.55f},
               {0.95f, 0.80f, 0.55f},
               {-0.78f, 1.34f, 0.45f},
               {0.78f, 1.34f, 0.45f},
               {-0.70f, 1.30f, 0.65f},
               {0.70f, 1.30f, 0.65f}},
              Pane);
    // The left seat of this pair is the one that the part "seat" below refers to.
    for (const float x : {-0.45f, 0.45f})
        t += Box({0.5f, 0.24f, 0.5f}, Trim).At(x, 0.78f, -0.55f) +
             Box({0.5f, 0.5f, 0.12f}, Trim).Turn(-10, 0, 0).At(x, 0.98f, -0.84f);
    t += Box({1.6f, 0.30f, 0.5f}, Trim).At(0, 0.76f, -2.1f) +
         Box({0.42f, 0.75f, 0.5f}, Dark).Bevel(0.12f, engine::Up).At(0, 0.62f, -3.7f) +
         Box({0.16f, 0.9f, 0.24f}, Dark).At(0, -0.3f, -3.75f);
    if (t.IsNear())
        t += Tube({{0.95f, 0.8f, -1.5f}, {0.9f, 1.75f, -1.75f}, {-0.9f, 1.75f, -1.75f}, {-0.95f, 0.8f, -1.5f}}, {0.05f},
                  4, White);
    // The top of the left cushion: 0.78 + 0.24 = 1.02. The place for whoever sits there is derived
    // from it, so it has to follow the cushion.
    t.Begin("seat", {-0.45f, 1.02f, -0.55f});
    AddWake(t, -3.6f, 1.1f, 9);
}

void JetSki(Model& t) {
    t += ShipHull({{-1.5f, -0.12f, 0.42f, 0.50f, 0.34f},
                   {0, -0.15f, 0.46f, 0.56f, 0.36f},
                   {1, -0.05f, 0.28f, 0.42f, 0.44f},
                   {1.65f, 0.18f, 0.02f, 0.06f, 0.52f}},
                  Paint, White, Dark, 0.08f);
    // The corners come in pairs, left and right. Change both of a pair, or the shape becomes
    // lopsided.
    t += Hull({{-0.34f, 0.42f, 1.1f},
               {0.34f, 0.42f, 1.1f},
               {-0.05f, 0.52f, 1.55f},
               {0.05f, 0.52f, 1.55f},
               {-0.26f, 0.86f, 0.45f},
               {0.26f, 0.86f, 0.45f},
               {-0.30f, 0.40f, 0.1f},
               {0.30f, 0.40f, 0.1f},
               {-0.16f, 0.95f, 0.28f},
               {0.16f, 0.95f, 0.28f}},
              Paint)
             .Decal(Side::Top, {-0.07f, 1.5f}, {0.07f, 0.4f}, Trim, 0.01f);
    t += Hull({{-0.20f, 0.36f, 0.2f},
               {0.20f, 0.36f, 0.2f},
               {-0.24f, 0.34f, -1.2f},
               {0.24f, 0.34f, -1.2f},
               {-0.13f, 0.72f, 0.1f},
               {0.13f, 0.72f, 0.1f},
               {-0.15f, 0.66f, -1.05f},
               {0.15f, 0.66f, -1.05f}},
              Dark);
    t.Begin("handlebar", {0, 0.92f, 0.32f});
    t +=
        Tube({{0.34f, 1, 0.18f}, {0.08f, 0.96f, 0.32f}, {-0.08f, 0.96f, 0.32f}, {-0.34f, 1, 0.18f}}, {0.026f}, 4, Dark);
    t.Begin("rider", {0, 0.72f, -0.35f});
    // The second point is where the hands go, 2 cm inside the end of the handlebar at 0.34. If the
    // bar moves, this has to move as well.
    t += Rider({0, 0.82f, -0.35f}, {0.32f, 1.01f, 0.19f}, {0.34f, 0.44f, -0.12f}, 0.30f, Trim, Dark, Paint);
    AddWake(t, -1.5f, 0.5f, 5);
}

void Ferry(Model& t) {
    constexpr Ink green(0x1F6F78, Finish::Coat), planks(0xD8D5CC, Finish::Coat), orange(0xE8743B, Finish::Coat);
    Solid hull = ShipHull({{-23, -1.2f, 5.6f, 6.4f, 3.2f},
                           {-16, -2, 6.3f, 7, 3},
                           {12, -2, 6.2f, 7, 3.1f},
                           {19, -1.4f, 3.6f, 5.2f, 3.9f},
                           {24, 0, 0.3f, 1.2f, 5}},
                          White, Ink(0xC9472E, Finish::Coat), Steel.Shade(0.85f), 0.5f);
    // The band begins at the water line, 0.5, where the colour of the bottom ends.
    hull.Decal(Side::Sides, {{23.5f, 0.5f}, {23, 1.7f}, {-23, 1.7f}, {-23, 0.5f}}, green, 0.02f);
    t += hull + DeckHouse(6.2f, {3.1f, 6}, {-17, 14}, t.Count(12, 1), 0.8f);
    t += DeckHouse(5.2f, {6.2f, 8.7f}, {-12, 10.5f}, t.Count(9, 1), 1) +
         DeckHouse(4.6f, {8.9f, 11.2f}, {4, 9.2f}, t.Count(2, 1), 0.7f);
    // Each slab lies on the roof of one storey, and the next storey starts 2 cm below the slab's
    // top (6.2 against 6.22, 8.9 against 8.92), so no gap shows between them.
    t += Box({-6.7f, 6, -18.5f}, {6.7f, 6.22f, 15}, planks) + Box({-5.8f, 8.7f, -13.5f}, {5.8f, 8.92f, 11.5f}, planks) +
         Box({-6.2f, 11.2f, 3.4f}, {6.2f, 11.4f, 9.6f}, green);
    // The foot is sunk into the slab, and the top lies further back. The white band is given
    // longer than the funnel, from -2.5 to -9, so that it reaches both its ends.
    t += Hull({{-1.7f, 8.8f, -3.2f},
               {1.7f, 8.8f, -3.2f},
               {-1.7f, 8.8f, -8},
               {1.7f, 8.8f, -8},
               {-1.3f, 13.6f, -4.8f},
               {1.3f, 13.6f, -4.8f},
               {-1.3f, 13.6f, -8.4f},
               {1.3f, 13.6f, -8.4f}},
              orange)
             .Decal(Side::Sides, {-2.5f, 11.9f}, {-9, 13}, White, 0.03f);  // funnel
    t += Bar({0, 11.3f, 6}, {0, 16, 5.4f}, 0.16f, White) + Box({3.2f, 0.25f, 0.4f}, White).At(0, 14.6f, 5.6f) +
         Box({0.5f, 0.4f, 0.5f}, Beacon).At(0, 16, 5.4f);
    // At z = -8.5, -2.5 and 3.5. Each is 3.8 m long, which leaves 2.2 m between them; mirroring
    // makes six. They hang clear of the second storey and reach past the edge of the deck.
    for (int i = 0; i < 3; ++i)  // lifeboats
        t += Spindle({{1.9f, 0.2f, 0.25f}, {1.1f, 0.75f, 0.7f}, {-1.1f, 0.75f, 0.7f}, {-1.9f, 0.3f, 0.3f}}, 6, orange)
                 .At(6.5f, 7.2f, -8.5f + 6 * i)
                 .Mirror();
    AddWake(t, -23, 5, 30);
}

}  // namespace content::vehicles
