/*
 * Builds a van, a bus, a lorry and a trailer from outlines, boxes and drums, with the front
 * towards +z. Panes, lamps and stripes are laid on a body as decals, and the solid then joins the
 * model. What is added goes to the part begun last, or to the body while none has been begun, so
 * the order of Begin and += decides what can turn by itself. Near models get door wings, mirrors
 * and separate lorry and trailer wheels; from afar simpler shapes stand in.
 */
#include "content/modelling/Inks.h"
#include "content/vehicles/Coachwork.h"
#include "content/vehicles/Vehicles.h"

namespace content::vehicles {

using namespace ink;

namespace {

// The outlines run from the nose at z 2.62 back to the tail at -2.62. Van sets its beams at the
// same 2.62, so a longer nose has to be changed there too.
const Coachwork VanForm{.Top = {{2.62f, 0.92f},
                                {2.50f, 1.10f},
                                {1.92f, 1.28f},
                                {1.10f, 2.18f},
                                {0.75f, 2.32f},
                                {-2.52f, 2.34f},
                                {-2.62f, 2.20f}},
                        .Edge = {{2.62f, 0.66f}, {2.5f, 0.80f}, {1.92f, 0.80f}, {1.10f, 0.76f}, {-2.62f, 0.82f}},
                        .Belt = {{2.6f, 0.88f}, {1.9f, 1.24f}, {-2.6f, 1.30f}},
                        .Plan = {{2.62f, 0.76f}, {2.48f, 0.94f}, {1.9f, 1}, {-2.56f, 1}, {-2.62f, 0.96f}},
                        .Waist = 0.86f,
                        .Sill = 0.26f,
                        .Wheels = {{1.72f, 0.37f}, {-1.62f, 0.37f}}};

// The nose at z 6.02 returns in Bus, which sets the beams at 6.02 and the mirrors at 6.04.
const Coachwork BusForm{.Top = {{6.02f, 0.98f}, {5.92f, 2.92f}, {5.74f, 3.06f}, {-5.88f, 3.06f}, {-6, 2.90f}},
                        .Edge = {{6.02f, 1.10f}, {5.9f, 1.08f}, {-6, 1.08f}},
                        .Belt = {{6, 0.94f}, {5.9f, 1.06f}, {-6, 1.06f}},
                        .Plan = {{6.02f, 1.14f}, {5.84f, 1.27f}, {-5.88f, 1.27f}, {-6, 1.18f}},
                        .Waist = 0.90f,
                        .Sill = 0.30f,
                        .Wheels = {{3.45f, 0.48f}, {-3.05f, 0.48f}},
                        .Tuck = 0.97f};

// These outlines stop near z 0.96 and cover the cab alone; Lorry adds the frame behind it. The
// wheel entry, 0.50 at z 2.05, has to agree with the front wheels that Lorry places by hand.
const Coachwork LorryForm{
    .Top = {{3.12f, 1.20f}, {3.02f, 2.62f}, {2.86f, 2.84f}, {1.30f, 3.40f}, {1.02f, 3.42f}, {0.96f, 3.2f}},
    .Edge = {{3.12f, 1.06f}, {3, 1.04f}, {1, 1.06f}},
    .Belt = {{3.1f, 1.16f}, {2.9f, 1.5f}, {0.9f, 1.5f}},
    .Plan = {{3.12f, 1.12f}, {2.90f, 1.25f}, {0.96f, 1.25f}},
    .Waist = 1.12f,
    .Sill = 0.42f,
    .Wheels = {{2.05f, 0.50f}},
    .Tuck = 0.98f};

/// Doors are on the right.
void AddBusWindows(Solid& bus, bool near) {
    // Panes on the left repeat every 1.56 and are 1.44 long, which leaves posts of 0.12. The first
    // spans z 5.30 to 3.86, the seventh -4.06 to -5.50.
    if (near) {
        for (int i = 0; i < 7; ++i) bus.Decal(Side::Left, {5.3f - 1.56f * i, 1.32f}, {3.86f - 1.56f * i, 2.56f}, Cabin);
        // The right side has gaps in the row where the doors go: 5.62 to 4.28 and 0.72 to -0.62.
        // Moving a door means choosing these positions anew.
        for (const float z : {4.05f, 2.46f, -0.90f, -2.49f, -4.08f})
            bus.Decal(Side::Right, {z, 1.32f}, {z - 1.45f, 2.56f}, Cabin);
    } else {
        // One strip runs along both sides, and the right-hand doors are laid over it afterwards.
        bus.Decal(Side::Sides, {5.6f, 1.32f}, {-5.6f, 2.56f}, Cabin);
    }
    // Each number is the front edge of a door 1.34 long.
    for (const float door : {5.62f, 0.72f}) {
        bus.Decal(Side::Right, {door, 0.42f}, {door - 1.34f, 2.62f}, Dark, 0.010f);
        // Two glass wings of 0.57 stand in the dark frame with 0.06 between them: for the door at
        // 5.62 they span 5.55 to 4.98 and 4.92 to 4.35. Their last argument, 0.016 against the
        // frame's 0.010, is larger because they lie on top.
        if (near)
            for (const float wing : {0.07f, 0.70f})
                bus.Decal(Side::Right, {door - wing, 0.50f}, {door - wing - 0.57f, 2.52f}, Cabin, 0.016f);
    }
}

Solid LorryCab(bool near) {
    Solid cab = LorryForm.Body(Paint);
    cab.Decal(Side::Front, {-1.02f, 1.52f}, {1.02f, 2.50f}, Pane);
    cab.Decal(Side::Sides, {{2.74f, 1.60f}, {2.66f, 2.46f}, {1.86f, 2.46f}, {1.86f, 1.60f}}, Pane);
    cab.Decal(Side::Front, {{-0.74f, 0.70f}, {-0.84f, 1.30f}, {0.84f, 1.30f}, {0.74f, 0.70f}}, Dark, 0.008f);
    AddPair(cab, Side::Front, RectangleAt({0.80f, 0.62f}, {1.18f, 0.84f}), Lamp);
    cab.Decal(Side::Sides, {2.9f, 1.18f}, {0.98f, 1.34f}, Trim, 0.01f);
    // From afar the cab ends here, without grille bars, visor and mirrors.
    if (!near) return cab;
    // The bars start at heights 0.80, 0.97 and 1.14, each 0.05 high, and so stay within the dark
    // panel, which reaches from 0.70 to 1.30.
    for (int i = 0; i < 3; ++i)
        cab.Decal(Side::Front, {-0.72f, 0.80f + 0.17f * i}, {0.72f, 0.85f + 0.17f * i}, Steel, 0.016f);
    cab.Decal(Side::Front, {-0.95f, 2.60f}, {0.95f, 2.68f}, Dark, 0.01f);
    return cab + Box({0.14f, 0.52f, 0.12f}, Dark).At(1.40f, 1.78f, 2.94f).Mirror();
}

/// One drum through the whole axle: from afar nobody looks between the wheels.
Solid Axle(float z, float half) { return Drum(0.5f, 2 * half, 8, Rubber).Turn(0, 0, 90).At(half, 0.5f, z); }

}  // namespace

void Van(Model& t) {
    Solid van = VanForm.Body(Paint);
    VanForm.AddScreen(van, Side::Front, 1.92f, 1.10f);
    VanForm.AddSideGlass(van, 1.62f, 0.62f, 0.05f, 0.16f);
    AddPair(van, Side::Back, RectangleAt({0.08f, 1.36f}, {0.72f, 1.98f}), Pane);
    AddPair(van, Side::Front, {{0.56f, 0.74f}, {0.54f, 0.90f}, {0.97f, 0.98f}, {0.97f, 0.74f}}, Lamp);
    AddPair(van, Side::Back, RectangleAt({0.86f, 0.80f}, {1, 1.28f}), TailLamp);
    van.Decal(Side::Front, {-0.5f, 0.48f}, {0.5f, 0.74f}, Dark, 0.007f);
    // Both stripes lean back by 0.90 between the heights 0.44 and 2.06, which keeps them parallel.
    // They are 0.70 and 0.25 long, with 0.25 between them.
    van.Decal(Side::Sides, {{0.35f, 0.44f}, {-0.55f, 2.06f}, {-1.25f, 2.06f}, {-0.35f, 0.44f}}, Trim, 0.008f);
    van.Decal(Side::Sides, {{-0.60f, 0.44f}, {-1.50f, 2.06f}, {-1.75f, 2.06f}, {-0.85f, 0.44f}}, Trim, 0.008f);
    if (t.IsNear()) {
        van.Decal(Side::Sides, {0.44f, 0.40f}, {0.41f, 2.1f}, Dark, 0.010f);
        van.Decal(Side::Back, {-0.015f, 0.40f}, {0.015f, 2.14f}, Dark, 0.010f);
        van.Decal(Side::Sides, {2.6f, 0.25f}, {-2.6f, 0.40f}, Dark, 0.010f);
        van += Box({0.18f, 0.28f, 0.10f}, Dark).At(1.08f, 1.34f, 1.52f).Mirror();
    }
    t += van;
    VanForm.AddWheels(t, 0.88f, 0.25f);
    AddBeams(t, 2.62f, 0.8f);
}

void Bus(Model& t) {
    constexpr Ink red(0xE0592F, Finish::Coat);
    Solid bus =
        BusForm.Body(White).Dye(red, [](Vec3 normal, Vec3 middle) { return middle.y < 1.06f && normal.y > -0.5f; });
    bus.Decal(Side::Front, {-1.06f, 1.20f}, {1.06f, 2.50f}, Pane);
    bus.Decal(Side::Front, {-0.86f, 2.58f}, {0.86f, 2.88f}, Ink(0xFFB52E, Finish::Glow).Shade(0.8f), 0.008f);
    bus.Decal(Side::Back, {-0.95f, 1.5f}, {0.95f, 2.5f}, Cabin);
    AddBusWindows(bus, t.IsNear());
    AddPair(bus, Side::Front, RectangleAt({0.70f, 0.62f}, {1.18f, 0.84f}), Lamp);
    AddPair(bus, Side::Back, RectangleAt({0.94f, 0.70f}, {1.22f, 1.3f}), TailLamp);
    if (t.IsNear()) {
        // Boxes stand on their origin. At 3.05 these sink 0.01 into the roof, whose top is at
        // 3.06, so no gap shows below them.
        bus += Box({1.7f, 0.26f, 2.6f}, White.Shade(0.93f)).Bevel(0.10f, engine::Up).At(0, 3.05f, -2.4f);
        bus += Box({1.5f, 0.2f, 1.3f}, White.Shade(0.93f)).Bevel(0.08f, engine::Up).At(0, 3.05f, 3.4f);
        bus += Box({0.16f, 0.46f, 0.12f}, Dark).At(1.36f, 2, 6.04f).Mirror();
    }
    t += bus;
    BusForm.AddWheels(t, 1.10f, 0.30f);
    AddBeams(t, 6.02f, 1);
}

/// The trailer hangs on "hitch".
void Lorry(Model& t) {
    t += LorryCab(t.IsNear());
    // The frame ends at z -2.90; its back is the face that carries the tail lamps.
    t += Box({-0.42f, 0.62f, -2.90f}, {0.42f, 0.90f, 1.1f}, Dark) +
         Box({0.62f, 0.46f, -0.55f}, {1.20f, 1.02f, 0.85f}, Steel).Bevel(0.12f).Mirror();
    // The flat drum lies at z -1.75, right below the hitch, and its top at 1.04 stays just under
    // the hitch's 1.06.
    t += Drum(0.09f, 2.7f, 6, Steel).At(1.02f, 1, 0.80f).Mirror() +
         Drum(0.5f, 0.12f, 8, Dark.Shade(1.5f)).At(0, 0.92f, -1.75f);
    // Parts[0] is the body. The lamps can be laid on it only once the frame has been added, and
    // they fit within the frame's height of 0.62 to 0.90.
    AddPair(t.Parts[0].Form, Side::Back, RectangleAt({0.10f, 0.66f}, {0.40f, 0.80f}), TailLamp);
    if (t.IsNear()) {
        // Adds a left and a right wheel to whichever part is current.
        const auto addRear = [&t](float z) {
            for (const float side : {-1.f, 1.f}) t += Wheel(0.5f, 0.52f, side).At(side * 0.96f, 0.5f, z);
        };
        // This pair joins the body, since no part has been begun yet. In the part "wheels rear" it
        // would swing about the pivot at z -1.2 instead of turning about its own axle.
        addRear(-2.3f);
        for (const float side : {-1.f, 1.f}) {
            t.Begin(side < 0 ? "wheel front left" : "wheel front right", {side * 1.06f, 0.5f, 2.05f});
            t += Wheel(0.5f, 0.32f, side).At(side * 1.06f, 0.5f, 2.05f);
        }
        t.Begin("wheels rear", {0, 0.5f, -1.2f});
        addRear(-1.2f);
    } else {
        for (const float z : {2.05f, -1.2f, -2.3f}) t += Axle(z, 1.18f);
    }
    AddBeams(t, 3.1f, 1);
    // Stays empty, as a mere point to hang something on. It has to come last, because whatever is
    // added after it would belong to the hitch.
    t.Begin("hitch", {0, 1.06f, -1.75f});
}

void Trailer(Model& t) {
    // The front reaches 1.15 ahead of the origin. With the origin under the lorry's hitch at z
    // -1.75 it stands at -0.60, which leaves about 1.56 to the back of the cab at 0.96.
    Solid box = Box({-1.25f, 1.10f, -9.4f}, {1.25f, 3.85f, 1.15f}, White).Bevel(0.07f);
    // Both stripes lean back by 3.1 over the same height, so changing one end alone makes them
    // cross or spread.
    box.Decal(Side::Sides, {{0.9f, 1.3f}, {-2.2f, 3.62f}, {-4.8f, 3.62f}, {-1.7f, 1.3f}}, Trim, 0.012f);
    box.Decal(Side::Sides, {{-2.5f, 1.3f}, {-5.6f, 3.62f}, {-6.3f, 3.62f}, {-3.2f, 1.3f}}, Trim, 0.012f);
    box.Decal(Side::Back, {-0.02f, 1.25f}, {0.02f, 3.75f}, Dark, 0.01f);
    AddPair(box, Side::Back, RectangleAt({1.02f, 1.15f}, {1.22f, 1.5f}), TailLamp);
    t += box + Box({-0.5f, 0.82f, -9.3f}, {0.5f, 1.10f, 0.6f}, Dark) +
         Box({1.10f, 0.50f, -5.6f}, {1.18f, 0.98f, -2.2f}, Steel).Mirror();
    if (t.IsNear())
        t += Box({0.60f, 0.1f, -1.9f}, {0.74f, 1.1f, -1.76f}, Dark).Mirror() +
             Box({-1.2f, 0.48f, -9.38f}, {1.2f, 0.62f, -9.26f}, TailLamp.Shade(0.9f));
    // The middle axle comes last on purpose: the outer two have to join the body before "wheels"
    // is begun about z -7.7. The comparison is exact because both sides are the same literal.
    for (const float z : {-6.6f, -8.8f, -7.7f}) {
        if (z == -7.7f) t.Begin("wheels", {0, 0.5f, z});
        if (!t.IsNear()) t += Axle(z, 1.15f);
        for (const float side : {-1.f, 1.f})
            if (t.IsNear()) t += Wheel(0.5f, 0.40f, side).At(side * 1.02f, 0.5f, z);
    }
}

}  // namespace content::vehicles
