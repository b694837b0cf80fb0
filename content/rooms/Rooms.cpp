/*
 * Builds the shapes of the wing: its three halls, the shell round them, doors, signs, and the
 * things that break. Each function adds solids to the model it is given and keeps nothing. What is
 * added before the first Begin stays in the unnamed part; what follows goes to the part begun
 * last, so the order of statements decides what is solid, since Build makes everything solid but
 * "paint". Halls stand at their place in the wing, while doors, signs and breakable things are
 * made round their own origin. Whole and broken forms repeat the same frame, so that one can take
 * the place of the other.
 */
#include "content/rooms/Rooms.h"

#include "content/Scatter.h"
#include "content/modelling/Inks.h"

#include <cmath>

namespace content::laboratory {

using namespace modelling;
using namespace modelling::ink;

namespace {

constexpr Ink Wall(0xDDE3E2), DarkWall(0x8FA3B4), PaleFloor(0x7F9096, Finish::Slabs),
    DarkFloor(0x4D6072, Finish::Slabs);

/// On the floor, all the way to the pupil: arrows of light.
Solid Arrows(float from, float to) {
    Solid arrows;
    // A tip lies at z + 0.55 and its wings trail back to z - 0.24, so each arrow points along +z.
    // In the arrival hall z runs from -66 to below -51: seven arrows, the last at -51.6 with its
    // tip at -51.05.
    for (float z = from; z < to; z += 2.4f)
        for (const float side : {-1.f, 1.f})
            arrows += Flat({{0, 0.02f, z + 0.55f},
                            {side * 0.55f, 0.02f, z},
                            {side * 0.55f, 0.02f, z - 0.24f},
                            {0, 0.02f, z + 0.31f}},
                           Guide);
    return arrows;
}

/// Long, white, and of no use as a shield.
Solid Desk() {
    Solid desk = Hull({{-2.2f, 0, 0.32f},
                       {2.2f, 0, 0.32f},
                       {-2.2f, 0, -0.32f},
                       {2.2f, 0, -0.32f},
                       {-2.5f, 1.05f, 0.42f},
                       {2.5f, 1.05f, 0.42f},
                       {-2.5f, 1.05f, -0.42f},
                       {2.5f, 1.05f, -0.42f}},
                      Chalk);
    // Slats 0.17 wide, 0.2 apart; the last begins at x = 2. The limit is 2.1 and not 2.2, so that
    // rounding in the sum cannot add one more beyond the foot.
    for (float x = -2.2f; x < 2.1f; x += 0.2f)
        desk.Decal(Side::Front, {x + 0.015f, 0.1f}, {x + 0.185f, 0.94f}, Ink(0x4A6A74), 0.012f);
    return desk;
}

// On the wall behind the desk, along z: everybody whom they know, in boxes, above a row of cupboards.
constexpr float ShelfFrom = -70.3f, ShelfWide = 1.02f, ShelfHigh = 0.46f, ShelfDeep = 0.26f, ShelfLow = 0.92f,
                ShelfBack = -Arrival.HalfWidth;
// Shelves and Binders both count by these; whatever moves the boards moves the files, too.
constexpr int ShelvesWide = 6, ShelvesHigh = 4;

Solid Shelves() {
    // With these numbers the case is 2.76 high and ends at z = -64.18.
    constexpr float High = ShelfLow + ShelvesHigh * ShelfHigh, To = ShelfFrom + ShelvesWide * ShelfWide, Board = 0.035f;
    // The back panel is 0.05 thick, because the stripe of SideWall stands 0.04 out of the same
    // wall and would show through a thinner one. The cupboards stay 0.02 behind the edges of the
    // boards.
    Solid shelves = Block({ShelfBack, 0, ShelfFrom}, {ShelfBack + 0.05f, High, To}, Frame.Shade(0.7f)) +
                    Block({ShelfBack, 0, ShelfFrom}, {ShelfBack + ShelfDeep - 0.02f, ShelfLow, To}, Frame.Shade(0.8f));
    // One board more than there are rows: the last closes the top. The uprights below are counted
    // in the same way.
    for (int i = 0; i <= ShelvesHigh; ++i) {
        const float y = ShelfLow + ShelfHigh * float(i);
        shelves += Block({ShelfBack, y, ShelfFrom}, {ShelfBack + ShelfDeep, y + Board, To}, Frame);
    }
    for (int i = 0; i <= ShelvesWide; ++i) {
        const float z = ShelfFrom + ShelfWide * float(i);
        shelves += Block({ShelfBack, 0, z}, {ShelfBack + ShelfDeep, High, z + Board}, Frame);
    }
    return shelves.Drop([](Vec3 normal, Vec3) { return normal.x < -0.5f; });
}

// Fills each compartment from left to right until no further file fits. All chances hang on the
// shelf and the number of the file.
Solid Binders() {
    constexpr std::array Cards{Ink(0x245C66), Ink(0x263E58), Ink(0x1F4A55),
                               Ink(0x6E5640), Ink(0x3F5663), Ink(0x8B8470)};
    Solid files;
    for (uint32_t shelf = 0; shelf < ShelvesWide * ShelvesHigh; ++shelf) {
        // Row by division, column by remainder. Shelf 8 is row 1, column 2: low = 1.38, to =
        // -67.24, and the first file begins at -68.21, just clear of the upright, which is 0.035
        // thick.
        const float low = ShelfLow + ShelfHigh * float(shelf / ShelvesWide),
                    to = ShelfFrom + ShelfWide * float(shelf % ShelvesWide + 1);
        float z = to - ShelfWide + 0.05f;
        // A file is at most 0.23 wide and drawn 0.01 narrower. Begun before to - 0.22, it
        // therefore ends before the next upright. Widen the files, and this limit must grow with
        // them.
        for (uint32_t i = 0; z < to - 0.22f; ++i) {
            const float wide = 0.13f + 0.1f * ChanceOf(shelf, i), high = low + 0.3f + 0.09f * ChanceOf(shelf, i, 1);
            // The colour is picked by cutting a chance down to an index; that stays inside Cards
            // only as long as the chance is below 1.
            Solid file = Block({ShelfBack, low, z}, {ShelfBack + ShelfDeep - 0.03f, high, z + wide - 0.01f},
                               Cards[size_t(ChanceOf(shelf, i, 2) * Cards.size())]);
            // On this side a decal is measured in z and y.
            file.Decal(Side::Right, {z + 0.03f, high - 0.1f}, {z + wide - 0.04f, high - 0.05f}, Ink(0xA8ACA4));
            // About one in twelve is left out, but z moves on all the same, so a gap as wide as
            // the file remains.
            if (ChanceOf(shelf, i, 3) > 0.08f) files += file;
            z += wide;
        }
    }
    return files.Drop([](Vec3 normal, Vec3) { return normal.x < -0.5f || normal.y < -0.5f; });  // nobody sees these
}

/// Through the wall across from it one sees blue tanks.
Solid Outlook() {
    // Here Wall is the x of the wall's face and hides the ink of that name.
    constexpr float From = -73, To = -64.8f, Low = 0.9f, High = 3.9f, Wall = Arrival.HalfWidth;
    // Nothing is cut out of the wall: the view is a stack of flat layers, each reaching further
    // into the room, from 0.05 for the dark ground to 0.3 for the frame. The ground must stay
    // thicker than the 0.04 of the wall's stripe.
    Solid window = Block({Wall - 0.05f, Low, From}, {Wall, High, To}, Ink(0x14222E));
    for (float z = From + 1; z < To; z += 2.05f) {
        // A wide dim strip and a narrow bright one before it make a flat thing look round.
        window += Block({Wall - 0.1f, Low, z - 0.3f}, {Wall, High, z + 0.3f}, BlueLight.Shade(0.4f)) +
                  Block({Wall - 0.14f, Low, z - 0.12f}, {Wall, High, z + 0.12f}, BlueLight.Shade(0.75f));
        for (const float end : {Low + 0.25f, High - 0.2f})
            window += Block({Wall - 0.2f, end - 0.25f, z - 0.4f}, {Wall, end + 0.25f, z + 0.4f}, Frame);
    }
    for (const float y : {Low, High}) window += Block({Wall - 0.3f, y - 0.12f, From}, {Wall, y + 0.12f, To}, Frame);
    // The middle post, at z = -68.9, falls between the second tank at -69.95 and the third at
    // -67.9.
    for (const float z : {From, (From + To) / 2, To})
        window += Block({Wall - 0.3f, Low - 0.12f, z - 0.1f}, {Wall, High + 0.12f, z + 0.1f}, Frame);
    return window.Drop([](Vec3 normal, Vec3) { return normal.x > 0.5f; });
}

}  // namespace

void ArrivalHall(Model& t) {
    const Room& r = Arrival;
    // Two metres wider than the room on either side: SideWall opens niches but lays no floor in
    // them.
    t += Rectangle({-r.HalfWidth - 2, r.From}, {r.HalfWidth + 2, r.To}, 0, PaleFloor);
    for (const float side : {-1.f, 1.f}) t += SideWall(r, side, Niches, Wall, Teal);
    t += Block({-r.HalfWidth - WallThick, 0, r.From - WallThick}, {r.HalfWidth + WallThick, r.High, r.From}, Wall);
    // Turned by 90 degrees, the desk runs along z from -69.5 to -64.5 before the shelves. Both are
    // added ahead of the first Begin and so are solid; the binders come later, as paint.
    t += Desk().Turn(0, 90, 0).At(-6.4f, 0, -67) + Shelves();
    // The wall between the first two halls is 1 thick and built in halves: this one from -50 to
    // -49.5 in the colour of this hall, the other by TankHall.
    t.Begin("door wall", Vec3(0)) += DoorWall(r.HalfWidth, r.To, r.To + 0.5f, r.High, Wall).Drop(AwayFromRoom);
    t.Begin("paint", Vec3(0));
    t += Binders() + Outlook() + Arrows(r.From + 8, r.To - 1);
    Solid window = Block({-4, 1.2f, r.From}, {4, 3.6f, r.From + 0.08f}, ink::Pane);
    t += window + Block({-4.2f, 1.05f, r.From}, {4.2f, 1.2f, r.From + 0.14f}, Frame);
}

void TankHall(Model& t) {
    const Room& r = Tanks;
    // Starts at -50, where the floor of the arrival hall ends, and runs to -19.7, a little into
    // the round floor of PupilHall, so that no gap opens in the doorway.
    t += Rectangle({-r.HalfWidth - 2, r.From - 1}, {r.HalfWidth + 2, r.To + 1.3f}, 0, DarkFloor);
    for (const float side : {-1.f, 1.f}) t += SideWall(r, side, Niches, DarkWall, Navy);
    t.Begin("door wall", Vec3(0)) += DoorWall(r.HalfWidth, r.From - 0.5f, r.From, r.High, DarkWall).Drop(BeforeRoom);
    // The full thickness this time, -21 to -20, since Dome leaves its doorway open and brings no
    // door wall of its own.
    t.Begin("door wall", Vec3(0)) += DoorWall(r.HalfWidth, r.To, r.To + 1, r.High, DarkWall);
    t.Begin("paint", Vec3(0));
    t += Arrows(r.From + 1, r.To - 1);
}

void PupilHall(Model& t) {
    constexpr int Sides = 20;
    // Without a second doorway: the dome opens only towards the tanks.
    Dome(t, Hall, false, Ink(0x56616F, Finish::Coat), Ink(0x1E7478, Finish::Coat), Guide);
    t += Disc(Vec3(0), Hall + 0.2f, Sides, Ink(0x59636F, Finish::Slabs));
    t.Begin("paint", Vec3(0));
    t += Band({0, 5.9f, 0}, Hall - 0.7f, Hall - 0.2f, Sides * 2, GoldLight);
    // At 0.03 the rings lie above the arrows at 0.02. The outermost crosses the first arrow, and
    // at equal height the two would flicker. The innermost has the arrows' colour, for they lead
    // up to it.
    for (const float radius : {6.f, 12.f, 17.6f})
        t += Band({0, 0.03f, 0}, radius, radius + 0.3f, 40, radius < 7 ? Guide : Frame);
    t += Arrows(-18, -6.5f);
    // Runs just inside the hole of radius 14 that Dome leaves at its top.
    t += Hoop({0, 25.6f, 0}, Vec3(0, 1, 0), 13.8f, 0.5f, 24, Daylight);
}

void Ceilings(Model& t) {
    t += Ceiling(Arrival, Wall.Shade(0.7f), Alarm);
    t.Begin("over tanks", Vec3(0)) += Ceiling(Tanks, DarkWall.Shade(0.55f), BlueLight);
}

// All of it is paint, so that these outer walls never stop anybody. BehindDome begins no part of
// its own and relies on the one begun here.
void Surroundings(Model& t) {
    t.Begin("paint", Vec3(0));
    t += Behind(Arrival, Wall, PaleFloor, true) + Behind(Tanks, DarkWall, DarkFloor);
    BehindDome(t, false, Ink(0x56616F, Finish::Coat), Ink(0x59636F, Finish::Slabs));
}

void DoorLeaf(Model& t) {
    constexpr float Half = DoorWide / 2, Low = 1.35f, High = 1.8f, Slit = 1.5f, Deep = 0.16f;
    // Four blocks leave a slit open, 3 wide and from 1.35 to 1.8 high. It needs a door wider than
    // 3 and higher than 1.8.
    Solid leaf =
        Block({-Half, 0, -Deep}, {Half, Low, Deep}, Gold) + Block({-Half, High, -Deep}, {Half, DoorHigh, Deep}, Gold);
    for (const float side : {-1.f, 1.f}) leaf += Block({side * Slit, Low, -Deep}, {side * Half, High, Deep}, Gold);
    std::vector<Vec2> lids, white;
    for (int i = 0; i < 16; ++i) {
        // The factor flattens the curve towards the corners and leaves the top as it is: at 90
        // degrees up is 1, at 22.5 it is 0.29 instead of 0.38. So the ellipse becomes an eye with
        // pointed corners.
        const float angle = float(i) * FullTurn / 16, up = std::sin(angle) * (0.6f + 0.4f * std::abs(std::sin(angle)));
        lids.push_back({2.15f * std::cos(angle), 3.2f + 1.02f * up});
        white.push_back({1.95f * std::cos(angle), 3.2f + 0.84f * up});
    }
    for (const Side face : {Side::Front, Side::Back}) {
        for (int i = 0; i < 6; ++i) {
            const float x = -2.4f + 0.8f * float(i);
            leaf.Decal(face, {{x, 0.25f}, {x + 0.35f, 0.25f}, {x + 0.75f, 1.1f}, {x + 0.4f, 1.1f}}, ink::Dark, 0.02f);
        }
        leaf.Decal(face, lids, ink::Dark, 0.02f);
        // Lies on the lids, hence the larger last number. The iris is missing here; EyeOfDoor
        // makes it.
        leaf.Decal(face, white, Ink(0xECE8DE, Finish::Glow), 0.04f);
    }
    t += leaf;
}

void EyeOfDoor(Model& t) {
    // Both parts fill the same space and differ in the colour of the iris, so only one should be
    // seen at a time. They are centred on the origin; the middle of the eye on the leaf is at a
    // height of 3.2.
    for (const bool isOpen : {false, true}) {
        t.Begin(isOpen ? "open" : "shut", Vec3(0));
        // Turned to lie along z and moved back by half its length, it reaches from -0.28 to 0.28
        // and so comes out on both faces of the leaf, which is 0.16 deep each way. The pupil is
        // longer by 0.03 at either end.
        t += Drum(0.70f, 0.56f, 18, isOpen ? Guide : Ink(0xD8120A, Finish::Glow)).Turn(90, 0, 0).At(0, 0, -0.28f);
        t += Drum(0.32f, 0.62f, 14, ink::Dark).Turn(90, 0, 0).At(0, 0, -0.31f);
    }
}

namespace {

constexpr Ink Black(0x1D2027);

/// A disc under the ceiling with something crossed out, towards whoever comes.
void Forbid(Model& t, const Solid& sign, float hangs) {
    constexpr Ink Red(0xD01408, Finish::Glow), Face(0xE9E6DC, Finish::Glow);
    // Everything on a sign is paint, so nobody bumps into it.
    t.Begin("paint", Vec3(0));
    t += Drum(0.8f, 0.08f, 24, Face.Shade(0.8f)).Turn(90, 0, 0) +
         Hoop({0, 0, -0.03f}, Vec3(0, 0, 1), 0.74f, 0.1f, 24, Red);
    // The bar begins at z = -0.06; a sign has to stay behind that, as the deepest lines of Fist do
    // with 0.055. Whoever comes walks along +z and sees the side of smaller z.
    t += sign + Block({-0.7f, -0.055f, -0.09f}, {0.7f, 0.055f, -0.06f}, Red).Turn(0, 0, -45);
    for (const float side : {-0.4f, 0.4f}) t += Bar({side, 0.6f, 0.04f}, {side, 0.6f + hangs, 0.04f}, 0.025f, Frame, 4);
}

/// Four knuckles and a thumb.
Solid Fist(float x) {
    constexpr float Unit = 0.032f;
    Solid fist;
    const auto put = [&](Vec2 middle, Vec2 size, float before, Ink ink) {
        // Drawn on a grid with its middle at (16, 16) and y downwards. The first finger, at (7.4,
        // 12), lands at x = -0.275, y = 0.128, and is 0.154 wide and 0.32 high.
        const Vec2 at = Vec2(middle.x - 16, 16 - middle.y) * Unit + Vec2(x, 0), half = size * (Unit / 2);
        fist += Block({at.x - half.x, at.y - half.y, -before}, {at.x + half.x, at.y + half.y, 0}, ink);
    };
    for (const Vec2 finger : {Vec2(7.4f, 12), Vec2(13.2f, 10.8f), Vec2(19, 10.8f), Vec2(24.8f, 12)})
        put(finger, {4.8f, 10}, 0.05f, Black);
    put({16, 21.5f}, {22.4f, 10}, 0.05f, Black);
    // Light lines part the thumb from the fingers; they stand out 0.005 further than the black, or
    // they would be lost in it.
    put({12, 17.2f}, {13, 1.6f}, 0.055f, Chalk);
    put({18.6f, 19.6f}, {1.6f, 6}, 0.055f, Chalk);
    return fist;
}

}  // namespace

void NoBlows(Model& t) { Forbid(t, Fist(0), 0.5f); }

void NoRage(Model& t) {
    // Moved to the right, to make room for the two strokes. The further one is shorter, 0.3
    // against 0.4.
    Solid sign = Fist(0.14f);
    for (int i = 0; i < 2; ++i) {  // it comes from far behind
        const float x = -0.36f - 0.14f * float(i);
        sign += Block({x, -0.2f + 0.05f * float(i), -0.05f}, {x + 0.07f, 0.2f - 0.05f * float(i), 0}, Black);
    }
    Forbid(t, sign, 1.4f);
}

void NoBeams(Model& t) {
    Solid sign = Drum(0.2f, 0.05f, 12, Black).Turn(90, 0, 0).At(-0.3f, 0.06f, -0.05f);
    for (const float y : {0.08f, -0.04f})
        sign += Block({-0.2f, y, -0.05f}, {0.56f, y + 0.06f, 0}, Ink(0xE8261C, Finish::Glow));
    Forbid(t, sign, 1.4f);
}

void Shutter(Model& t) {
    // Slats of 0.41 every 0.45 leave gaps of 0.04; the top is at 2.66.
    for (int i = 0; i < 6; ++i)
        t += Block({-NicheWide / 2, 0.45f * float(i), -0.05f}, {NicheWide / 2, 0.45f * float(i) + 0.41f, 0.05f}, Steel);
}

void Blades(Model& t) {
    for (int i = 0; i < 8; ++i) {
        const float angle = float(i) * FullTurn / 8;
        // Each blade has its own name and origin, so that it can be moved alone.
        t.Begin("blade " + std::to_string(i), Polar(13, angle, 25.4f));
        // Half an eighth of a turn is 0.393; with 0.41 neighbours overlap a little, and no light
        // falls through the seams.
        t += Hull({Polar(14.8f, angle - 0.41f, 25.2f),
                   Polar(14.8f, angle + 0.41f, 25.2f),
                   {0, 25, 0},
                   Polar(14.8f, angle - 0.41f, 25.6f),
                   Polar(14.8f, angle + 0.41f, 25.6f),
                   {0, 25.5f, 0}},
                  Ink(i % 2 ? 0x1D222B : 0x272E39, Finish::Coat));
    }
}

void Lift(Model& t) {
    // LiftRadius is that of the flat top; the sloping rim reaches 0.5 further out on the floor.
    t += Lathe({{LiftRadius + 0.5f, 0}, {LiftRadius, 0.22f}, {0, 0.22f}}, 20, Frame);
    t.Begin("paint", Vec3(0));
    t += Band({0, 0.25f, 0}, LiftRadius - 0.5f, LiftRadius - 0.25f, 24, Guide);
    t += Disc({0, 0.25f, 0}, 1.1f, 16, Guide);
}

// ---- what breaks ----

/// Somebody hollow stands in the blue.
void Tank(Model& t) {
    t += Lathe({{1.5f, 0}, {1.5f, 0.7f}, {1.2f, 0.9f}, {0, 0.9f}}, 12, Frame);
    t += Lathe({{0, 5}, {1.4f, 5}, {1.4f, 5.6f}, {0.5f, 6.1f}, {0.5f, 6.8f}}, 12, Frame);
    // From here on the glass is a part of its own, with its origin at the foot of the pane.
    t.Begin("glass", {0, 0.9f, 0});
    Solid glass = Lathe({{1.15f, 0.9f}, {1.15f, 5}}, 12, BlueLight);
    // The same figure on four sides, so that somebody seems to stand inside from wherever one
    // looks.
    for (const Side side : {Side::Front, Side::Back, Side::Right, Side::Left}) {
        constexpr Ink Shadow(0x1E3A66);
        glass.Decal(side,
                    {{-0.13f, 3.05f}, {-0.2f, 3.35f}, {-0.1f, 3.65f}, {0.1f, 3.65f}, {0.2f, 3.35f}, {0.13f, 3.05f}},
                    Shadow, 0.03f);
        glass.Decal(side,
                    {{-0.2f, 1.2f},
                     {-0.3f, 2},
                     {-0.48f, 2.9f},
                     {-0.3f, 3.05f},
                     {0.3f, 3.05f},
                     {0.48f, 2.9f},
                     {0.3f, 2},
                     {0.2f, 1.2f}},
                    Shadow, 0.02f);
    }
    t += glass;
}

/// Teeth of glass in its frame, and a puddle.
void EmptyTank(Model& t) {
    constexpr int Teeth = 9;
    // The same numbers as in Tank. Change one and the frame would jump when the glass breaks.
    t += Lathe({{1.5f, 0}, {1.5f, 0.7f}, {1.2f, 0.9f}, {0, 0.9f}}, 12, Frame);
    t += Lathe({{0, 5}, {1.4f, 5}, {1.4f, 5.6f}, {0.5f, 6.1f}, {0.5f, 6.8f}}, 12, Frame);
    for (int i = 0; i < Teeth; ++i) {
        // Sines of the index give uneven teeth that are the same each time: the lower ones end
        // between 1.5 and 2.3, the upper ones between 4.7 and 4.06. Both kinds begin slightly
        // inside the frame, so that none floats.
        const float angle = float(i) * FullTurn / Teeth, high = 1.5f + 0.8f * std::abs(std::sin(float(i) * 2.3f));
        t += Spike(Polar(1.15f, angle, 0.85f), Polar(1.2f, angle + 0.15f, high), 0.34f, ShardInk);
        t += Spike(Polar(1.15f, angle, 5.05f), Polar(1.2f, angle + 0.1f, 5.9f - high * 0.8f), 0.3f, ShardInk);
    }
    t.Begin("paint", Vec3(0));
    // The outline closes because 3 and 7 are whole numbers; its radius stays between 1.6 and 3.8.
    t += Disc(
        {0.4f, 0.025f, 0}, [](float a) { return 2.7f + 0.7f * std::sin(3 * a) + 0.4f * std::sin(7 * a); }, 24,
        Ink(0x4F9CF0, Finish::Glow));
}

/// Who stood in it goes on standing: a shell, and nobody in it.
void BrokenTank(Model& t) {
    constexpr Ink Skin(0xD9D6EC, Finish::Coat);
    t += Lathe({{0.13f, 0.9f}, {0.2f, 1.3f}, {0.26f, 1.95f}, {0.46f, 2.75f}, {0.34f, 2.98f}, {0.1f, 3.06f}}, 9, Skin)
             .Scale({1, 1, 0.55f});
    t += Lathe({{0, 3.02f}, {0.17f, 3.15f}, {0.2f, 3.4f}, {0.12f, 3.62f}, {0, 3.66f}}, 9, Skin);
    for (const float side : {-1.f, 1.f})
        t += Bar({side * 0.44f, 2.75f, 0}, {side * 0.5f, 1.75f, 0.08f}, 0.08f, Skin, 6);
    // Must come last: it leaves "paint" begun, and a shell added after it would no longer be
    // solid.
    EmptyTank(t);
}

void Column(Model& t) {
    t += Lathe({{1.1f, 0}, {1.1f, 1}, {0.7f, 1.2f}, {0, 1.2f}}, 10, Frame);
    t += Lathe({{0, 5}, {0.7f, 5}, {1.1f, 5.2f}, {1.1f, 5.8f}, {0, 5.8f}}, 10, Frame);
    t.Begin("glass", {0, 1.2f, 0});
    t += Lathe({{0.82f, 1.2f}, {0.82f, 5}}, 10, BlueLight);
}

void BrokenColumn(Model& t) {
    // Only the foot of Column is repeated; its upper end is gone together with the glass.
    t += Lathe({{1.1f, 0}, {1.1f, 1}, {0.7f, 1.2f}, {0, 1.2f}}, 10, Frame);
    // Seven steps of 0.9 make 6.3, almost exactly one full turn.
    for (int i = 0; i < 7; ++i)
        t += Spike(Polar(0.75f, float(i) * 0.9f, 1.1f),
                   Polar(0.8f, float(i) * 0.9f, 1.7f + 0.7f * std::abs(std::sin(float(i) * 3.f))), 0.28f, ShardInk);
}

void LightBox(Model& t) {
    constexpr Ink Film(0xA8DCFF, Finish::Glow), Bone(0xF4FBFF, Finish::Glow), Heart(0x1F6FA8);
    for (const float side : {-1.f, 1.f}) t += Block({side * 1.85f, 0, -0.16f}, {side * 2, 3, 0.16f}, Frame);
    t += Block({-2, 0, -0.2f}, {2, 0.4f, 0.2f}, Frame) + Block({-2, 2.85f, -0.16f}, {2, 3, 0.16f}, Frame);
    t.Begin("glass", {0, 0.4f, 0});
    Solid film = Block({-1.85f, 0.4f, -0.05f}, {1.85f, 2.85f, 0.05f}, Film.Shade(0.55f));
    for (const Side face : {Side::Front, Side::Back}) {
        film.Decal(face, {-0.07f, 0.6f}, {0.07f, 2.25f}, Bone, 0.02f);
        for (int i = 0; i < 5; ++i)
            for (const float side : {-1.f, 1.f}) {
                // Ribs get shorter downwards: the first reaches out to 0.62 at a height of 1.95,
                // the fifth to 0.46 at 1.15.
                const float y = 1.95f - 0.2f * float(i), w = 0.62f - 0.04f * float(i);
                film.Decal(face,
                           {{side * 0.07f, y}, {side * w, y - 0.14f}, {side * w, y - 0.21f}, {side * 0.07f, y - 0.08f}},
                           Bone, 0.02f);
            }
        std::vector<Vec2> skull;
        // Ten steps of 0.628 go once round; the skull ends at 2.26, right above the spine.
        for (int i = 0; i < 10; ++i)
            skull.push_back({0.2f * std::sin(float(i) * 0.628f), 2.5f + 0.24f * std::cos(float(i) * 0.628f)});
        film.Decal(face, skull, Bone, 0.02f);
        // The hearts get a larger last number than the ribs, which they would otherwise share a
        // plane with.
        for (const float x : {-0.27f, 0.27f})
            film.Decal(
                face,
                {{x, 1.38f}, {x - 0.17f, 1.6f}, {x - 0.09f, 1.7f}, {x, 1.64f}, {x + 0.09f, 1.7f}, {x + 0.17f, 1.6f}},
                Heart, 0.035f);
    }
    t += film;
}

void BrokenLightBox(Model& t) {
    // The frame of LightBox, number for number, for the same reason as with the tanks.
    for (const float side : {-1.f, 1.f}) t += Block({side * 1.85f, 0, -0.16f}, {side * 2, 3, 0.16f}, Frame);
    t += Block({-2, 0, -0.2f}, {2, 0.4f, 0.2f}, Frame) + Block({-2, 2.85f, -0.16f}, {2, 3, 0.16f}, Frame);
    for (int i = 0; i < 9; ++i) {
        const float x = -1.65f + 0.41f * float(i), high = 0.3f + 0.5f * std::abs(std::sin(float(i) * 1.7f));
        t += Spike({x, 0.4f, 0}, {x + 0.08f, 0.4f + high, 0}, 0.17f, ShardInk) +
             Spike({x, 2.85f, 0}, {x - 0.06f, 2.7f - high * 0.5f, 0}, 0.15f, ShardInk);
    }
}

}  // namespace content::laboratory
