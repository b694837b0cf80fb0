/*
 * Builds the shapes of the machines out of hulls, boxes, drums and turned profiles. Each builder
 * fills the Model it is given: Begin opens a named part with a pivot and perhaps a parent, and the
 * pieces added next belong to that part until another Begin. Pieces and pivots are all given in
 * the space of the whole model, with z to the front, not relative to the parent. Counts of sides
 * and ornaments are asked from the Model, so the same code serves near and far detail, while the
 * parts themselves stay the same at each level. Other code looks parts up by name, so the names
 * are as binding as the shapes.
 */
#include "content/foes/Foes.h"
#include "content/foes/Kit.h"

#include <cmath>

namespace content::foes {

namespace {

// Starting half a step in puts the six corners at 30, 90, 150 degrees and so on, so one corner
// points straight up and the left and right edges are upright. With radius 0.11 the first corner
// lies about 0.095 beside the middle and 0.055 above it.
std::vector<Vec2> Round(Vec2 middle, float radius) {
    std::vector<Vec2> outline;
    for (int i = 0; i < 6; ++i) {
        const float angle = (float(i) + 0.5f) * FullTurn / 6;
        outline.push_back(middle + Vec2(std::cos(angle), std::sin(angle)) * radius);
    }
    return outline;
}

// Takes side as -1 or 1 and multiplies each x by it, so both halves come from the same numbers.
// The pieces before the first Begin join the part that is open when it is called, which is
// "recoil" for the first side but the muzzle of that side for the second.
void AddDroneSide(Model& t, float side) {
    const Vec3 hub(side * 0.92f, 0.16f, -0.22f), tilt(-10, 0, side * 16);
    Solid ring =
        Lathe({{0.50f, -0.09f}, {0.56f, 0.02f}, {0.52f, 0.10f}, {0.46f, 0.02f}, {0.50f, -0.09f}}, t.Sides(12), Shell);
    // The profile returns to its first point, so its five points make four bands; with 12 sides
    // that is 48 faces. Cutting the list there keeps the bands alone and drops whatever Lathe puts
    // after them, so the middle stays open for the rotor.
    ring.Faces.resize(size_t(t.Sides(12)) * 4);
    t += ring.Turn(tilt).At(hub) + Box({0.42f, 0.07f, 0.14f}, Gear).At(side * 0.42f, 0.06f, -0.12f);
    t += Hull({hub + Vec3(side * 0.50f, 0.02f, 0.1f), hub + Vec3(side * 0.46f, 0.22f, -0.1f),
               hub + Vec3(side * 0.62f, 0.18f, -0.5f), hub + Vec3(side * 0.30f, 0.08f, -0.56f),
               hub + Vec3(side * 0.42f, -0.02f, -0.2f)},
              Bone);
    // The pivot is the middle of the ring, so the rotor turns in place. Each blade is first turned
    // by 0, 120 or 240 degrees round the upright axis and only then tilted like the ring; the
    // other way round the blades would leave its plane. They reach 0.45, just short of the ring's
    // inner radius of 0.46.
    t.Begin(Sided("rotor", side), hub, "recoil");
    for (int i = 0; i < 3; ++i)
        t += Box({-0.05f, -0.01f, 0.04f}, {0.05f, 0.015f, 0.45f}, Gear).Turn(0, float(i) * 120, 0).Turn(tilt).At(hub);
    const float x = side * 0.34f;
    t.Begin(Sided("gun", side), {x, -0.24f, 0.10f}, "recoil");
    t += Box({x - 0.09f, -0.34f, -0.28f}, {x + 0.09f, -0.14f, 0.30f}, Shell).Bevel(0.03f) +
         Bar({x, -0.24f, 0.3f}, {x, -0.24f, 0.98f}, 0.035f, Gear, 5);
    // A quarter turn round z lays the drum down so that it runs towards -x from where it is put.
    // Moving it by half its length, 0.07 of 0.14, centres it on the gun. The joints of the mech
    // use the same trick.
    t += Drum(0.12f, 0.14f, 7, Bone).Turn(0, 0, 90).At(x + 0.07f, -0.30f, -0.05f);
    // This part gets no pieces; it only marks where shots leave, 0.02 in front of the barrel's end
    // at 0.98. It hangs on the gun so that it follows when the gun is lifted.
    t.Begin(Sided("muzzle", side), {x, -0.24f, 1}, Sided("gun", side));
}

}  // namespace

/// A hornet with two ring wings.
void Drone(Model& t) {
    // The whole body goes into this part and not into the root, so it can be moved as one while
    // the root keeps still. Rotors and guns name it as their parent and are found beneath it.
    t.Begin("recoil", Vec3(0));
    t +=
        Hull(Both({{0.10f, -0.02f, 0.78f},
                   {0.34f, 0.02f, 0.20f},
                   {0.20f, 0.24f, 0.02f},
                   {0.26f, -0.16f, 0.05f},
                   {0.12f, 0.10f, -0.62f},
                   {0, -0.10f, -0.50f}}),
             Shell)
            .Decal(
                Side::Front,
                {{-0.30f, 0.06f}, {-0.10f, 0.125f}, {0.10f, 0.125f}, {0.30f, 0.06f}, {0.10f, 0.005f}, {-0.10f, 0.005f}},
                Acid, 0.012f);
    t += Hull(
        Both({{0, 0.10f, 0.74f}, {0.05f, 0.20f, 0.20f}, {0.04f, 0.26f, 0}, {0, 0.52f, -0.58f}, {0, 0.14f, -0.50f}}),
        Bone);
    // Both would join the points of the two sides into one hull across the face. Here one side is
    // built alone and then mirrored, which leaves a gap between the two.
    t += Hull({{0.12f, 0, 0.72f},
               {0.36f, 0.06f, 0.25f},
               {0.40f, -0.03f, 0.22f},
               {0.30f, 0.02f, 0.18f},
               {0.62f, 0.16f, -0.02f}},
              Bone)
             .Mirror();
    t += Hull(Both({{0, 0.06f, -0.5f}, {0.05f, 0, -0.55f}, {0, -0.16f, -1.30f}}), Bone);  // sting
    for (const float side : {-1.f, 1.f}) AddDroneSide(t, side);
    // Stands last because it enlarges what the model holds by now; a piece added below it would
    // keep its small size. The numbers above are therefore sizes before growth: the sting's tip at
    // -1.30 ends up at -1.69.
    Grow(t, 1.3f);
}

namespace {

// Heights of the hips and the chest, 2.75 and 3.37. The upper body is measured from the chest and
// the chest from the hips, so raising the hips lifts all of it.
constexpr float MechHips = 2.75f, MechChest = MechHips + 0.62f;

// Thigh, shin and foot form a chain, each the child of the one before, with a drum over each pivot
// to hide the joint. The knee lies in front of the hip at z 0.58 and the ankle behind it at -0.44.
// Heights near the ankle are counted from the ground and not from the hips, so a change of
// MechHips stretches the leg and leaves the foot standing at 0.
void AddMechLeg(Model& t, float side) {
    constexpr float h = MechHips;
    const float x = side * 0.66f;
    const int round = t.Sides(10);
    // Mirrors the points round x = 0 first and moves them to the leg afterwards. Moved first, they
    // would be mirrored to the other leg and the hull would span both.
    const auto at = [=](std::initializer_list<Vec3> points) {
        std::vector<Vec3> both = Both(points);
        for (Vec3& p : both) p.x += x;
        return both;
    };
    t.Begin(Sided("thigh", side), {x, h, 0});
    t += Hull(at({{0.20f, h + 0.25f, -0.10f},
                  {0.24f, h - 0.05f, 0.36f},
                  {0.22f, h - 0.20f, -0.30f},
                  {0.13f, h - 1.05f, 0.70f},
                  {0.13f, h - 1.15f, 0.42f}}),
              Shell);
    t += Drum(0.24f, 0.5f, round, Gear).Turn(0, 0, 90).At(x + 0.25f, h, 0);
    t.Begin(Sided("shin", side), {x, h - 1.12f, 0.58f}, Sided("thigh", side));
    t += Drum(0.19f, 0.34f, round, Gear).Turn(0, 0, 90).At(x + 0.17f, h - 1.12f, 0.58f);
    t += Hull(at({{0.12f, h - 1, 0.66f}, {0.13f, h - 1.22f, 0.50f}, {0.09f, 0.72f, -0.52f}, {0.10f, 0.60f, -0.36f}}),
              Shell);
    t += Hull(at({{0, h - 0.62f, 0.98f}, {0.17f, h - 1.25f, 0.72f}, {0.12f, 1, -0.10f}, {0, h - 1, 0.60f}}), Bone);
    t.Begin(Sided("foot", side), {x, 0.66f, -0.44f}, Sided("shin", side));
    t += Drum(0.14f, 0.28f, 8, Gear).Turn(0, 0, 90).At(x + 0.14f, 0.66f, -0.44f);
    t += Hull(at({{0.11f, 0.70f, -0.50f}, {0.10f, 0.52f, -0.30f}, {0.16f, 0.16f, -0.02f}, {0.14f, 0.05f, -0.16f}}),
              Shell);
    // Each toe is modelled at the origin, turned there and only then moved to the foot, so the
    // three fan out from a common root.
    for (const float spread : {-26.f, 0.f, 26.f})  // toes
        t += Hull(Both({{0.09f, 0, 0}, {0.08f, 0.20f, 0}, {0, 0, 0.72f}, {0, 0.08f, 0.5f}}), spread == 0 ? Bone : Shell)
                 .Turn(0, spread, 0)
                 .At(x, 0, -0.04f);
    t += Hull(Both({{0.08f, 0, 0}, {0, 0.16f, 0}, {0, 0, -0.5f}}), Shell).At(x, 0, -0.14f);
}

/// A fist like an anvil on a long arm.
void AddMechFist(Model& t) {
    constexpr float c = MechChest;
    t.Begin("arm left", {-1.20f, c + 0.45f, 0}, "turret");
    t += Stone({0.78f, 0.82f, 0.92f}, 3, Shell, 8).At(-1.42f, c + 0.48f, 0) +
         Bar({-1.5f, c + 0.2f, 0}, {-1.62f, c - 0.75f, 0.12f}, 0.19f, Gear, 6);
    t += Hull({{-1.95f, c + 0.45f, 0.45f},
               {-1.95f, c + 0.40f, -0.45f},
               {-1.25f, c + 1.05f, 0.38f},
               {-1.25f, c + 1.05f, -0.42f},
               {-2.05f, c + 0.95f, 0},
               {-1.5f, c + 0.7f, 0}},
              Bone);
    t.Begin("forearm left", {-1.62f, c - 0.78f, 0.12f}, "arm left");
    t += Drum(0.25f, 0.5f, t.Sides(10), Gear).Turn(0, 0, 90).At(-1.37f, c - 0.78f, 0.12f);
    t += Hull({{-1.84f, c - 0.72f, 0.30f},
               {-1.40f, c - 0.72f, 0.30f},
               {-1.84f, c - 0.80f, -0.12f},
               {-1.40f, c - 0.80f, -0.12f},
               {-2.02f, c - 1.75f, 0.95f},
               {-1.22f, c - 1.75f, 0.95f},
               {-2.02f, c - 2.05f, 0.35f},
               {-1.22f, c - 2.05f, 0.35f},
               {-1.62f, c - 1.3f, 0.9f}},
              Shell);
    t.Begin("fist left", {-1.62f, c - 1.95f, 0.66f}, "forearm left");
    t += Stone({1.02f, 0.62f, 0.86f}, 8, Bone, 8).Turn(28, 0, 0).At(-1.62f, c - 2.14f, 0.80f);
    // The knuckles exist only near by. Their middles run from -1.99 to -1.255, which centres the
    // row on the fist at -1.62, and with a width of 0.20 they leave gaps of 0.045. They share the
    // fist's tilt of 28 degrees; change both together.
    const int knuckles = t.Count(4, 0);
    for (int i = 0; i < knuckles; ++i)
        t += Box({0.20f, 0.34f, 0.30f}, Shell).Bevel(0.05f).Turn(28, 0, 0).At(-1.99f + 0.245f * i, c - 2.38f, 1.13f);
}

/// Three barrels that spin.
void AddMechGun(Model& t) {
    constexpr float c = MechChest;
    t.Begin("arm right", {1.20f, c + 0.45f, 0}, "turret");
    t += Stone({0.66f, 0.72f, 0.82f}, 5, Shell, 8).At(1.36f, c + 0.46f, 0) +
         Bar({1.42f, c + 0.25f, 0}, {1.46f, c - 0.45f, -0.06f}, 0.15f, Gear, 6);
    t += Hull({{1.85f, c + 0.45f, 0.42f},
               {1.85f, c + 0.40f, -0.42f},
               {1.2f, c + 1, 0.36f},
               {1.2f, c + 1, -0.40f},
               {1.92f, c + 0.9f, 0},
               {1.45f, c + 0.7f, 0},
               {1.5f, c + 1.02f, 0.3f}},
              Bone);
    t.Begin("gun right", {1.46f, c - 0.48f, -0.05f}, "arm right");
    t += Hull({{1.20f, c - 0.25f, 0.55f},
               {1.72f, c - 0.25f, 0.55f},
               {1.20f, c - 0.80f, 0.55f},
               {1.72f, c - 0.80f, 0.55f},
               {1.16f, c - 0.30f, -0.72f},
               {1.76f, c - 0.30f, -0.72f},
               {1.22f, c - 0.70f, -0.80f},
               {1.70f, c - 0.70f, -0.80f}},
              Shell);
    t += Drum(0.30f, 0.30f, t.Sides(10), Bone).Turn(0, 0, 90).At(1.98f, c - 0.5f, -0.3f);
    // Gives the middle of barrel i at depth z, on a circle of radius 0.14 round the axis at x 1.46
    // and height c - 0.52. The pivot of "barrels" lies on the same axis, so the bundle spins in
    // place.
    const auto bore = [](int i, float z) {
        const float angle = float(i) * FullTurn / 3;
        return Vec3(1.46f + 0.14f * std::cos(angle), c - 0.52f + 0.14f * std::sin(angle), z);
    };
    t.Begin("barrels", {1.46f, c - 0.52f, 0.5f}, "gun right");
    for (int i = 0; i < 3; ++i) t += Bar(bore(i, 0.5f), bore(i, 1.62f), 0.065f, Gear, 5);
    // A loop of its own, because each Begin opens a new part: within the loop above, the second
    // and third barrel would end up in a muzzle. The muzzles are children of "barrels" and go
    // round with them.
    for (int i = 0; i < 3; ++i) t.Begin("muzzle " + std::to_string(i), bore(i, 1.64f), "barrels");
}

void AddMissilePod(Model& t, float side) {
    constexpr float c = MechChest;
    t.Begin(Sided("pod", side), {side * 0.48f, c + 0.95f, -0.55f}, "turret");
    // The four openings are drawn while the pod still stands upright at the origin, so their
    // places are plain x and y; the turn carries them along. Minus 24 degrees raise the front, and
    // 6 times side turns it outwards.
    Solid pod = Box({0.72f, 0.58f, 1.05f}, Shell).Bevel(0.10f);
    for (const float x : {-0.17f, 0.17f})
        for (const float y : {0.17f, 0.42f}) pod.Decal(Side::Front, Round({x, y}, 0.11f), Acid.Shade(0.75f), 0.012f);
    t += pod.Turn(-24, side * 6, 0).At(side * 0.50f, c + 0.86f, -0.62f);
    // An empty part that marks a place above the pod and in front of its pivot, and moves with it.
    t.Begin(Sided("missile", side), {side * 0.50f, c + 1.35f, -0.05f}, Sided("pod", side));
}

}  // namespace

/// A bird with one huge fist.
void Mech(Model& t) {
    constexpr float h = MechHips, c = MechChest;
    // The first part is there before any Begin and takes the pieces of the hips. Its pivot is set
    // to hip height, or it would turn round another point than the thighs do.
    t.Parts[0].Pivot = {0, h, 0};
    t +=
        Hull(
            Both({{0.42f, h - 0.22f, 0.30f}, {0.34f, h - 0.30f, -0.34f}, {0.50f, h + 0.20f, 0}, {0, h - 0.46f, 0.05f}}),
            Gear) +
        Drum(0.34f, 0.34f, t.Sides(10), Gear).At(0, h + 0.1f, 0);
    for (const float side : {-1.f, 1.f}) AddMechLeg(t, side);
    t.Begin("turret", {0, c - 0.2f, 0});  // turns to the hero
    t += Hull(Both({{0.62f, c - 0.20f, 0.95f},
                    {0.30f, c - 0.42f, 0.80f},
                    {1.02f, c + 0.30f, 0.35f},
                    {0.92f, c + 0.95f, -0.20f},
                    {0.70f, c + 0.20f, -0.95f},
                    {0.5f, c - 0.35f, -0.5f},
                    {0.45f, c + 0.40f, 1.02f}}),
              Shell)
             .Decal(Side::Front,
                    {{-0.56f, c + 0.02f},
                     {-0.44f, c + 0.13f},
                     {0.44f, c + 0.13f},
                     {0.56f, c + 0.02f},
                     {0.2f, c - 0.03f},
                     {-0.2f, c - 0.03f}},
                    Acid, 0.02f);
    t += Hull(Both({{0.50f, c + 0.18f, 1.12f},
                    {0, c + 0.10f, 1.34f},
                    {0.98f, c + 0.66f, 0.52f},
                    {0.62f, c + 1.14f, -0.12f},
                    {0.5f, c + 0.3f, 0.8f},
                    {0.42f, c + 0.66f, 1}}),
              Bone);
    t += Hull(Both({{0.40f, c - 0.26f, 1}, {0, c - 0.36f, 1.28f}, {0.55f, c - 0.18f, 0.7f}, {0, c - 0.55f, 0.72f}}),
              Bone);
    // The armour of the chest has to be complete before this call: afterwards the fist is the open
    // part, and later pieces would move with it.
    AddMechFist(t);
    AddMechGun(t);
    for (const float side : {-1.f, 1.f}) AddMissilePod(t, side);
}

void Turret(Model& t) {
    constexpr float axle = 2.15f;
    t += Lathe({{1.05f, 0.12f}, {0.92f, 0.45f}, {0.52f, 0.80f}, {0.46f, 1}}, 6, Shell);
    for (int i = 0; i < 3; ++i) {  // claws, folded up until it has landed
        // Gives 60, 180 and 300 degrees. Polar wants radians and Turn wants degrees, and both must
        // get the same angle, or the pivot would not lie at the root of its claw. The claws are
        // modelled spread out, with tips at -0.05, just below the ground.
        const float turn = float(i) * 120 + 60;
        t.Begin("claw " + std::to_string(i), Polar(0.60f, engine::Radians(turn), 0.74f));
        t += Hull(Both({{0.26f, 0.55f, 0.55f}, {0.20f, 0.95f, 0.70f}, {0.15f, 0.62f, 1.75f}, {0, 1.22f, 1.30f}}), Bone)
                 .Turn(0, turn, 0);
        t += Hull(Both({{0.14f, 0.74f, 1.55f}, {0.10f, 0.60f, 1.85f}, {0, -0.05f, 2.35f}, {0, 0.2f, 1.9f}}), Shell)
                 .Turn(0, turn, 0);
    }
    t.Begin("cradle", {0, 1, 0});
    t += Box({0.10f, 0.08f, 0.7f}, Acid).At(0.72f, 1.28f, 0).Mirror();
    // The drums sit on the outer faces of the plates at the height of the axle. The sign in the
    // turn lets each point away from the middle, as the same turn on both sides would push one of
    // them inwards.
    for (const float side : {-1.f, 1.f})
        t += SidePlate(
                 {{0.50f, 0.95f}, {0.62f, 1.60f}, {0.30f, 2.55f}, {-0.30f, 2.55f}, {-0.62f, 1.60f}, {-0.50f, 0.95f}},
                 0.20f, Shell)
                 .At(side * 0.60f, 0, 0) +
             Drum(0.26f, 0.14f, t.Sides(10), Bone).Turn(0, 0, -90 * side).At(side * 0.70f, axle, 0);
    t.Begin("barrel", {0, axle, 0}, "cradle");
    t += Box({-0.44f, axle - 0.36f, -0.75f}, {0.44f, axle + 0.36f, 0.85f}, Shell).Bevel(0.12f);
    t += Hull(Both({{0.30f, axle + 0.34f, 0.85f},
                    {0.34f, axle + 0.36f, -0.5f},
                    {0, axle + 0.62f, -0.95f},
                    {0, axle + 0.46f, 0.6f}}),
              Bone);
    // The middle barrel lies 0.25 higher than its neighbours. Depth is left at 0 for the callers
    // to add.
    const auto bore = [](int i) { return Vec3(float(i - 1) * 0.27f, axle + (i == 1 ? 0.13f : -0.12f), 0); };
    for (int i = 0; i < 3; ++i) {
        // Turning by 90 degrees round x makes the height of the profile the depth. From 0.8 the
        // barrel runs 1.12 forward to 1.92, the glowing disc fills it up to 1.94, and the muzzle
        // below is placed at 1.95, free of both.
        t += Lathe({{0.13f, 0}, {0.13f, 0.90f}, {0.165f, 0.92f}, {0.165f, 1.12f}}, t.Sides(8), i == 1 ? Bone : Gear)
                 .Turn(90, 0, 0)
                 .At(bore(i) + Vec3(0, 0, 0.8f));
        t += Drum(0.10f, 0.02f, 6, Acid.Shade(0.7f)).Turn(90, 0, 0).At(bore(i) + Vec3(0, 0, 1.92f));
    }
    for (int i = 0; i < 3; ++i) t.Begin("muzzle " + std::to_string(i), bore(i) + Vec3(0, 0, 1.95f), "barrel");
}

/// A shark with ribs, 250 m long; drones leave between its jaws.
void Carrier(Model& t) {
    Solid hull = Skin({{38, {{4, -9}, {15, -4}, {9, 5}}},
                       {20, {{6, -12}, {23, -3}, {11, 9}}},
                       {-12, {{7, -13}, {26, -2}, {12, 12}}},
                       {-48, {{5, -9}, {19, 0}, {9, 11}}},
                       {-66, {{3, -5}, {11, 1}, {6, 8}}}},
                      Shell);
    // Lightens faces whose normal is within about 57 degrees of straight up, so the back stands
    // out from the flanks.
    hull.Dye(Shell.Shade(1.35f), [](Vec3 normal, Vec3) { return normal.y > 0.55f; });
    const int windows = t.Count(9, 0), ribs = t.Count(6, 3);
    // For the flanks the first coordinate is z and the second is height. Each window is 5 long
    // with a gap of 3.5, so the first spans 22 to 17 and the ninth -46 to -51.
    for (int i = 0; i < windows; ++i)
        hull.Decal(Side::Sides, {22 - 8.5f * i, -5.2f}, {17 - 8.5f * i, -4}, Acid.Shade(0.8f), 0.15f);
    t += hull;
    t += Hull({{8, -5, 40},
               {15, -3, 36},
               {22, -2, 16},
               {10, 6, 36},
               {9, -9, 34},
               {20, -7, 18},
               {10.5f, -4.5f, 78},
               {13, -2, 70},
               {11, -7, 66},
               {17, 1, 42}},
              Shell)
             .Mirror();
    t += Hull({{9.5f, 1, 46},
               {17.5f, 1.5f, 40},
               {23, 3, 14},
               {12, 9, 16},
               {11, 7.5f, 34},
               {10.8f, -3, 84},
               {14, -1.5f, 62}},
              Bone)
             .Mirror();  // jaws
    for (int i = 0; i < ribs; ++i) {
        // Near by, six ribs stand at 12, 0, -12 and on to -48. From afar three stand at 6, -18 and
        // -42, each midway between two of the near ones, so the row keeps its place when the
        // detail changes. The width is greatest at z = -12, where the hull is widest, too: 25
        // there and 21.16 at z = 12.
        const float z = t.IsNear() ? 12 - 12 * i : 6 - 24 * i, w = 25 - std::abs(z + 12) * 0.16f;
        t += Hull({{0, 12.5f, z + 3},
                   {0, 12.5f, z - 3},
                   {w * 0.45f, 11.5f, z + 2.6f},
                   {w * 0.45f, 11.5f, z - 3},
                   {w + 1, -0.5f, z - 1},
                   {w + 1, -0.5f, z - 4},
                   {w + 3.5f, -11, z - 9},
                   {w * 0.5f, 9.5f, z},
                   {w - 1, -2, z}},
                  Bone)
                 .Mirror();
    }
    t += Wing({{{0, 10, -14}, 40, 3.2f}, {{0, 27, -44}, 20, 1.6f}, {{0, 36, -66}, 6, 0.5f}}, Shell);
    t += Wing({{{0, -11, 4}, 44, 3}, {{0, -27, -20}, 18, 1.4f}, {{0, -38, -30}, 4, 0.4f}}, Shell);
    t += Wing({{{16, 0, -40}, 26, 2.2f}, {{40, 7, -66}, 12, 1.2f}, {{50, 13, -84}, 3, 0.3f}}, Shell).Mirror();
    Solid mouth =
        Box({-8.5f, -8, 36}, {8.5f, 4.5f, 39}, Gear).Decal(Side::Front, {-6.8f, -6.5f}, {6.8f, 3}, Acid, 0.2f);
    // The bars get a larger last number than the glow behind them, 0.5 against 0.2, to stand out
    // in front of it.
    for (const float x : {-3.4f, 0.f, 3.4f}) mouth.Decal(Side::Front, {x - 0.5f, -6.5f}, {x + 0.5f, 3}, Gear, 0.5f);
    t += mouth;
    t += Hull(Both({{4, 8.5f, 34}, {5, 10, 16}, {3, 15, 24}, {3.5f, 16, 14}}), Shell)
             .Decal(Side::Front, {{-3.4f, 12.2f}, {-3, 13.6f}, {3, 13.6f}, {3.4f, 12.2f}}, Acid, 0.2f);  // bridge
    // Each engine runs backwards from -63 to -67, one beyond the end of the hull. The glow is
    // narrower by 0.5, so a dark rim stays round it.
    for (const Vec3& engine : {Vec3(7, 3, 3), Vec3(-7, 3, 3), Vec3(0, 5.5f, 2.4f), Vec3(0, -1, 2.4f)})   // x, y, radius
        t += Drum(engine.z, 4, t.Sides(10), Gear).Turn(-90, 0, 0).At(engine.x, engine.y, -63) +
             Drum(engine.z - 0.5f, 0.5f, t.Sides(10), Acid).Turn(-90, 0, 0).At(engine.x, engine.y, -67);
    // Without pieces of its own it marks a place between the jaws, just before the mouth at 39.
    // The carrier's prefab looks it up by this name. Pieces added after it would belong to it and
    // no longer to the hull.
    t.Begin("hangar", {0, -2, 42});
    // From the jaw tips at 84 to the side fins near -84 it is 168 long, which times 1.5 gives
    // about 252.
    Grow(t, 1.5f);
}

void Missile(Model& t) {
    // The test looks at the middle of each face. The long faces from 0.52 to -0.6 have theirs near
    // -0.04 and are dyed, while those of the tip lie above 0.52 and stay bone.
    t += Spindle({{0.75f, 0.02f, 0.02f}, {0.52f, 0.10f, 0.10f}, {-0.6f, 0.10f, 0.10f}}, t.Sides(7), Bone)
             .Dye(Shell, [](Vec3, Vec3 middle) { return middle.z < 0.3f; });
    for (int i = 0; i < 4; ++i)
        t += Sheet({{0, 0.09f, -0.3f}, {0, 0.30f, -0.62f}, {0, 0.09f, -0.6f}}, Bone).Turn(0, 0, float(i) * 90 + 45);
    t += Drum(0.08f, 0.05f, 6, Acid).Turn(-90, 0, 0).At(0, 0, -0.6f);
}

}  // namespace content::foes
