/*
 * Builds the shapes of the aircraft from simple solids, in metres, with y up and the nose towards
 * positive z. Each public function fills the model it is given: what it adds before the first
 * `Begin` is the shell, and each `Begin` opens a named part with the pivot it turns about. Parts
 * are still placed in the coordinates of the whole model, so a pivot and the position of its
 * geometry have to be changed together. The level of detail sets the number of sides and decides
 * whether small things are added.
 */
#include "content/modelling/Inks.h"
#include "content/vehicles/Coachwork.h"
#include "content/vehicles/Vehicles.h"

#include <algorithm>
#include <cmath>

namespace content::vehicles {

using namespace ink;

namespace {

constexpr Ink RedLight(0xFF3020, Finish::TailLamp), GreenLight(0x40FF70, Finish::HeadLamp);

/// Far blades are twice as wide, or they flicker away.
Solid Rotor(int blades, float radius, float chord) {
    // A chord of 0.28 m becomes 0.56 from afar. The thickness grows with the square, from 0.06 to
    // 0.24 m, since a blade seen from the side shows little else.
    const float wide = Detail() == DetailLevel::Near ? 1 : 2;
    Solid rotor = Drum(0.22f, 0.28f, 6, Dark);
    // The tip is dyed before the turn, while the blade still points along z: its end face has its
    // middle at `radius`, the long faces have theirs about halfway. Four blades end up at 20, 110,
    // 200 and 290 degrees.
    for (int i = 0; i < blades; ++i)
        rotor += Box({-chord / 2 * wide, 0.12f, 0.2f}, {chord / 2 * wide, 0.12f + 0.06f * wide * wide, radius}, Dark)
                     .Dye(Ink(0xF2B238), [&](Vec3, Vec3 middle) { return middle.z > radius - 0.01f; })
                     .Turn(0, 360.f * float(i) / float(blades) + 20, 0);
    return rotor;
}

// The height of the wheel's centre serves as its radius too, so the tyre touches the ground at y =
// 0. The drum is turned to lie along x, then shifted by half its width to sit centred on the leg.
Solid Gear(Vec3 from, Vec3 wheel, float thick, float width, int sides) {
    return Bar(from, wheel, thick, Dark) +
           Drum(wheel.y, width, sides, Rubber).Turn(0, 0, 90).At(wheel + Vec3(width / 2, 0, 0));
}

// Height of the fuselage's axis. Body, wings, engines and fans are measured from it, so they move
// together; the wheels are not, as they stand on the ground.
constexpr float AirlinerMiddle = 4;

// Each row is a cut: z, half width, half height, height of its middle. Towards the tail the middle
// rises while the cut shrinks, so the back stays nearly level (5.95 m, then 5.94) and the belly
// climbs from 2.05 to 3.30 m.
Solid AirlinerBody(const Model& t) {
    constexpr float y = AirlinerMiddle, radius = 1.95f;
    Solid body = Spindle({{19, 0.12f, 0.12f, y - 0.75f},
                          {18.2f, 0.80f, 0.74f, y - 0.55f},
                          {16.8f, 1.45f, 1.42f, y - 0.25f},
                          {14.8f, radius, radius, y},
                          {-6.5f, radius, radius, y},
                          {-13.5f, 1.30f, 1.32f, y + 0.62f},
                          {-19.2f, 0.25f, 0.32f, y + 1.45f}},
                         t.Sides(14), White)
                     .Smooth(40);
    // It goes by the middle of a face: those from -13.5 to -19.2 have theirs near -16.4 and are
    // painted, those before them near -10 and stay white. A limit between these two values gives
    // the same result.
    body.Dye(Paint, [](Vec3, Vec3 middle) { return middle.z < -13.4f; });
    // On the sides a decal's points are z and height, on the front x and height.
    body.Decal(Side::Sides, {13.6f, y + 0.40f}, {-9, y + 0.78f}, Cabin, 0.02f);
    body.Decal(Side::Sides, {{16.4f, y + 0.35f}, {15.4f, y + 0.95f}, {14.9f, y + 0.95f}, {15.3f, y + 0.35f}}, Pane,
               0.02f);
    body.Decal(Side::Front, {-1.1f, y + 0.38f}, {1.1f, y + 0.98f}, Pane, 0.02f);
    body.Decal(Side::Sides, {18.5f, y - 0.62f}, {-13.4f, y - 0.40f}, Paint, 0.02f);
    if (t.IsNear())
        for (const float z : {13.9f, -9.6f})
            body.Decal(Side::Sides, {z, y - 0.55f}, {z - 0.85f, y + 1.2f}, Steel, 0.025f);
    return body;
}

// Each fan is a part of its own, so that it can turn about its own axis; mirroring one would leave
// both in the same part. Call it when the shell is complete, because what is added afterwards goes
// to the last fan.
void AddFans(Model& t) {
    constexpr float y = AirlinerMiddle - 2.15f;
    for (const float side : {-1.f, 1.f}) {
        t.Begin(side < 0 ? "fan left" : "fan right", {side * 6, y, 5.22f});
        for (int i = 0; i < 8; ++i)
            t += Sheet({{0, 0.12f, 0}, {-0.18f, 0.95f, 0}, {0.22f, 0.95f, 0.06f}}, Steel.Shade(0.8f))
                     .Turn(0, 0, float(i) * 45)
                     .At(side * 6, y, 5.24f);
    }
}

}  // namespace

void Airliner(Model& t) {
    constexpr float y = AirlinerMiddle;
    t += AirlinerBody(t);
    // From root to tip. The root at 1.2 m lies inside the fuselage, so no gap shows; the last cut
    // goes 0.6 m out but 1.55 m up and forms the winglet.
    t += Wing({{{1.2f, y - 1.25f, 4.6f}, 7.4f, 0.95f},
               {{6.4f, y - 0.85f, 1.2f}, 4.4f, 0.55f},
               {{17, y + 0.05f, -5}, 1.7f, 0.22f},
               {{17.6f, y + 1.6f, -6.2f}, 0.9f, 0.12f}},
              Steel)
             .Mirror();
    t += Wing({{{0.6f, y + 0.95f, -14.2f}, 3.4f, 0.35f}, {{6.4f, y + 1.35f, -17.2f}, 1.5f, 0.14f}}, Steel).Mirror();
    t += Wing({{{0, y + 1.5f, -11.8f}, 6.4f, 0.45f}, {{0, y + 8.2f, -17.4f}, 2.6f, 0.22f}}, Paint);
    t += Box({0.7f, 0.22f, 0.5f}, Beacon).At(0, y - 2.12f, 0);
    // Red on the left wing and green on the right, as aircraft carry them. Two boxes, because
    // mirroring would repeat the colour.
    t += Box({0.3f, 0.16f, 0.3f}, RedLight).At(-17.3f, y + 0.1f, -5.6f) +
         Box({0.3f, 0.16f, 0.3f}, GreenLight).At(17.3f, y + 0.1f, -5.6f);
    // The dark disc closes the intake just behind its rim. From afar it stands in for the fan,
    // whose blades turn 5 cm before it.
    for (const float side : {-1.f, 1.f}) {  // engines
        t += Spindle({{5.2f, 1.05f, 1.05f}, {4.4f, 1.22f, 1.22f}, {2.4f, 1.12f, 1.12f}, {0.6f, 0.62f, 0.62f}},
                     t.Sides(12), Paint)
                 .Smooth(40)
                 .At(side * 6, y - 2.15f, 0);
        t += Box({0.3f, 1.1f, 3.2f}, Steel).At(side * 6, y - 1.5f, 2) +
             Drum(0.92f, 0.02f, 10, Dark).Turn(90, 0, 0).At(side * 6, y - 2.15f, 5.19f);
    }
    if (t.IsNear()) AddFans(t);
    t.Begin("gear", {0, y - 1.6f, 0});  // hidden in flight
    // The leg starts 2.4 m above the wheel's centre. For the nose wheel that is 2.85 m, well
    // inside the belly, whose underside is at 2.05 m.
    for (const Vec3& wheel : {Vec3(0, 0.45f, 13.5f), Vec3(2.6f, 0.6f, -1.6f), Vec3(-2.6f, 0.6f, -1.6f)})
        t += Gear(wheel + Vec3(0, 2.4f, 0), wheel, 0.11f, 0.9f, t.Sides(10));
}

void PropellerPlane(Model& t) {
    constexpr float y = 1.35f;
    // Over the cabin the half height grows to 0.84 and the middle rises by 0.26, so the belly
    // stays level near y - 0.58 and the roof comes up to y + 1.10, just where the wing is
    // attached.
    Solid body = Spindle({{2.75f, 0.34f, 0.36f, y},
                          {2.45f, 0.50f, 0.48f, y},
                          {1.35f, 0.58f, 0.56f, y + 0.02f},
                          {0.90f, 0.60f, 0.84f, y + 0.26f},
                          {-0.60f, 0.58f, 0.82f, y + 0.26f},
                          {-1.5f, 0.42f, 0.50f, y + 0.08f},
                          {-4.9f, 0.10f, 0.16f, y + 0.22f}},
                         t.Sides(8), White);
    body.Decal(Side::Front, {-0.5f, y + 0.42f}, {0.5f, y + 0.98f}, Pane);
    body.Decal(Side::Sides, {{0.98f, y + 0.34f}, {0.74f, y + 0.92f}, {-0.50f, y + 0.92f}, {-1.15f, y + 0.40f}}, Pane);
    body.Decal(Side::Sides, {{2.7f, y - 0.06f}, {2.7f, y + 0.14f}, {-4.9f, y + 0.30f}, {-4.9f, y + 0.12f}}, Paint,
               0.012f);
    t += body;
    t += Wing({{{0, y + 1.10f, 0.92f}, 1.62f, 0.22f},
               {{3.2f, y + 1.14f, 0.92f}, 1.60f, 0.20f},
               {{5.5f, y + 1.24f, 0.70f}, 1.05f, 0.10f}},
              Paint)
             .Mirror();
    // The struts end inside the wing, which is 0.2 m thick and has its middle near y + 1.14 there.
    t += Bar({0.5f, y - 0.28f, 0.45f}, {2.9f, y + 1.06f, 0.35f}, 0.05f, White).Mirror();
    t += Wing({{{0.05f, y + 0.28f, -4}, 1, 0.12f}, {{1.75f, y + 0.30f, -4.25f}, 0.65f, 0.07f}}, Paint).Mirror();
    t += Wing({{{0, y + 0.2f, -3.7f}, 1.35f, 0.12f}, {{0, y + 1.45f, -4.45f}, 0.72f, 0.07f}}, Paint) +
         Box({0.16f, 0.10f, 0.16f}, Beacon).At(0, y + 1.45f, -4.8f);
    // The legs start at three tenths of the wheel's distance from the middle, still within the
    // fuselage; the nose wheel's leg is upright.
    for (const Vec3& wheel : {Vec3(1.05f, 0.24f, 0.35f), Vec3(-1.05f, 0.24f, 0.35f), Vec3(0, 0.2f, 2.05f)})
        t += Gear({wheel.x * 0.3f, y - 0.38f, wheel.z}, wheel, 0.05f, 0.16f, t.Sides(10));
    // The spinner belongs to this part and turns with the blades. They are built around the height
    // 0 and then raised to the pivot's. The lower tip clears the ground by 0.37 m.
    t.Begin("propeller", {0, y, 2.86f});
    t += Spindle({{2.75f, 0.20f, 0.20f}, {3.12f, 0.03f, 0.03f}}, 6, Paint).At(0, y, 0);
    for (const float side : {-1.f, 1.f})
        t += Wing({{{0, side * 0.08f, 2.92f}, 0.10f, 0.18f}, {{0, side * 0.98f, 2.92f}, 0.05f, 0.10f}}, Dark)
                 .At(0, y, 0);
}

void Helicopter(Model& t) {
    constexpr float y = 1.35f;
    Solid body = Spindle({{2.55f, 0.18f, 0.20f, y - 0.18f},
                          {2.20f, 0.58f, 0.62f, y - 0.10f},
                          {1.30f, 0.88f, 0.92f, y + 0.06f},
                          {0.1f, 0.92f, 0.98f, y + 0.12f},
                          {-1, 0.74f, 0.80f, y + 0.24f},
                          {-2.1f, 0.30f, 0.34f, y + 0.48f},
                          {-6.2f, 0.13f, 0.15f, y + 0.72f}},
                         t.Sides(10), Paint);
    body.Decal(Side::Front, {{-0.86f, y - 0.12f}, {-0.66f, y + 0.78f}, {0.66f, y + 0.78f}, {0.86f, y - 0.12f}}, Pane);
    body.Decal(Side::Sides, {{2.05f, y - 0.22f}, {1.25f, y + 0.74f}, {0.72f, y + 0.80f}, {0.72f, y - 0.28f}}, Pane);
    body.Decal(Side::Sides, {0.60f, y - 0.10f}, {-0.45f, y + 0.80f}, Pane);
    body.Decal(Side::Sides, {{1.9f, y - 0.48f}, {1.9f, y - 0.32f}, {-6.2f, y + 0.74f}, {-6.2f, y + 0.62f}}, Trim,
               0.012f);
    t += body;
    t += Hull({{-0.40f, y + 0.95f, 0.7f},
               {0.40f, y + 0.95f, 0.7f},
               {-0.42f, y + 0.9f, -1.3f},
               {0.42f, y + 0.9f, -1.3f},
               {-0.24f, y + 1.36f, 0.25f},
               {0.24f, y + 1.36f, 0.25f},
               {-0.24f, y + 1.30f, -0.9f},
               {0.24f, y + 1.30f, -0.9f}},
              Trim) +
         Drum(0.10f, 0.34f, 5, Dark).At(0, y + 1.3f, -0.15f);
    t += Wing({{{0, y + 0.55f, -5.55f}, 1, 0.10f}, {{0, y + 1.85f, -6.30f}, 0.60f, 0.07f}}, Trim);
    t += Wing({{{0, y + 0.6f, -5.9f}, 0.7f, 0.08f}, {{0, y + 0.02f, -6.35f}, 0.4f, 0.05f}}, Trim);
    t += Wing({{{0.1f, y + 0.66f, -4.5f}, 0.62f, 0.07f}, {{1.05f, y + 0.66f, -4.6f}, 0.45f, 0.05f}}, Trim).Mirror();
    // The tube has a radius of 0.05 m and runs at that height, so the skids rest on the ground;
    // the front end bends up.
    t += Tube({{1, 0.16f, 2}, {1, 0.05f, 1.7f}, {1, 0.05f, -1.5f}}, {0.05f}, 4, Dark).Mirror();  // skids
    t += Bar({1, 0.05f, 1}, {0.45f, y - 0.72f, 0.85f}, 0.035f, Dark).Mirror() +
         Bar({1, 0.05f, -0.8f}, {0.45f, y - 0.62f, -0.7f}, 0.035f, Dark).Mirror();
    t += Box({0.2f, 0.12f, 0.2f}, Beacon).At(0, y - 0.98f, 0);
    // The pivot lies 6 cm above the hub's foot. For a turn about the upright axis x and z matter,
    // and those are the same.
    t.Begin("rotor", {0, y + 1.62f, -0.15f});
    t += Rotor(4, 5.4f, 0.28f).At(0, y + 1.56f, -0.15f);
    // Pivot and blades share this point, so the two crossed bars turn about their own middle. At
    // 0.20 m to the side they pass clear of the fin.
    const Vec3 tail(0.20f, y + 1.05f, -6.15f);
    t.Begin("tail rotor", tail);
    t += Box({-0.05f, -0.85f, -0.08f}, {0.05f, 0.85f, 0.08f}, Dark).At(tail) +
         Box({-0.04f, -0.08f, -0.85f}, {0.04f, 0.08f, 0.85f}, Dark).At(tail);
}

namespace {

// Reference height for the body and for all that SwatHelicopter attaches to it.
constexpr float SwatMiddle = 1.9f;
constexpr Ink SwatHull(0x30343E, Finish::Coat), SwatBand(0xE9B43A, Finish::Coat);

Solid SwatBody(bool near) {
    constexpr float y = SwatMiddle;
    const Coachwork form{
        .Top = {{4.6f, y - 0.5f},
                {4.2f, y + 0.1f},
                {3.1f, y + 0.55f},
                {2, y + 1.25f},
                {-2, y + 1.30f},
                {-3.4f, y + 0.95f},
                {-9.2f, y + 1}},
        .Edge = {{4.6f, 0.30f}, {4.2f, 0.55f}, {2, 0.86f}, {-2, 0.84f}, {-3.4f, 0.36f}, {-9.2f, 0.14f}},
        .Belt = {{4.6f, y - 0.65f},
                 {4, y - 0.05f},
                 {2, y + 0.45f},
                 {-2.2f, y + 0.5f},
                 {-3.4f, y + 0.7f},
                 {-9.2f, y + 0.8f}},
        .Plan = {{4.6f, 0.42f}, {4, 0.95f}, {2.4f, 1.22f}, {-2.1f, 1.22f}, {-3.5f, 0.52f}, {-9.2f, 0.22f}},
        .Waist = y - 0.15f,
        .Sill = y - 0.95f};
    // Behind the cabin the underside is lifted: at z = -3.1 by (3.1 - 2.1) * 0.85 = 0.85 m, from
    // -3.6 on by a steady 1.3 m. Points already higher stay where they are, so the roof keeps its
    // line. This comes before the decals, which have to lie on the final skin.
    Solid body = form.Body(SwatHull).Map([](Vec3 p) {  // the tail boom rises
        constexpr float belly = -2.1f, boom = -3.6f;
        if (p.z < belly) p.y = std::max(p.y, y - 0.95f + (p.z > boom ? (belly - p.z) * 0.85f : 1.3f));
        return p;
    });
    form.AddScreen(body, Side::Front, 3.1f, 2, 0.05f);
    body.Decal(Side::Front, {{-0.62f, y + 0.12f}, {-0.74f, y + 0.50f}, {0.74f, y + 0.50f}, {0.62f, y + 0.12f}}, Pane);
    form.AddSideGlass(body, 2.95f, 1.65f, 0.02f, 0.12f);
    // A dark panel on the skin, not a hole: the body stays closed.
    body.Decal(Side::Sides, {1.35f, y - 0.75f}, {-1.15f, y + 0.98f}, Dark.Shade(0.45f), 0.012f);  // open door
    body.Decal(Side::Sides, {-1.3f, y - 0.30f}, {-9, y + 0.02f}, SwatBand, 0.010f);
    if (!near) return body;
    body.Decal(Side::Sides, {3.6f, y - 0.62f}, {1.4f, y - 0.50f}, SwatBand, 0.010f);
    // The two sides are seen from opposite directions, so the number starts at the other end of
    // the same stretch, -3.4 or -4.3, and runs with the opposite sign.
    AddNumber(body, Side::Right, "07", {-3.4f, y + 0.62f}, 0.50f, SwatBand, -1);
    AddNumber(body, Side::Left, "07", {-4.3f, y + 0.62f}, 0.50f, SwatBand, 1);
    return body;
}

}  // namespace

void SwatHelicopter(Model& t) {
    constexpr float y = SwatMiddle;
    t += SwatBody(t.IsNear());
    t += Hull({{-0.8f, y + 1.2f, 1.5f},
               {0.8f, y + 1.2f, 1.5f},
               {-0.85f, y + 1.2f, -2.6f},
               {0.85f, y + 1.2f, -2.6f},
               {-0.50f, y + 1.85f, 0.7f},
               {0.50f, y + 1.85f, 0.7f},
               {-0.50f, y + 1.80f, -2},
               {0.50f, y + 1.80f, -2}},
              SwatHull.Shade(0.85f));
    t +=
        Spindle({{1.7f, 0.30f, 0.28f, y + 1.50f}, {-2.3f, 0.30f, 0.28f, y + 1.50f}}, 6, Dark).At(0.62f, 0, 0).Mirror() +
        Drum(0.18f, 0.5f, 5, Steel).At(0, y + 1.75f, -0.4f);
    t += Wing({{{0, y + 0.6f, -8}, 1.9f, 0.20f}, {{0, y + 2.8f, -9.3f}, 1.1f, 0.12f}}, SwatHull);
    t += Wing({{{0.1f, y + 0.95f, -8.2f}, 1.1f, 0.14f}, {{1.7f, y + 0.95f, -8.5f}, 0.8f, 0.08f}}, SwatBand).Mirror();
    t += Wing({{{1.1f, y - 0.25f, 0.9f}, 1.3f, 0.16f}, {{2.4f, y - 0.35f, 0.7f}, 1, 0.12f}}, SwatHull).Mirror();
    // Two pods below the stub wings. The muzzle further down lies on the axis of the right one.
    t += Spindle({{1.5f, 0.26f, 0.26f, y - 0.62f}, {-0.7f, 0.26f, 0.26f, y - 0.62f}}, 6, Dark).At(2.15f, 0, 0).Mirror();
    for (const Vec3& wheel : {Vec3(0, 0.3f, 3.2f), Vec3(1.15f, 0.34f, -1.5f), Vec3(-1.15f, 0.34f, -1.5f)})
        t += Gear({wheel.x * 0.8f, y - 0.8f, wheel.z}, wheel, 0.07f, 0.26f, 8);
    t += Box({0.5f, 0.16f, 0.3f}, Ink(0x2A6BFF, Finish::BlinkB)).At(0, y - 1.1f, 1.6f) +
         Box({0.3f, 0.14f, 0.3f}, Beacon).At(0, y + 2.75f, -9.9f);
    t += Spindle({{4.35f, 0.20f, 0.20f, y - 1.02f}, {4, 0.12f, 0.12f, y - 1.02f}}, 6, Lamp);
    t.Begin("rotor", {0, y + 2.35f, -0.4f});
    t += Rotor(5, 7.8f, 0.42f).At(0, y + 2.20f, -0.4f);
    t.Begin("tail rotor", {0.30f, y + 2.2f, -9.4f});
    // Each blade reaches from the hub outward, so four are needed for a full cross. They turn
    // about x, and the 2 cm between pivot and blades lie along that axis.
    for (int i = 0; i < 4; ++i)
        t += Box({-0.05f, 0, -0.11f}, {0.05f, 1.35f, 0.11f}, Dark).Turn(float(i) * 90, 0, 0).At(0.32f, y + 2.2f, -9.4f);
    // This part and the next have no geometry. They mark places that can be found by name.
    t.Begin("rope anchor", {1.5f, y + 0.9f, 0.1f});
    // On the pod's axis, 0.1 m in front of its end at z = 1.5. Move it along with the pod.
    t.Begin("muzzle", {2.15f, y - 0.62f, 1.6f});
}

void Airship(Model& t) {
    constexpr float y = 11;
    // Kept, because the stripes below have to count with the same number as the hull was made
    // with.
    const int sides = t.Sides(12);
    Solid body = Spindle({{27, 0.3f, 0.3f, y},
                          {24.5f, 3.4f, 3.4f, y},
                          {18, 6, 6, y},
                          {6, 7.2f, 7.2f, y},
                          {-8, 6.6f, 6.6f, y},
                          {-20, 3.6f, 3.6f, y},
                          {-27, 0.5f, 0.5f, y}},
                         sides, White)
                     .Smooth(36);
    // The faces follow each other ring by ring, so the remainder is the place around the hull.
    // With 12 sides places 0, 3, 6 and 9 are painted: four stripes from end to end. The last two
    // faces are left out; adding 2 on the left avoids an unsigned underflow on a short list.
    for (size_t i = 0; i + 2 < body.Faces.size(); ++i)
        if (i % size_t(sides) % 3 == 0) body.Faces[i].Ink = Paint;
    t += body;
    // The fins are turned about the axis at height 0 and raised afterwards; the other way round
    // they would swing about the ground. Starting at 45 degrees gives an X, with the roots hidden
    // in the hull.
    for (int i = 0; i < 4; ++i)
        t += Wing({{{0, 2.2f, -17.5f}, 8, 0.7f}, {{0, 8.4f, -21.5f}, 4.6f, 0.3f}}, Paint)
                 .Turn(0, 0, float(i) * 90 + 45)
                 .At(0, y, 0);
    // The roof at 4.4 m reaches into the hull, whose lowest point is at 3.8 m.
    Solid cabin = Box({-1.5f, 1.6f, -4}, {1.5f, 4.4f, 5.5f}, Dark.Shade(1.3f)).Bevel(0.6f, {0, -1, 0.4f});
    cabin.Decal(Side::Sides, {4.8f, 2.9f}, {-3.4f, 3.8f}, Cabin);
    cabin.Decal(Side::Front, {-1.1f, 2.8f}, {1.1f, 3.8f}, Pane);
    t += cabin + Spindle({{1.6f, 0.7f, 0.7f, 5.2f}, {-1.6f, 0.5f, 0.5f, 5.2f}}, 8, Paint).At(5.6f, 0, -2).Mirror();
    t += Box({2.4f, 0.2f, 1}, Dark).At(4.6f, 5.1f, -2).Mirror() + Box({0.5f, 0.4f, 0.5f}, Beacon).At(0, 1.3f, 0);
    // Behind the engines, which end at z = -3.6. Each is a part with its pivot in its own middle.
    for (const float side : {-1.f, 1.f}) {
        t.Begin(side < 0 ? "propeller left" : "propeller right", {side * 5.6f, 5.2f, -3.8f});
        t += Box({-0.16f, -1.7f, -0.08f}, {0.16f, 1.7f, 0.08f}, Dark).Turn(0, 0, 30).At(side * 5.6f, 5.2f, -3.8f);
    }
}

}  // namespace content::vehicles
