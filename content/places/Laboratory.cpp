/*
 * Builds the laboratory as a large eye lying on its back. Almond gives the outline that both the
 * lids and the white are made from, and a round dome with a hole at the top rises out of the white
 * as the iris. Eight blades close that hole. Blades, glint and gate begin named parts of the
 * model, so that other code can find and move them after the model has become scene objects.
 */
#include "content/modelling/Inks.h"
#include "content/places/Places.h"

#include <cmath>

namespace content::places {

using namespace modelling;
using namespace modelling::ink;

namespace {

constexpr Ink Lid(0x3A4452, Finish::Coat), White(0xECE8DE, Finish::Flood), Iris(0x3FB8B0, Finish::Curtain);

/// The outline of the eye: two arcs that meet in the corners, 172 by 96 m.
std::vector<Vec2> Almond(float scale, int sides, float beyond) {
    std::vector<Vec2> outline;
    for (int i = 0; i < sides; ++i) {
        // Angle 0 is the middle of the upper lid. The power pulls points near the corners towards
        // the long axis and so makes them pointed: at 60 degrees the cosine 0.5 becomes 0.37, and
        // the lid is 17.6 m deep there instead of 24. The power works on the absolute value, as a
        // negative base would give NaN, and copysign puts the lower half back below.
        const float angle = float(i) * FullTurn / float(sides), along = std::cos(angle);
        outline.push_back({(86 * scale + beyond) * std::sin(angle),
                           (48 * scale + beyond) * std::copysign(std::pow(std::abs(along), 1.45f), along)});
    }
    return outline;
}

/// One looks through it, from below and from above.
Solid Open(Solid shell) {
    constexpr float Middle = 5;  // metres
    // Drops the level faces whose middle is near the axis, which are the lids over the opening.
    // Faces of a ring have their middles far out and stay.
    return shell.Drop([](Vec3 normal, Vec3 middle) {
        return std::abs(normal.y) > 0.9f && glm::length(Vec2(middle.x, middle.z)) < Middle;
    });
}

/// Around the hall below the pupil. Its joints run towards it, and lamps along the foot of the lids.
Solid WhiteOfTheEye(int sides) {
    constexpr float Height = 7.65f, Hall = 34;
    // The same outline as the last ring of the lids in Laboratory. Both must get the same number
    // of sides, or gaps open along the seam.
    const std::vector<Vec2> rim = Almond(0.96f, sides, -4);
    Solid white;
    for (int i = 0; i < sides; ++i) {
        // The remainder leads the last side back to the first point and closes the ring.
        const Vec2 a = rim[size_t(i)], b = rim[size_t(i + 1) % rim.size()];
        // The inner edge is the rim drawn in towards the middle onto a circle of 34 m. The rim
        // comes no nearer than about 42 m, so the strips never turn inside out.
        const Vec2 c = glm::normalize(a) * Hall, d = glm::normalize(b) * Hall;
        white += Flat({{c.x, Height, c.y}, {a.x, Height, a.y}, {b.x, Height, b.y}, {d.x, Height, d.y}}, White);
        if (Detail() != DetailLevel::Near) continue;
        // Three centimetres above the white, so that the two surfaces do not flicker through each
        // other.
        white += Way({a, c}, 0.14f, Height + 0.03f, White.Shade(0.82f));
        const Vec2 from = glm::mix(a, b, 0.2f), to = glm::mix(a, b, 0.8f);
        white += Bar({from.x, Height + 1, from.y}, {to.x, Height + 1, to.y}, 0.08f, WhiteLight);
    }
    return white;
}

/// Its blades slide outward: the way out by air, 26 m wide.
void AddPupil(Model& t) {
    for (int i = 0; i < 8; ++i) {
        const float angle = float(i) * FullTurn / 8;
        // The blade's own origin lies 13 m out in its direction, not in the middle: SlideBlades
        // reads from it which way to slide, and counts 13 m as shut. The name has to start with
        // "blade" for it to be found.
        t.Begin("blade " + std::to_string(i), Polar(13, angle, 26.4f));
        // A wedge 0.8 wide in radians, while an eighth of the circle is 0.785, so neighbours
        // overlap a little and leave no slit.
        t += Hull({Polar(13.4f, angle - 0.4f, 26.2f),
                   Polar(13.4f, angle + 0.4f, 26.2f),
                   {0, 27.4f, 0},
                   Polar(13.4f, angle - 0.4f, 26.6f),
                   Polar(13.4f, angle + 0.4f, 26.6f),
                   {0, 28, 0}},
                  Ink(i % 2 ? 0x1D222B : 0x272E39, Finish::Coat));
    }
    t.Begin("glint", {5, 28, 5});
    t += Disc({5.5f, 28.1f, 5}, 2.6f, 10, Ink(0xEFFFFC, Finish::Neon));
}

/// Masts along the upper lid.
Solid Lashes(int sides) {
    Solid lashes;
    for (int i = -5; i <= 5; ++i) {
        // The middle mast rises 34 m and the outermost 22. Turn stays within one radian to either
        // side, where the cosine is positive, so the power needs no care for signs here.
        const float turn = float(i) * 0.2f, height = 34 - std::abs(i) * 2.4f;
        const Vec3 foot(88 * std::sin(turn), 8, 50 * std::pow(std::cos(turn), 1.45f)), out = Polar(1, turn * 1.5f);
        const Vec3 tip = foot + out * 20.f + Vec3(0, height, 0);
        lashes += Tube({foot, foot + out * 7.f + Vec3(0, height * 0.55f, 0), tip}, {1.5f, 0.9f, 0.12f}, sides, Lid);
        lashes += Box({0.9f, 0.9f, 0.9f}, Ink(0xFF4A3A, Finish::Neon)).At(tip - Vec3(0, 0.4f, 0));
    }
    return lashes;
}

/// In the lower lid, 14 by 8 m; it opens upward.
void AddGate(Model& t) {
    t += Hull({{-12, 0, -64},
               {12, 0, -64},
               {-12, 0, -44},
               {12, 0, -44},
               {-10, 10, -58},
               {10, 10, -58},
               {-10, 10, -42},
               {10, 10, -42}},
              Lid);
    t.Begin("gate", {0, 0, -62});
    // Leans back with the slope of the frame and keeps about a quarter of a metre in front of it:
    // 8.4 m up, the frame is at z = -58.96 and the gate at -59.2.
    Solid gate = Hull({{-7, 0.1f, -64.2f},
                       {7, 0.1f, -64.2f},
                       {-7, 8.4f, -59.2f},
                       {7, 8.4f, -59.2f},
                       {-7, 0.1f, -63},
                       {7, 0.1f, -63},
                       {-7, 8.4f, -58},
                       {7, 8.4f, -58}},
                      Gold);
    for (int i = 0; i < 4; ++i) {
        const float x = -7 + 3.8f * i;
        gate.Decal(Side::Back, {{x, 0.2f}, {x + 1.8f, 0.2f}, {x + 3.8f, 8.2f}, {x + 2, 8.2f}}, Dark, 0.06f);
    }
    t += gate;
}

}  // namespace

/// An eye that looks at the sky.
void Laboratory(Model& t) {
    const int sides = t.Count(44, 20), round = t.Count(24, 12), ribs = t.Count(16, 8);
    t += Open(Stack({{0, Almond(1.05f, sides, 8)},
                     {8.6f, Almond(1, sides, 3)},
                     {9.2f, Almond(1, sides, -1)},
                     {7.6f, Almond(0.96f, sides, -4)}},
                    Lid));
    // The white reaches in to 34 m, under the foot of the dome at 36. The band lies 15 cm above it
    // and covers the line where they meet.
    t += WhiteOfTheEye(sides) + Band({0, 7.8f, 0}, 36, 39, round, Lid);
    t += Open(Lathe({{36, 7.5f}, {35, 13}, {28.5f, 20.5f}, {15, 26}}, round, Iris));
    for (int i = 0; i < ribs; ++i) {
        const float angle = float(i) * FullTurn / float(ribs);
        t += Tube({Polar(35.5f, angle, 13), Polar(28.8f, angle, 20.7f), Polar(15, angle, 26.2f)}, {0.5f}, 3,
                  Ink(0xD8F2EE, Finish::Flood));
    }
    // The ring around the pupil. Its inner edge is at 13.2 m and the shut blades reach 13.4, so
    // their ends are hidden in it.
    t += Open(Lathe({{15, 25.4f}, {15, 27}, {13.2f, 27}, {13.2f, 25}}, round, Ink(0x1B2028)));
    t += Lashes(t.Count(4, 3));
    t += Rectangle({-16, -104}, {16, -64}, 0.06f, Ink(0x8E9092, Finish::Slabs));
    AddPupil(t);
    AddGate(t);
}

}  // namespace content::places
