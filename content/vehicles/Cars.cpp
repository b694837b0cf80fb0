/*
 * Turns tables of measurements into car models. Each design pairs the profiles of a body with the
 * places of its glass, lamps and grille, and one shared Build makes shell, decals, wheels and
 * light beams from them. The functions at the end call Build first and then decorate the shell
 * through t.Parts[0].Form, because by then Build has opened a later part. In the tables z falls
 * from nose to tail, x counts from the centre line and y from the road. Small things such as
 * handles and mirrors are added only when t.IsNear().
 */
#include "content/modelling/Inks.h"
#include "content/vehicles/Coachwork.h"
#include "content/vehicles/Vehicles.h"

#include <algorithm>

namespace content::vehicles {

using namespace ink;

namespace {

constexpr Ink Plate(0xF4F4EE);

/// A car: its coachwork, and where glass and lamps sit on it.
struct CarDesign {
    Coachwork Form;
    Vec2 Windscreen, RearWindow;  ///< From the lower to the upper station, and from the upper to the lower one.
    std::vector<Vec2> Windows;    ///< Of the sides, front and back.
    std::vector<Vec2> HeadLamp, BackLamp;  ///< Of the right side.
    Vec4 Grille;                           ///< Half width below and above, lower and upper edge.

    // The shell gets its decals and trim before it is added to t, and wheels and beams come last
    // because they can open parts of their own. That order makes the shell part 0, which the
    // callers below rely on.
    void Build(Model& t, Ink body, Ink roof) const {
        Solid car = Form.Body(body);
        // With equal inks there is nothing to repaint. Otherwise a face counts as roof if it looks
        // mostly upward, lies between the upper edges of both screens and is at most 0.10 lower
        // than the roof at the rear one. For the hatchback that means z from -1.42 to 0.42 and y
        // above 1.46 - 0.10 = 1.36.
        if (roof.Color != body.Color || roof.Finish != body.Finish)
            car.Dye(roof, [&](Vec3 normal, Vec3 middle) {
                return normal.y > 0.75f && middle.y > On(Form.Top, RearWindow.x) - 0.10f && middle.z < Windscreen.y &&
                       middle.z > RearWindow.x;
            });
        Form.AddScreen(car, Side::Front, Windscreen.x, Windscreen.y);
        // AddScreen wants the lower station first, but RearWindow is stored from the upper to the
        // lower one, so its values go in swapped.
        Form.AddScreen(car, Side::Back, RearWindow.y, RearWindow.x);
        for (const Vec2& window : Windows) Form.AddSideGlass(car, window.x, window.y);
        AddPair(car, Side::Front, HeadLamp, Lamp);
        AddPair(car, Side::Back, BackLamp, TailLamp);
        // The corners run up the left edge and down the right one. On the sedan the grille is 0.48
        // wide at height 0.40 and 0.60 wide at height 0.54.
        car.Decal(Side::Front,
                  {{-Grille.x, Grille.z}, {-Grille.y, Grille.w}, {Grille.y, Grille.w}, {Grille.x, Grille.z}}, Dark,
                  0.007f);
        if (t.IsNear()) AddTrim(car, body);
        t += car;
        // The front axle sets the track for both axles. Half the wheel width is 0.115, so with
        // 0.12 taken off, the outer face of a front wheel stays 0.005 inside the widest line of
        // the body.
        Form.AddWheels(t, On(Form.Plan, Form.Wheels[0].x) - 0.12f, 0.23f);
        AddBeams(t, Form.Top[0].x, 0.7f);
    }

