#include "content/rooms/west/Rooms.h"

#include "content/rooms/Rooms.h"
#include "content/staging/Moves.h"
#include "content/story/chapter4/Drawing.h"

#include <cmath>

namespace content::laboratory::west {

using namespace modelling;
using namespace modelling::ink;
using staging::Chance;

namespace {

constexpr Ink Pale(0xD5DCDE), PaleFloor(0x7F8A94, Finish::Slabs), Blue(0x5C7390), BlueFloor(0x465468, Finish::Slabs),
    Night(0x3C4660), NightFloor(0x39435A, Finish::Slabs);
constexpr Ink Gem(0x7A3DE8, Finish::Coat), Violet(0x8F55FF, Finish::Glow);
constexpr Ink Porcelain(0xDCD9EA, Finish::Coat), Within(0x1B1E2A), Blackness(0x14171D);

/// Where it leads one: a child doesn't run straight.
float Strays(float z) { return 0.7f * std::sin(z * 0.23f) + 0.3f * std::sin(z * 0.71f); }

void AddRoom(Model& t, const Room& room, Ink wall, Ink stripe, Ink floor) {
    t += Rectangle({-room.HalfWidth - 2, room.From - 1}, {room.HalfWidth + 2, room.To + 1}, 0, floor);
    for (const float side : {-1.f, 1.f}) t += SideWall(room, side, Niches, wall, stripe);
}

}  // namespace

Solid Crystals(Vec3 at, float size, int seed, float broken) {
    Solid cluster;
    for (int i = 0; i < 9; ++i) {
        const float turn = FullTurn * Chance(i, seed), lean = 0.15f + 0.7f * Chance(i, seed + 1),
                    tall = broken * size * (0.4f + 0.6f * Chance(i, seed + 2));
        const Vec3 way = glm::normalize(Vec3(std::sin(turn) * lean, 1, std::cos(turn) * lean));
        const Vec3 foot = at + Vec3(std::sin(turn), 0, std::cos(turn)) * (size * 0.28f * lean);
        cluster += Tube({foot - way * 0.05f, foot + way * (tall * 0.72f), foot + way * tall},
                        {size * 0.13f, size * 0.10f, broken < 1 ? size * 0.05f : 0.002f}, 6, i % 3 ? Gem : Violet);
    }
    return cluster;
}

void Walls(Model& t) {
    AddRoom(t, Corridor, Pale, Teal, PaleFloor);
    t += Block({-Corridor.HalfWidth - WallThick, 0, Corridor.From - WallThick},
               {Corridor.HalfWidth + WallThick, Corridor.High, Corridor.From}, Pale);
    AddRoom(t, Reception, Pale, Teal, PaleFloor);
    t += DoorWall(Reception.HalfWidth, Corridor.To, Reception.From, Reception.High, Pale);
    t.Begin("door wall", Vec3(0)) +=
        DoorWall(Reception.HalfWidth, Reception.To, Reception.To + 0.5f, Reception.High, Pale).Drop(AwayFromRoom);
    t.Begin("nursery", Vec3(0));
    AddRoom(t, Nursery, Blue, Blue, BlueFloor);
    t.Begin("door wall", Vec3(0)) +=
        DoorWall(Nursery.HalfWidth, Nursery.From - 0.5f, Nursery.From, Nursery.High, Blue).Drop(BeforeRoom);
    t.Begin("door wall", Vec3(0)) += DoorWall(Nursery.HalfWidth, Nursery.To, Nursery.To + 1, Nursery.High, Blue);
    t.Begin("hall", Vec3(0));
    Dome(t, Hall, true, Ink(0x4C5468, Finish::Coat), Ink(0x4A4484, Finish::Coat), Violet);
    t += Disc(Vec3(0), Hall + 0.2f, 20, Ink(0x545C6C, Finish::Slabs));
    t.Begin("quiet", Vec3(0));
    AddRoom(t, Quiet, Night, Night.Shade(0.7f), NightFloor);
    t += DoorWall(Quiet.HalfWidth, Quiet.To, Quiet.To + 0.6f, Quiet.High, Night);
    t.Begin("door wall", Vec3(0)) += DoorWall(Quiet.HalfWidth, Quiet.From - 1, Quiet.From, Quiet.High, Night);

    t.Begin("paint", Vec3(0));
    for (const float radius : {12.f, 17.6f}) t += Band({0, 0.03f, 0}, radius, radius + 0.3f, 40, Frame);
    t += Hoop({0, 25.6f, 0}, Vec3(0, 1, 0), 13.8f, 0.4f, 24, Violet);
    for (int i = 0; i < 8; ++i)
        t += Crystals(Polar(13.4f, float(i) * FullTurn / 8 + 0.2f, 25), 3.4f, i).Scale({1, 1, 1});
    for (int i = 0; i < 7; ++i) {  // round the last door
        const float side = i % 2 ? 1.f : -1.f;
        t += Crystals({side * (2.9f + 0.5f * float(i / 2)), 0, Quiet.To - 0.3f - 0.3f * float(i / 3)},
                      1.5f - 0.3f * float(i / 2), 40 + i);
    }
}

void Chalk(Model& t) {
    constexpr float Low = 0.1f, Before = 0.07f;  // metres
    t.Begin("paint", Vec3(0));
    for (int i = 0; i < 5; ++i)
        for (const float side : {-1.f, 1.f}) {
            const float size = 2.6f + 1.4f * Chance(i, side > 0 ? 3 : 8),
                        z = Nursery.From + 3 + 4.1f * float(i) + Chance(i, 5);
            t += drawing::OnWall().Scale(size).Turn(0, -90 * side, 0).At(side * (Nursery.HalfWidth - Before), Low, z);
        }
}

/// Somebody has prepared for a child, from a catalogue.
static Solid Cot(Ink blanket) {
    constexpr Ink Rail(0xE6E2D8, Finish::Coat);
    constexpr float Wide = 0.6f, Long = 1.05f, High = 1.05f, Bed = 0.5f;  // metres; the first two are halves
    Solid cot = Box({-Wide, Bed - 0.16f, -Long}, {Wide, Bed, Long}, Cream) +
                Box({-Wide + 0.03f, Bed, -Long + 0.7f}, {Wide - 0.03f, Bed + 0.07f, Long - 0.02f}, blanket);
    cot += Box({-0.35f, Bed, -Long + 0.1f}, {0.35f, Bed + 0.13f, -Long + 0.55f}, Rail).Bevel(0.05f);
    for (const float end : {-Long, Long})
        cot += Box({-Wide, 0, end - 0.04f}, {Wide, High, end + 0.04f}, Rail).Bevel(0.03f);
    for (const float side : {-Wide, Wide}) {
        cot += Box({side - 0.03f, High - 0.12f, -Long}, {side + 0.03f, High - 0.05f, Long}, Rail);
        for (int i = 1; i < 8; ++i) {
            const float z = -Long + 2 * Long * float(i) / 8;
            cot += Bar({side, Bed - 0.1f, z}, {side, High - 0.1f, z}, 0.018f, Rail, 4);
        }
    }
    return cot;
}

void Cots(Model& t) {
    constexpr Ink Blankets[] = {Teal, Gold, Coral};
    for (size_t i = 0; i < CotPlaces.size(); ++i)
        t +=
            Cot(Blankets[i % 3]).Turn(0, 90 + 14 * (Chance(int(i), 2) - 0.5f), 0).At(CotPlaces[i].x, 0, CotPlaces[i].y);

    constexpr float Swung = 27, Thread = 1.7f, Ring = 1.5f;  // degrees, metres
    const Vec3 hangs(0, Nursery.High, -32);
    t.Begin("paint", Vec3(0));
    Solid mobile = Hoop({0, -1, 0}, Vec3(0, 1, 0), Ring, 0.05f, 20, Cream) + Bar(Vec3(0), {0, -1, 0}, 0.02f, Dark, 4);
    for (int i = 0; i < 6; ++i) {
        const Vec3 knot = Polar(Ring, float(i) * FullTurn / 6, -1), end = knot - Vec3(0, Thread, 0);
        mobile += Bar(knot, end, 0.012f, Dark, 3);
        mobile += i % 2 ? Blob(Vec3(0.5f), 10, i == 3 ? Teal : Coral).At(end)
                        : Hull({end + Vec3(0, 0.42f, 0), end - Vec3(0, 0.42f, 0), end + Vec3(0.36f, 0, 0),
                                end - Vec3(0.36f, 0, 0), end + Vec3(0, 0, 0.12f), end - Vec3(0, 0, 0.12f)},
                               GoldLight);
    }
    t += mobile.Turn(Swung * 0.4f, 20, Swung).At(hangs);
}

void Ceilings(Model& t) {
    constexpr float Wide = Quiet.HalfWidth + WallThick;
    t += Ceiling(Corridor, Pale.Shade(0.7f), Alarm) + Ceiling(Reception, Pale.Shade(0.7f), Alarm);
    t.Begin("over nursery", Vec3(0)) += Ceiling(Nursery, Blue.Shade(0.5f), Violet);
    t.Begin("over quiet", Vec3(0));
    t += Block({-Wide, Quiet.High, Quiet.From - 1}, {Wide, Quiet.High + 0.4f, Quiet.To + 1}, Night.Shade(0.5f));
}

Solid Print(Vec3 at, float turn) {
    constexpr float Long = 0.15f, Wide = 0.085f;  // metres
    constexpr Ink Light(0xB08CFF, Finish::Glow);
    std::vector<Vec3> sole;
    for (int i = 0; i < 8; ++i) {
        const float angle = float(i) * FullTurn / 8, toe = std::cos(angle) > 0.3f ? 1.25f : 1;
        sole.push_back({Wide * toe * std::sin(angle), 0, Long * std::cos(angle)});
    }
    return Flat(sole, Light).Turn(0, turn, 0).At(at);
}

void Footprints(Model& t) {
    constexpr float Step = 0.55f, Apart = 0.13f, High = 0.025f;  // metres
    t.Begin("paint", Vec3(0));
    int count = 0;
    for (float z = Corridor.From + 2.5f; z < Quiet.To + 0.4f; z += Step, ++count)
        t += Print({Strays(z) + (count % 2 ? Apart : -Apart), High, z}, 0);
}

void Surroundings(Model& t) {
    t += Disc({0, 26.2f, 0}, 15, 16, Blackness).Flip();  // the pupil is shut
    t.Begin("paint", Vec3(0));
    t += Behind(Corridor, Pale, PaleFloor, true) + Behind(Reception, Pale, PaleFloor) +
         Behind(Nursery, Blue, BlueFloor) + Behind(Quiet, Night, NightFloor);
    BehindDome(t, true, Ink(0x4C5468, Finish::Coat), Ink(0x545C6C, Finish::Slabs));
}

/// One sees it from the hall: the door at the end is open.
void LastLight(Model& t) {
    constexpr float Half = DoorWide / 2, Deep = 4;
    constexpr Ink Cold(0xCFC4FF, Finish::Glow);
    t += Rectangle({-Half, Quiet.To}, {Half, Quiet.To + Deep}, 0, NightFloor);
    for (const float side : {-1.f, 1.f})
        t += Block({side * Half, 0, Quiet.To}, {side * (Half + 0.4f), DoorHigh, Quiet.To + Deep}, Night);
    t.Begin("paint", Vec3(0));
    t += Block({-Half, 0, Quiet.To + Deep}, {Half, DoorHigh, Quiet.To + Deep + 0.1f}, Cold);
}

// ---- what breaks ----

void Frost(Model& t) {
    t += Crystals(Vec3(0), 2.3f, 5) + Crystals({0.5f, 0, -0.35f}, 1.3f, 17) + Crystals({-0.55f, 0, 0.3f}, 1.1f, 29);
}
void BrokenFrost(Model& t) { t += Crystals(Vec3(0), 2.3f, 5, 0.16f) + Crystals({0.5f, 0, -0.35f}, 1.3f, 17, 0.2f); }

void TwoHearts(Model& t) {
    constexpr Ink Film(0xA8DCFF, Finish::Glow), Bone(0xF4FBFF, Finish::Glow), Heart(0x1F6FA8);
    for (const float side : {-1.f, 1.f}) t += Block({side * 1.85f, 0, -0.16f}, {side * 2, 3, 0.16f}, Frame);
    t += Block({-2, 0, -0.2f}, {2, 0.4f, 0.2f}, Frame) + Block({-2, 2.85f, -0.16f}, {2, 3, 0.16f}, Frame);
    t.Begin("glass", {0, 0.4f, 0});
    Solid film = Block({-1.85f, 0.4f, -0.05f}, {1.85f, 2.85f, 0.05f}, Film.Shade(0.55f));
    const auto somebody = [&](Side face, Vec2 foot, float size) {
        const auto at = [&](float x, float y) { return foot + Vec2(x, y) * size; };
        film.Decal(face, at(-0.07f, 0), at(0.07f, 1.65f), Bone, 0.02f);
        for (int i = 0; i < 4; ++i)
            for (const float side : {-1.f, 1.f}) {
                const float y = 1.35f - 0.2f * float(i), w = 0.56f - 0.04f * float(i);
                film.Decal(face,
                           {at(side * 0.07f, y), at(side * w, y - 0.14f), at(side * w, y - 0.21f),
                            at(side * 0.07f, y - 0.08f)},
                           Bone, 0.02f);
            }
        std::vector<Vec2> skull;
        for (int i = 0; i < 10; ++i)
            skull.push_back(at(0.21f * std::sin(float(i) * 0.628f), 1.9f + 0.24f * std::cos(float(i) * 0.628f)));
        film.Decal(face, skull, Bone, 0.02f);
        const Vec2 heart = at(-0.2f, 0.78f);
        const auto near = [&](float x, float y) { return heart + Vec2(x, y) * size; };
        film.Decal(face,
                   {near(0, 0), near(-0.17f, 0.22f), near(-0.09f, 0.32f), near(0, 0.26f), near(0.09f, 0.32f),
                    near(0.17f, 0.22f)},
                   Heart, 0.035f);
    };
    for (const Side face : {Side::Front, Side::Back}) {
        somebody(face, {-0.25f, 0.55f}, 1);
        somebody(face, {0.55f, 1.05f}, 0.42f);  // in the crook of an arm
        film.Decal(face, {{0.1f, 1.78f}, {0.95f, 1.12f}, {0.9f, 1.02f}, {0.05f, 1.66f}}, Bone, 0.02f);
        film.Decal(face, {{0.9f, 1.02f}, {0.95f, 1.12f}, {0.35f, 1.0f}, {0.36f, 0.9f}}, Bone, 0.02f);
    }
    t += film;
}

/// It came down with the star. Somebody made himself that big, and left.
void Shell(Model& t) {
    t += Lathe({{0.10f, 0}, {0.17f, 0.4f}, {0.24f, 1.0f}, {0.46f, 1.75f}, {0.34f, 1.98f}, {0.1f, 2.06f}}, 9, Porcelain)
             .Scale({1, 1, 0.55f});
    t += Lathe({{0, 2.02f}, {0.17f, 2.15f}, {0.2f, 2.4f}, {0.12f, 2.62f}, {0, 2.66f}}, 9, Porcelain);
    t += Hull({{-0.13f, 1.30f, 0.20f},
               {0.10f, 1.24f, 0.19f},
               {0.19f, 1.52f, 0.215f},
               {0.02f, 1.70f, 0.22f},
               {-0.17f, 1.56f, 0.215f},
               {0, 1.45f, 0.05f}},
              Within);  // one looks into it, and nobody is there
    for (const float side : {-1.f, 1.f}) {
        const Vec3 shoulder(side * 0.44f, 1.78f, 0);
        t.Begin(side < 0 ? "arm left" : "arm right", shoulder);
        t += Tube({shoulder, shoulder + Vec3(side * 0.07f, -0.5f, 0.02f), shoulder + Vec3(side * 0.05f, -1.0f, 0.08f)},
                  {0.09f, 0.07f, 0.05f}, 7, Porcelain);
    }
}

void BrokenShell(Model& t) {
    for (int i = 0; i < 7; ++i)
        t += Spike(Polar(0.1f, float(i) * 0.9f, 0), Polar(0.14f, float(i) * 0.9f, 0.18f + 0.24f * Chance(i, 4)), 0.09f,
                   Porcelain);
    for (int i = 0; i < 11; ++i)
        t += Rock(Vec3(0.22f, 0.05f, 0.17f) * (0.5f + Chance(i, 1)), i, Porcelain)
                 .At(Polar(0.3f + 0.9f * Chance(i, 2), FullTurn * Chance(i, 3), 0.02f));
}

void Hook(Model& t) {
    constexpr Ink Yellow(0xF4B81E, Finish::Coat), Stripe(0x2A2D34);
    constexpr float Low = -22.6f;  // metres: as long as the cable is
    for (const float side : {-0.3f, 0.3f}) t += Bar({side, 0, 0}, {side, Low + 1.6f, 0}, 0.06f, Iron, 5);
    Solid block = Box({-0.8f, Low + 0.5f, -0.45f}, {0.8f, Low + 1.8f, 0.45f}, Yellow).Bevel(0.1f);
    for (const Side face : {Side::Front, Side::Back})
        for (int i = 0; i < 3; ++i) {
            const float x = -0.7f + 0.5f * float(i);
            block.Decal(face,
                        {{x, Low + 0.6f}, {x + 0.22f, Low + 0.6f}, {x + 0.5f, Low + 1.2f}, {x + 0.28f, Low + 1.2f}},
                        Stripe, 0.01f);
        }
    t += block;
    std::vector<Vec3> bow;
    for (int i = 0; i <= 9; ++i) {
        const float angle = 1.55f + float(i) * 0.47f;
        bow.push_back({0.5f * std::cos(angle), Low + 0.05f - 0.45f + 0.5f * std::sin(angle), 0});
    }
    t += Bar({0, Low + 0.6f, 0}, {0, Low + 0.05f, 0}, 0.16f, Steel, 8) +
         Tube(bow, {0.16f, 0.17f, 0.18f, 0.18f, 0.18f, 0.17f, 0.15f, 0.12f, 0.08f, 0.03f}, 8, Steel);
}

}  // namespace content::laboratory::west
