/*
 * Builds two models out of simple solids: a figure balanced on one wheel and, as a model of its
 * own, the door. Each Begin opens a named part with its pivot, and the solids added after it
 * belong to that part until the next Begin. Wheel and trunk share the axle as pivot but are
 * separate parts, so the wheel can roll without taking the trunk round; head and arms hang from
 * the trunk.
 */
#include "content/foes/Foes.h"
#include "content/foes/Kit.h"

namespace content::foes {

namespace {

constexpr float Hub = OrderlyWheel;
constexpr Ink Porcelain{0xE9E6DE, Finish::Coat}, Sash{0x21858F, Finish::Coat}, Mitt{0x2E3540, Finish::Coat},
    Eye{0xD2FF3C, Finish::Glow};

void AddArm(Model& t, float side) {
    const Vec3 shoulder(side * 0.40f, 1.40f, 0), elbow(side * 0.66f, 1.06f, -0.06f), hand(side * 0.50f, 1.20f, 0.46f);
    t.Begin(Sided("arm", side), shoulder, "trunk");
    t += Drum(0.13f, 0.2f, 8, Mitt).Turn(0, 0, 90).At(shoulder + Vec3(0.1f, 0, 0)) +
         Bar(shoulder, elbow, 0.06f, Gear, 5);
    t.Begin(Sided("fist", side), elbow, Sided("arm", side));
    t += Bar(elbow, hand, 0.06f, Gear, 5) +
         Stone({0.40f, 0.38f, 0.44f}, side < 0 ? 4 : 9, Mitt).At(hand - Vec3(0, 0.19f, 0));
    t += Hoop(hand + Vec3(0, 0, -0.12f), Vec3(0, 0, 1), 0.17f, 0.04f, 8, Sash);
}

}  // namespace

/// A tumbler on one wheel, with a nurse's cap and boxing gloves.
void Orderly(Model& t) {
    t.Begin("wheel", {0, Hub, 0});
    t += Drum(Hub, 0.2f, 14, ink::Rubber).Turn(0, 0, 90).At(0.1f, Hub, 0) +
         Drum(0.26f, 0.24f, 7, Porcelain).Turn(0, 0, 90).At(0.12f, Hub, 0);
    // The order counts: each spoke is pushed out from the origin, then turned about it, and lifted
    // to the axle last.
    for (const float spoke : {0.f, 120.f, 240.f})
        t += Box({0.26f, 0.1f, 0.07f}, Gear).At(0, 0.1f, 0).Turn(spoke, 0, 0).At(0, Hub, 0);
    t.Begin("trunk", {0, Hub, 0});
    for (const float side : {-1.f, 1.f}) t += Bar({side * 0.18f, Hub, 0}, {side * 0.15f, 0.98f, 0}, 0.05f, Gear, 5);
    t += Lathe({{0, 0.86f}, {0.20f, 0.88f}, {0.35f, 1.10f}, {0.40f, 1.34f}, {0.30f, 1.54f}, {0, 1.60f}}, 12, Porcelain);
    t += Lathe({{0.375f, 1.16f}, {0.415f, 1.19f}, {0.425f, 1.28f}, {0.40f, 1.31f}}, 12, Sash);
    t.Begin("head", {0, 1.58f, 0}, "trunk");
    t += Lathe({{0.12f, 1.56f}, {0.22f, 1.64f}, {0.25f, 1.76f}, {0.22f, 1.86f}, {0, 1.87f}}, 10, Mitt);
    t += Lathe({{0.26f, 1.84f}, {0.24f, 1.95f}, {0.12f, 2.02f}, {0, 2.03f}}, 10, Porcelain);
    // Turned to face forward, the disc reaches from z 0.215 to 0.265, just proud of the head's
    // radius of 0.25.
    t += Drum(0.11f, 0.05f, 10, Eye).Turn(90, 0, 0).At(0, 1.755f, 0.215f);
    for (const float side : {-1.f, 1.f}) AddArm(t, side);
}

/// A door that it has taken off its hinges.
void Shield(Model& t) {
    Solid plate = Box({-0.85f, 0.25f, 0.78f}, {0.85f, 2.25f, 0.92f}, ink::Gold).Bevel(0.05f);
    for (int i = 0; i < 4; ++i) {
        // The stripes lean: the first spans x -0.8 to -0.6 at its foot and -0.58 to -0.38 at its
        // top, which ends right above the foot of the next.
        const float x = -0.8f + 0.42f * float(i);
        plate.Decal(Side::Front, {{x, 0.35f}, {x + 0.2f, 0.35f}, {x + 0.42f, 0.95f}, {x + 0.22f, 0.95f}}, ink::Dark,
                    0.01f);
    }
    plate.Decal(Side::Front, {-0.45f, 1.62f}, {0.45f, 1.84f}, Eye, 0.01f);
    t.Begin("plate", {0, 1.2f, 0.85f});
    t += plate;
}

}  // namespace content::foes