    /// Plate, bumpers, handles and mirrors.
    void AddTrim(Solid& car, Ink body) const {
        // Needs at least one side window, since the mirror sits 0.06 behind the front edge of the
        // first one.
        const float sill = Form.Sill, mirror = Windows[0].x - 0.06f;
        car.Decal(Side::Back, {-0.26f, sill + 0.27f}, {0.26f, sill + 0.39f}, Plate, 0.012f);
        car.Decal(Side::Front, {-0.95f, sill}, {0.95f, sill + 0.11f}, Dark, 0.008f);
        car.Decal(Side::Back, {-0.95f, sill}, {0.95f, sill + 0.13f}, Dark, 0.008f);
        for (const Vec2& window : Windows) {
            // The handle is centred four fifths of the way back along its window. For the sedan's
            // front window this gives 0.78 - 0.8 * 1.06 = -0.068, and the handle follows the belt
            // just below the glass.
            const float z = engine::Lerp(window.x, window.y, 0.80f), y = On(Form.Belt, z);
            car.Decal(Side::Sides, {z + 0.10f, y - 0.10f}, {z - 0.10f, y - 0.065f}, Dark.Shade(1.4f));
        }
        // Only the side with positive x is placed; Mirror adds the other one.
        car += Box({0.17f, 0.12f, 0.09f}, body)
                   .Bevel(0.03f, engine::Forward)
                   .At(On(Form.Plan, mirror) + 0.045f, On(Form.Belt, mirror) + 0.03f, mirror)
                   .Mirror();
    }
};

// Both screens begin and end at stations that also occur in Top, here 0.98, 0.18, -0.78 and -1.55,
// so the glass lies on one straight slope. Move them together. Taxi and police car use this design
// too, and their decals and roof lights are placed by its measurements.
const CarDesign SedanDesign{
    .Form = {.Top = {{2.30f, 0.66f},
                     {2.12f, 0.76f},
                     {0.98f, 0.92f},
                     {0.18f, 1.38f},
                     {-0.78f, 1.40f},
                     {-1.55f, 1.04f},
                     {-2.20f, 1.01f},
                     {-2.32f, 0.92f}},
             .Edge = {{2.3f, 0.52f},
                      {2.1f, 0.68f},
                      {0.98f, 0.70f},
                      {0.18f, 0.60f},
                      {-0.78f, 0.59f},
                      {-1.55f, 0.66f},
                      {-2.32f, 0.60f}},
             .Belt = {{2.3f, 0.62f}, {1, 0.87f}, {-1.6f, 0.95f}, {-2.3f, 0.88f}},
             .Plan = {{2.30f, 0.64f}, {2.12f, 0.86f}, {1.4f, 0.92f}, {-1.4f, 0.92f}, {-2.2f, 0.85f}, {-2.32f, 0.74f}},
             .Waist = 0.73f,
             .Sill = 0.21f,
             .Wheels = {{1.42f, 0.34f}, {-1.36f, 0.34f}}},
    .Windscreen = {0.98f, 0.18f},
    .RearWindow = {-0.78f, -1.55f},
    .Windows = {{0.78f, -0.28f}, {-0.36f, -1.28f}},
    .HeadLamp = {{0.36f, 0.57f}, {0.36f, 0.64f}, {0.92f, 0.71f}, {0.92f, 0.57f}},
    .BackLamp = {{0.44f, 0.74f}, {0.44f, 0.86f}, {0.95f, 0.88f}, {0.95f, 0.72f}},
    .Grille = {0.24f, 0.30f, 0.40f, 0.54f}};

// The roof falls from 1.46 to 1.02 within 0.40 at the tail, and the rear window takes up that
// slope. Its upper station, -1.42, is also where the contrasting roof colour ends.
const CarDesign HatchbackDesign{
    .Form = {.Top = {{1.92f, 0.72f},
                     {1.80f, 0.84f},
                     {1.05f, 1},
                     {0.42f, 1.46f},
                     {-0.25f, 1.52f},
                     {-1.42f, 1.46f},
                     {-1.82f, 1.02f},
                     {-1.92f, 0.90f}},
             .Edge = {{1.92f, 0.46f},
                      {1.8f, 0.62f},
                      {1.05f, 0.66f},
                      {0.42f, 0.57f},
                      {-1.42f, 0.56f},
                      {-1.82f, 0.64f},
                      {-1.92f, 0.56f}},
             .Belt = {{1.9f, 0.68f}, {1, 0.93f}, {-1.9f, 0.98f}},
             .Plan = {{1.92f, 0.56f}, {1.78f, 0.79f}, {1.2f, 0.86f}, {-1.3f, 0.86f}, {-1.80f, 0.80f}, {-1.92f, 0.68f}},
             .Waist = 0.74f,
             .Sill = 0.20f,
             .Wheels = {{1.22f, 0.33f}, {-1.24f, 0.33f}}},
    .Windscreen = {1.05f, 0.42f},
    .RearWindow = {-1.42f, -1.82f},
    .Windows = {{0.86f, -0.20f}, {-0.28f, -1.32f}},
    .HeadLamp = CircleAt({0.58f, 0.68f}, 0.125f),
    .BackLamp = {{0.56f, 0.70f}, {0.56f, 0.98f}, {0.84f, 0.98f}, {0.84f, 0.70f}},
    .Grille = {0.30f, 0.26f, 0.36f, 0.46f}};

// The third pair of windows needs no code of its own, as Build and AddTrim loop over the list. It
// does get a handle like the others.
const CarDesign OffRoaderDesign{
    .Form = {.Top = {{2.34f, 0.86f},
                     {2.20f, 1},
                     {1.16f, 1.10f},
                     {0.50f, 1.66f},
                     {-0.30f, 1.74f},
                     {-1.95f, 1.69f},
                     {-2.28f, 1.14f},
                     {-2.36f, 1.02f}},
             .Edge = {{2.34f, 0.62f},
                      {2.2f, 0.76f},
                      {1.16f, 0.76f},
                      {0.50f, 0.67f},
                      {-1.95f, 0.66f},
                      {-2.28f, 0.74f},
                      {-2.36f, 0.70f}},
             .Belt = {{2.3f, 0.82f}, {1.1f, 1.04f}, {-2.3f, 1.10f}},
             .Plan = {{2.34f, 0.74f}, {2.20f, 0.90f}, {1.5f, 0.96f}, {-1.5f, 0.96f}, {-2.26f, 0.92f}, {-2.36f, 0.82f}},
             .Waist = 0.90f,
             .Sill = 0.28f,
             .Wheels = {{1.46f, 0.40f}, {-1.42f, 0.40f}}},
    .Windscreen = {1.16f, 0.50f},
    .RearWindow = {-1.95f, -2.28f},
    .Windows = {{0.98f, -0.12f}, {-0.20f, -1.10f}, {-1.18f, -1.86f}},
    .HeadLamp = {{0.50f, 0.70f}, {0.50f, 0.83f}, {0.94f, 0.86f}, {0.94f, 0.70f}},
    .BackLamp = {{0.66f, 0.80f}, {0.66f, 1.12f}, {0.95f, 1.12f}, {0.95f, 0.80f}},
    .Grille = {0.44f, 0.46f, 0.50f, 0.82f}};

// The single window runs from 0.62 to -0.95 and so passes the roof points at -0.08 and -0.72,
// which AddSideGlass takes into its outline. The rear wheels are larger than the front ones;
// arches and axle heights follow from each radius.
const CarDesign SportsCarDesign{.Form = {.Top = {{2.26f, 0.50f},
                                                 {2.02f, 0.62f},
                                                 {0.86f, 0.84f},
                                                 {-0.08f, 1.19f},
                                                 {-0.72f, 1.19f},
                                                 {-1.70f, 0.93f},
                                                 {-2.16f, 0.90f},
                                                 {-2.26f, 0.82f}},
                                         .Edge = {{2.26f, 0.60f},
                                                  {2, 0.74f},
                                                  {0.86f, 0.72f},
                                                  {-0.08f, 0.56f},
                                                  {-0.72f, 0.54f},
                                                  {-1.70f, 0.66f},
                                                  {-2.26f, 0.72f}},
                                         .Belt = {{2.2f, 0.47f}, {0.8f, 0.78f}, {-1.7f, 0.88f}, {-2.2f, 0.84f}},
                                         .Plan = {{2.26f, 0.70f},
                                                  {2.04f, 0.90f},
                                                  {1.38f, 0.97f},
                                                  {0.2f, 0.92f},
                                                  {-1.36f, 0.98f},
                                                  {-2.16f, 0.92f},
                                                  {-2.26f, 0.84f}},
                                         .Waist = 0.64f,
                                         .Sill = 0.15f,
                                         .Wheels = {{1.40f, 0.34f}, {-1.36f, 0.36f}}},
                                .Windscreen = {0.86f, -0.08f},
                                .RearWindow = {-0.72f, -1.70f},
                                .Windows = {{0.62f, -0.95f}},
                                .HeadLamp = {{0.52f, 0.44f}, {0.50f, 0.49f}, {0.96f, 0.62f}, {0.94f, 0.50f}},
                                .BackLamp = {{0.20f, 0.74f}, {0.20f, 0.79f}, {0.95f, 0.80f}, {0.95f, 0.72f}},
                                .Grille = {0.62f, 0.46f, 0.19f, 0.33f}};

// Top drops from 1.76 to 1.16 within 0.16 behind the cab, while Edge widens from 0.67 to 0.84 for
// the bed. The two stations must stay more than 0.07 apart, or Body would skip the second and blur
// the step.
const CarDesign PickupDesign{
    .Form = {.Top = {{2.66f, 0.92f},
                     {2.54f, 1.08f},
                     {1.42f, 1.17f},
                     {0.84f, 1.74f},
                     {0.10f, 1.80f},
                     {-0.50f, 1.76f},
                     {-0.66f, 1.16f},
                     {-2.60f, 1.14f},
                     {-2.68f, 1.08f}},
             .Edge = {{2.66f, 0.66f},
                      {2.5f, 0.78f},
                      {1.42f, 0.76f},
                      {0.84f, 0.68f},
                      {-0.50f, 0.67f},
                      {-0.66f, 0.84f},
                      {-2.68f, 0.84f}},
             .Belt = {{2.6f, 0.88f}, {1.4f, 1.10f}, {-2.6f, 1.08f}},
             .Plan = {{2.66f, 0.78f}, {2.52f, 0.94f}, {1.7f, 0.99f}, {-2.60f, 0.99f}, {-2.68f, 0.92f}},
             .Waist = 0.92f,
             .Sill = 0.34f,
             .Wheels = {{1.72f, 0.42f}, {-1.66f, 0.42f}}},
    .Windscreen = {1.42f, 0.84f},
    .RearWindow = {-0.50f, -0.66f},
    .Windows = {{1.26f, 0.42f}, {0.34f, -0.42f}},
    .HeadLamp = {{0.56f, 0.72f}, {0.56f, 0.88f}, {0.97f, 0.88f}, {0.97f, 0.72f}},
    .BackLamp = {{0.82f, 0.70f}, {0.82f, 1.02f}, {0.98f, 1.02f}, {0.98f, 0.70f}},
    .Grille = {0.50f, 0.50f, 0.56f, 0.88f}};

}  // namespace

void Sedan(Model& t) { SedanDesign.Build(t, Paint, Paint); }
// The roof ink differs from the body ink here, which makes Build repaint the roof.
void Hatchback(Model& t) { HatchbackDesign.Build(t, Paint, Trim); }

void OffRoader(Model& t) {
    OffRoaderDesign.Build(t, Paint, Paint);
    // Adding to t at this point would put things into the part of the beams, so the shell is
    // addressed directly.
    Solid& body = t.Parts[0].Form;
    body.Decal(Side::Sides, {2.2f, 0.26f}, {-2.2f, 0.48f}, Dark, 0.010f);
    if (!t.IsNear()) return;
    // The middle of the rail runs about 0.1 above the roof, which is 1.695 high at z 0.15, and
    // both ends come down to 1.70.
    body += Tube({{0.62f, 1.70f, 0.40f}, {0.64f, 1.80f, 0.15f}, {0.64f, 1.79f, -1.6f}, {0.62f, 1.70f, -1.85f}}, {0.03f},
                 4, Dark)
                .Mirror();  // roof rails
    // Its middle lies at -2.42, just behind the last body station at -2.36.
    body += Box({0.5f, 0.5f, 0.14f}, Dark).Bevel(0.12f).At(0, 0.72f, -2.42f);
}

void SportsCar(Model& t) {
    SportsCarDesign.Build(t, Paint, Paint);
    Solid& body = t.Parts[0].Form;
    // The stripes cover x from -0.17 to -0.05 and from 0.05 to 0.17, symmetrical with a gap of
    // 0.10. They are given slightly longer than the body, whose ends lie at 2.26 and -2.26.
    for (const float x : {-0.17f, 0.05f}) body.Decal(Side::Top, {x, 2.3f}, {x + 0.12f, -2.3f}, Trim, 0.012f);
    // The wing shapes the outline of the car, so it is there at any distance. Mirror applies to
    // the strut alone, as the wing already spans both sides.
    body += Box({1.66f, 0.04f, 0.30f}, Dark).Turn(-8, 0, 0).At(0, 1.10f, -2.08f) +
            Box({0.05f, 0.22f, 0.16f}, Dark).At(0.55f, 0.90f, -2.04f).Mirror();
}

void Pickup(Model& t) {
    PickupDesign.Build(t, Paint, Paint);
    Solid& body = t.Parts[0].Form;
    // The bed is a dark patch on the closed top of the shell, not a hollow. It keeps clear of the
    // cab at -0.66, the tail at -2.60 and the side edges at 0.84.
    body.Decal(Side::Top, {-0.78f, -0.80f}, {0.78f, -2.54f}, Dark.Shade(0.7f), 0.012f);
    if (!t.IsNear()) return;
    body += Box({0.6f, 0.42f, 0.7f}, Wood).At(-0.38f, 1.16f, -1.3f) +
            Box({0.5f, 0.30f, 0.5f}, Trim).At(0.36f, 1.16f, -1.2f);
    // This bar crosses from one side to the other in a single tube and therefore needs no Mirror.
    body += Tube({{0.80f, 1.1f, -0.78f}, {0.74f, 1.66f, -0.78f}, {-0.74f, 1.66f, -0.78f}, {-0.80f, 1.1f, -0.78f}},
                 {0.035f}, 4, Dark);
}

void Taxi(Model& t) {
    constexpr Ink yellow(0xF5B92C, Finish::Coat);
    SedanDesign.Build(t, yellow, yellow);
    Solid& body = t.Parts[0].Form;
    if (t.IsNear())
        for (int i = 0; i < 12; ++i) {  // chequers
            // Odd fields lie one row lower than even ones. Each starts where the last ended, so
            // twelve steps of 0.17 lead from 0.80 to -1.24. From afar a single band of about the
            // same length stands in for them.
            const float z = 0.80f - 0.17f * i, y = i % 2 ? 0.62f : 0.69f;
            body.Decal(Side::Sides, {z, y}, {z - 0.17f, y + 0.07f}, Dark, 0.010f);
        }
    else
        body.Decal(Side::Sides, {0.80f, 0.65f}, {-1.3f, 0.73f}, Dark, 0.01f);
    // The roof is about 1.388 high at z -0.2, so the sign sits right on it.
    body += Box({0.66f, 0.18f, 0.22f}, Ink(0xFFF1C4, Finish::HeadLamp)).Bevel(0.05f, engine::Up).At(0, 1.39f, -0.2f);
}

void PoliceCar(Model& t) {
    constexpr Ink blue(0x1F3A78, Finish::Coat);
    SedanDesign.Build(t, White, White);
    Solid& body = t.Parts[0].Form;
    body.Decal(Side::Sides, {{0.96f, 0.20f}, {0.78f, 0.84f}, {-1.10f, 0.88f}, {-1, 0.20f}}, blue, 0.004f);
    // The gold line crosses the blue panel, so it needs the larger lift, 0.012 against 0.004, to
    // stay in front.
    body.Decal(Side::Sides, {0.9f, 0.62f}, {-1.05f, 0.70f}, Gold, 0.012f);
    body.Decal(Side::Top, {-0.70f, 2.15f}, {0.70f, 1.05f}, blue, 0.008f);
    if (t.IsNear()) {
        // Each digit is 0.22 wide and the step is 0.44 * 0.68 = 0.299, so the number reaches from
        // -0.30 to about 0.22.
        AddNumber(body, Side::Top, "27", {-0.30f, -0.72f}, 0.44f, blue);
        body += Tube({{0.30f, 0.28f, 2.32f}, {0.30f, 0.70f, 2.40f}, {-0.30f, 0.70f, 2.40f}, {-0.30f, 0.28f, 2.32f}},
                     {0.035f}, 4, Dark);
    }
    // What is added from here on belongs to the siren, so work on the shell has to be finished.
    // The boxes are still placed in the coordinates of the car, not relative to the point given
    // here.
    t.Begin("siren", {0, 1.40f, 0});
    t += Box({1.10f, 0.05f, 0.26f}, Dark).At(0, 1.385f, 0);
    // The two lamps carry different blink finishes, which lets them be told apart when they flash.
    t += Box({0.44f, 0.12f, 0.24f}, Ink(0xFF2B22, Finish::BlinkA)).Bevel(0.04f, engine::Up).At(-0.31f, 1.43f, 0);
    t += Box({0.44f, 0.12f, 0.24f}, Ink(0x2A6BFF, Finish::BlinkB)).Bevel(0.04f, engine::Up).At(0.31f, 1.43f, 0);
}

}  // namespace content::vehicles
