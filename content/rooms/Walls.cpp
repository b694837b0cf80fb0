/*
 * Builds what the halls have in common: side walls with niches, walls with a doorway, ceilings,
 * the dome, and the plain shells seen beyond them. Most functions return a solid for the caller to
 * put into a part; those that take a model add to the part begun last, and only Beyond begins its
 * own. Left and right come from one formula with side as -1 or 1, which works because Block sorts
 * its corners. Faces that nobody can see are dropped by their normal, so a change of place or
 * thickness may also need a change of those tests.
 */
#include "content/rooms/Walls.h"

namespace content::laboratory {

using namespace modelling;

// Corners may come in any order: mirrored by side = -1, the larger x comes first, and Box is still
// given the smallest and the largest.
Solid Block(Vec3 a, Vec3 b, Ink ink) { return Box(glm::min(a, b), glm::max(a, b), ink); }

// Goes along z with from as the end of what is built, and closes the wall up to each niche. Niches
// of one side must therefore be listed by rising z; otherwise pieces would overlap or be missing.
Solid SideWall(const Room& room, float side, std::span<const Niche> niches, Ink ink, Ink stripe) {
    constexpr float Low = 1.1f, High = 1.42f, Proud = 0.04f;
    const float x = side * room.HalfWidth;
    Solid wall;
    const auto isEnd = [](Vec3 normal, Vec3) { return std::abs(normal.z) > 0.5f; };
    const auto isEdge = [](Vec3 normal, Vec3) { return std::abs(normal.x) < 0.5f; };
    const auto piece = [&](float from, float to) {
        // Skips slivers, and also the empty piece where a niche touches the end of the room.
        if (to - from < 0.05f) return;
        wall += Block({x, 0, from}, {x + side * WallThick, room.High, to}, ink).Drop(isEnd);
        wall += Block({x - side * Proud, Low, from}, {x, High, to}, stripe).Drop(isEdge);
    };
    float from = room.From;
    for (const Niche& niche : niches) {
        // Compares addresses: the room must be the very object the niche points to, as a copy
        // would get no niches.
        if (niche.In != &room || niche.Side != side) continue;
        const float a = niche.At - NicheWide / 2, b = niche.At + NicheWide / 2, deep = side * NicheDeep;
        // On the left of Arrival: a piece from -74 to the niche at -63, one on to the niche at
        // -55, and after the loop the rest up to -50.
        piece(from, a);
        from = b;
        wall += Block({x, NicheHigh, a}, {x + side * WallThick, room.High, b}, ink).Drop(isEnd);
        Solid within = Block({x + deep, 0, a - 0.3f}, {x + deep + side * 0.3f, NicheHigh + 0.2f, b + 0.3f}, Frame);
        for (const float end : {a - 0.3f, b})
            within += Block({x + side * 0.01f, 0, end}, {x + deep, NicheHigh + 0.2f, end + 0.3f}, Frame);
        within += Block({x + side * WallThick, NicheHigh, a}, {x + deep, NicheHigh + 0.2f, b}, Frame);
        // Drops the outer faces of the niche's sides: there the normal points away from its
        // middle, so the product is positive. Inner faces give a negative one and stay.
        wall += within.Drop([&](Vec3 normal, Vec3 middle) { return normal.z * (middle.z - niche.At) > 0.5f; });
        for (const float edge : {a - 0.14f, b})
            wall += Block({x - side * 0.1f, 0, edge}, {x, NicheHigh, edge + 0.14f}, Frame);
        wall += Block({x - side * 0.1f, NicheHigh, a - 0.14f}, {x, NicheHigh + 0.16f, b + 0.14f}, Frame);
    }
    piece(from, room.To);
    return wall.Drop([side](Vec3 normal, Vec3) { return normal.x * side > 0.5f; });
}

Solid DoorWall(float halfWidth, float from, float to, float high, Ink ink) {
    // The wall begins 0.05 behind the inner edge of the frame, so that their faces never share a
    // plane.
    constexpr float Half = DoorWide / 2, Post = 0.35f, Hole = Half + 0.05f;  // behind the frame
    Solid wall;
    for (const float side : {-1.f, 1.f}) {
        wall += Block({side * Hole, 0, from}, {side * (halfWidth + WallThick), high, to}, ink);
        wall += Block({side * Half, 0, from - 0.15f}, {side * (Half + Post), DoorHigh + Post, to + 0.15f}, Frame);
    }
    if (high > DoorHigh) wall += Block({-Hole, DoorHigh + 0.05f, from}, {Hole, high, to}, ink);
    return wall + Block({-Half - Post, DoorHigh, from - 0.15f}, {Half + Post, DoorHigh + Post, to + 0.15f}, Frame);
}

Solid Ceiling(const Room& room, Ink ink, Ink lamps) {
    const float w = room.HalfWidth + WallThick, h = room.High;
    Solid ceiling = Block({-w, h, room.From - 1}, {w, h + 0.4f, room.To + 1}, ink);
    // In Arrival five beams, from z = -71 to -51.8. They hang 0.45 down, deeper than the lamps,
    // which vanish into them where they cross.
    for (float z = room.From + 3; z < room.To; z += 4.8f) ceiling += Block({-w, h - 0.45f, z}, {w, h, z + 0.5f}, Frame);
    ceiling += Block({-0.3f, h - 0.12f, room.From + 1}, {0.3f, h, room.To}, Daylight);  // it leads on
    for (const float side : {-1.f, 1.f})
        ceiling += Block({side * (room.HalfWidth - 0.5f), h - 0.16f, room.From + 1},
                         {side * (room.HalfWidth - 0.25f), h, room.To - 1}, lamps);
    return ceiling;
}

void Dome(Model& t, float radius, bool goesOn, Ink low, Ink high, Ink ribs) {
    constexpr int Sides = 20;
    const auto face = [&](float a, float b, Vec2 from, Vec2 to, Ink ink) {
        Solid wall =
            Flat({Polar(from.x, a, from.y), Polar(to.x, a, to.y), Polar(to.x, b, to.y), Polar(from.x, b, from.y)}, ink);
        // The dome is seen from within. A normal that points away from the axis, height left
        // aside, means the face was wound the wrong way.
        if (glm::dot(wall.Faces[0].Normal(), wall.Faces[0].Middle() * Vec3(1, 0, 1)) > 0) wall.Flip();
        t += wall;
    };
    for (int i = 0; i < Sides; ++i) {
        const float a = (float(i) - 0.5f) * FullTurn / Sides, b = a + FullTurn / Sides;
        // Segments are centred on their angle, so number 10 of 20 is the doorway and number 0,
        // straight across, the second one.
        const bool isDoor = i == Sides / 2 || (goesOn && i == 0);
        face(a, b, {radius, isDoor ? DoorHigh + 0.3f : 0}, {radius, 8}, i % 5 ? low : low.Shade(1.25f));
        face(a, b, {radius, 8}, {27, 20.3f}, high.Shade(i % 2 ? 1 : 0.9f));
        face(a, b, {27, 20.3f}, {14, 25.8f}, high.Shade(i % 2 ? 0.86f : 0.78f));
        t += Tube({Polar(radius, a, 8), Polar(26.8f, a, 20), Polar(14, a, 25.6f)}, {0.3f}, 3, i % 4 ? Frame : ribs);
    }
}

// Each shell is 4.5 wider than its room on both sides and stays 0.03 under its floor, so that it
// never shows through.
Solid Behind(const Room& room, Ink wall, Ink floor, bool isFirst) {
    constexpr float Wider = 4.5f, AtDome = 21, High = 7.2f, Below = 0.03f, Thin = 0.1f;  // metres
    const float half = room.HalfWidth + Wider, from = room.From - (isFirst ? 4 : 0), to = room.To + 1;
    Solid behind = Rectangle({-half, from}, {half, to}, -Below, floor) +
                   Block({-half, High, from}, {half, High + Thin, to}, wall.Shade(0.7f));
    const auto across = [&](float side, float inner, float outer, float z) {
        behind += Block({side * inner, 0, z}, {side * outer, High, z + Thin}, wall);
    };
    for (const float side : {-1.f, 1.f}) {
        behind += Block({side * half, 0, from}, {side * (half + Thin), High, to}, wall);
        across(side, room.HalfWidth + WallThick, AtDome, room.To);
        if (isFirst)
            across(side, 0, half, from);
        else
            across(side, room.HalfWidth + WallThick, AtDome, from - Thin);
    }
    const float middle = (from + to) / 2;
    // For Arrival the middle is at -63.5: the face at z = -78 looks away and gives 14.5, so it
    // goes; the one at -77.9 gives -14.4 and stays.
    return behind.Drop([=](Vec3 normal, Vec3 at) { return normal.z * (at.z - middle) > 0.5f; });  // no backs, either
}

void BehindDome(Model& t, bool goesOn, Ink wall, Ink floor) {
    t += Lathe({{29, -0.1f}, {33, 8}, {28, 20.7f}, {14.6f, 26.3f}}, 20, wall).Flip().Drop([=](Vec3, Vec3 middle) {
        // Folds the far half onto the near one, so that one test opens both ends.
        const float z = goesOn ? -std::abs(middle.z) : middle.z;
        return (z < -22 && std::abs(middle.x) < 18) || middle.y > 25;  // the rooms come in there; the pupil
    });
    // Lower than the 0.03 of Behind, as the two floors overlap.
    t += Disc({0, -0.06f, 0}, 29, 20, floor);
}

void Beyond(Model& t) {
    t.Begin("paint", Vec3(0));
    // Turned inside out, to be seen from within; its bottom lies below all other floors.
    t += Block({-40, -0.1f, -114}, {40, 40, 92}, Ink(0x14171D)).Flip();
}

}  // namespace content::laboratory
