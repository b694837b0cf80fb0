/*
 * Builds a motorbike and a bicycle, each with a rider. The frame goes into the body; handlebar,
 * wheels, rider and the bicycle's crank follow as parts with pivots of their own. The front wheel
 * names "handlebar" as the part it hangs on, so the handlebar is begun first. SpokedWheel makes a
 * wheel about the origin, which is then moved to the same point that serves as its pivot.
 */
#include "content/modelling/Inks.h"
#include "content/vehicles/Coachwork.h"
#include "content/vehicles/Vehicles.h"

#include <cmath>

namespace content::vehicles {

using namespace ink;

namespace {

/// Tyre, rim and spokes, seen from both sides.
Solid SpokedWheel(float radius, float inner, float half, int sides, int spokes) {
    // Gives a point of the wheel: x along the axle, the angle counted from the top towards +z.
    // Index "sides" comes round to index 0 again.
    const auto at = [&](int i, float out, float x) {
        const float angle = float(i) * FullTurn / float(sides);
        return Vec3(x, std::cos(angle) * out, std::sin(angle) * out);
    };
    Solid wheel;
    // Four quads per step: tread, both flanks and the inner rim. Neighbours run along their shared
    // edge in opposite directions, so all of them face the same way, in or out.
    for (int i = 0; i < sides; ++i) {
        wheel.Faces.push_back(
            {{at(i, radius, -half), at(i + 1, radius, -half), at(i + 1, radius, half), at(i, radius, half)}, Rubber});
        wheel.Faces.push_back(
            {{at(i, radius, half), at(i + 1, radius, half), at(i + 1, inner, half), at(i, inner, half)}, Rubber});
        wheel.Faces.push_back(
            {{at(i, inner, -half), at(i + 1, inner, -half), at(i + 1, radius, -half), at(i, radius, -half)}, Rubber});
        wheel.Faces.push_back(
            {{at(i, inner, half), at(i + 1, inner, half), at(i + 1, inner, -half), at(i, inner, -half)}, Steel});
    }
    // The middle of a tread face points away from the axle, so a negative product means that the
    // faces look inwards. One test serves for the whole wheel because the windings agree. It needs
    // at least one side, and comes before the spokes, which must not be flipped along.
    if (glm::dot(wheel.Faces[0].Normal(), wheel.Faces[0].Middle()) < 0) wheel.Flip();
    // With 0 spokes the wheel stays open. Spokes are flat sheets in the plane x = 0 that taper
    // outwards: for the motorbike's inner radius of 0.198 from about 0.028 to 0.020. They reach
    // 0.01 into the tyre, which hides their ends.
    for (int i = 0; i < spokes; ++i) {
        const float angle = float(i) * FullTurn / float(spokes), thick = inner * 0.10f;
        const Vec3 out(0, std::cos(angle), std::sin(angle)), side(0, -out.z * thick, out.y * thick),
            rim = out * (inner + 0.01f);
        wheel += Sheet({side * 0.7f, rim + side * 0.5f, rim - side * 0.5f, side * -0.7f}, Steel);
    }
    return wheel;
}

}  // namespace

void Motorbike(Model& t) {
    constexpr float radius = 0.33f;
    // The wheels' centres lie one radius above the ground, so the tyres touch y = 0.
    constexpr Vec3 front(0, radius, 0.76f), rear(0, radius, -0.72f);
    // Points are given for one side; Both adds their mirror images.
    t += Hull(Both({{0.15f, 0.74f, 0.40f},
                    {0.13f, 0.98f, 0.30f},
                    {0.17f, 0.86f, 0.02f},
                    {0.10f, 1, 0.04f},
                    {0.10f, 0.78f, -0.24f}}),
              Paint);  // tank
    t += Hull(Both({{0.12f, 0.80f, -0.18f},
                    {0.13f, 0.74f, -0.5f},
                    {0.07f, 1.02f, -0.98f},
                    {0.08f, 0.90f, -0.90f},
                    {0, 0.86f, -0.3f}}),
              Paint);
    t += Box({0.24f, 0.06f, 0.46f}, Dark).Turn(8, 0, 0).At(0, 0.83f, -0.36f);  // saddle
    t += Hull(Both({{0.16f, 0.30f, 0.30f}, {0.14f, 0.70f, 0.40f}, {0.16f, 0.24f, -0.24f}, {0.14f, 0.74f, -0.26f}}),
              Dark);
    t +=
        Hull(Both({{0.17f, 0.34f, 0.34f}, {0.17f, 0.64f, 0.50f}, {0.17f, 0.24f, -0.12f}, {0.16f, 0.36f, -0.3f}}), Trim);
    // Three points with a radius for each: the pipe widens towards its end.
    t += Tube({{0.18f, 0.30f, -0.10f}, {0.19f, 0.38f, -0.50f}, {0.19f, 0.52f, -0.94f}}, {0.035f, 0.06f, 0.07f}, 6,
              Steel);
    t += Bar({0.08f, 0.42f, -0.2f}, {0.08f, radius, -0.72f}, 0.045f, Dark).Mirror() +
         Box({0.14f, 0.05f, 0.04f}, TailLamp).At(0, 0.94f, -0.97f);
    // From here on come the things that steering moves: fork, grips, cowl, lamp and screen.
    t.Begin("handlebar", {0, 0.88f, 0.44f});
    t += Bar({0.10f, 0.90f, 0.44f}, {0.10f, radius, 0.76f}, 0.032f, Steel).Mirror();
    // One radius serves all four points.
    t +=
        Tube({{0.38f, 1.04f, 0.26f}, {0.10f, 1, 0.40f}, {-0.10f, 1, 0.40f}, {-0.38f, 1.04f, 0.26f}}, {0.024f}, 4, Dark);
    Solid cowl =
        Hull(Both({{0.17f, 0.78f, 0.46f}, {0.15f, 1.06f, 0.42f}, {0.05f, 0.74f, 0.80f}, {0.11f, 0.94f, 0.68f}}), Paint);
    AddPair(cowl, Side::Front, {{0.02f, 0.78f}, {0.03f, 0.87f}, {0.12f, 0.92f}, {0.11f, 0.82f}}, Lamp);
    t += cowl + Hull(Both({{0.11f, 0.94f, 0.67f}, {0.11f, 1.06f, 0.43f}, {0.08f, 1.20f, 0.40f}}), Pane);
    t.Begin("wheel front", front, "handlebar");
    t += SpokedWheel(radius, radius * 0.6f, 0.055f, t.Sides(12), 5).At(front);
    t.Begin("wheel rear", rear);
    t += SpokedWheel(radius, radius * 0.6f, 0.085f, t.Sides(12), 5).At(rear);
    // WreckOf leaves out parts of this name, so renaming it would put a burnt rider into the
    // wreck.
    t.Begin("rider", {0, 0.90f, -0.30f});
    t += Rider({0, 0.96f, -0.34f}, {0.36f, 1.05f, 0.27f}, {0.19f, 0.36f, -0.20f}, 0.50f, Trim, Dark, White);
}

void Bicycle(Model& t) {
    constexpr float radius = 0.34f;
    // The point "joint" lies on the line from seat to crank: at height 0.76 that line passes z
    // -0.205. Moving either end means moving it too.
    constexpr Vec3 front(0, radius, 0.54f), rear(0, radius, -0.52f), crank(0, 0.29f, -0.04f), seat(0, 0.86f, -0.24f),
        head(0, 0.80f, 0.36f), joint(0, 0.76f, -0.20f);
    // Tubes grow from 0.022 to 0.03 from afar, where thinner ones would cover too little of a
    // pixel to show steadily.
    const float thick = t.IsNear() ? 0.022f : 0.03f;
    const int spokes = t.Count(9, 0);
    t += Bar(seat, crank, thick, Paint) + Bar(crank, head, thick, Paint) + Bar(head, joint, thick, Paint);
    t += Bar(joint, rear, thick * 0.7f, Paint) + Bar(crank, rear, thick * 0.7f, Paint);
    t += Hull(
        {{-0.09f, 0.90f, -0.36f}, {0.09f, 0.90f, -0.36f}, {0, 0.90f, -0.06f}, {0, 0.84f, -0.2f}, {0, 0.93f, -0.3f}},
        Dark);
    t.Begin("handlebar", head);
    // The fork runs through "head", the pivot, on its way to the hub, so it turns in place when
    // steered.
    t += Bar({0, 0.98f, 0.30f}, front, thick, Paint) + Box({0.28f, 0.20f, 0.22f}, Wood).At(0, 0.76f, 0.50f);
    t += Tube({{0.27f, 1.02f, 0.24f}, {0.06f, 0.99f, 0.33f}, {-0.06f, 0.99f, 0.33f}, {-0.27f, 1.02f, 0.24f}},
              {thick * 0.8f}, 4, Dark);
    t.Begin("wheel front", front, "handlebar");
    t += SpokedWheel(radius, radius * 0.88f, 0.02f, t.Sides(14), spokes).At(front);
    t.Begin("wheel rear", rear);
    t += SpokedWheel(radius, radius * 0.88f, 0.02f, t.Sides(14), spokes).At(rear);
    t.Begin("crank", crank);
    // Taking both away from the crank as well gives the opposite side, so the pedals stay half a
    // turn apart. They circle at about 0.16, which keeps them above the ground with the crank at
    // 0.29.
    const Vec3 pedal(0.09f, -0.15f, 0.06f), arm(0.06f, 0, 0);
    t += Tube({crank + pedal, crank + arm, crank - arm, crank - pedal}, {0.014f}, 4, Steel);
    t.Begin("rider", seat);
    t += Rider({0, 1, -0.24f}, {0.26f, 1.04f, 0.25f}, {0.10f, 0.18f, 0.04f}, 0.38f, Trim, Navy, Paint);
}

}  // namespace content::vehicles
