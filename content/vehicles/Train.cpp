/*
 * Builds a railway car from one cross-section and adds a streamlined nose as a part of its own.
 * Cut scales that section for a given z, and Skin joins the cuts. Body, doors, windows and running
 * gear go into the first part; what follows Begin("head") belongs to the nose, so the car is
 * complete without it.
 */
#include "content/modelling/Inks.h"
#include "content/vehicles/Coachwork.h"
#include "content/vehicles/Vehicles.h"

namespace content::vehicles {

using namespace ink;

namespace {

constexpr float Half = 6.1f;
// Half of the section, from the floor's edge up to the roof, as distance from the middle and
// height.
constexpr Vec2 Profile[] = {{1.18f, 0.62f}, {1.36f, 1.15f}, {1.36f, 2.55f}, {1.02f, 3.45f}, {0.55f, 3.62f}};

/// The profile, drawn in and lowered towards the nose.
Station Cut(float z, float width, float drop) {
    // Points up to 1.2 high keep their height; what lies above shrinks towards 1.2. With width
    // 0.46 and drop 0.86 the roof point (0.55, 3.62) becomes about (0.25, 1.54). A cut always has
    // as many points as the profile, so they pair up from cut to cut.
    Station station{z, {}};
    for (const Vec2& p : Profile)
        station.Half.push_back({p.x * width, p.y > 1.2f ? 1.2f + (p.y - 1.2f) * (1 - drop) : p.y});
    return station;
}

void AddDoorsAndWindows(Solid& car, bool near) {
    // Each number is the middle of a door 1.44 long. The panes of the one at 3.1 span 3.76 to 3.14
    // and 3.12 to 2.50.
    for (const float door : {3.1f, -3.1f}) {
        car.Decal(Side::Sides, {door + 0.72f, 0.74f}, {door - 0.72f, 2.72f}, Trim, 0.012f);
        if (near)
            for (const float wing : {0.06f, 0.70f})
                car.Decal(Side::Sides, {door + 0.72f - wing, 1.45f}, {door + 0.10f - wing, 2.52f}, Cabin, 0.018f);
    }
    // From afar a single strip stands for the windows and also runs across the doors, hence 0.015
    // over their 0.012.
    if (!near) {
        car.Decal(Side::Sides, {5.8f, 1.5f}, {-5.8f, 2.44f}, Cabin, 0.015f);
        return;
    }
    // The outermost windows are 1.50 long, the three between the doors 1.28. Together they leave
    // the doors free, which cover 3.82 to 2.38 and the same behind the middle.
    for (const float z : {5.75f, 1.95f, 0.52f, -0.91f, -4.15f})
        car.Decal(Side::Sides, {z, 1.50f}, {z - (z > 5 || z < -4 ? 1.50f : 1.28f), 2.44f}, Cabin, 0.015f);
}

}  // namespace

void Train(Model& t) {
    Solid car = Skin({Cut(Half, 1, 0), Cut(-Half, 1, 0)}, White);
    // The second dye takes the flat roof panels alone: their normal rises to about 0.94, that of
    // the sloping panels below to 0.35, so those stay white.
    car.Dye(Paint, [](Vec3, Vec3 middle) { return middle.y < 1.2f; }).Dye(Steel.Shade(0.8f), [](Vec3 normal, Vec3) {
        return normal.y > 0.6f;
    });
    car.Decal(Side::Sides, {Half, 1.16f}, {-Half, 1.28f}, Gold, 0.012f);
    AddDoorsAndWindows(car, t.IsNear());
    for (const Side end : {Side::Front, Side::Back}) car.Decal(end, {-0.55f, 0.95f}, {0.55f, 2.9f}, Dark, 0.01f);
    t += car + Box({1.5f, 0.26f, 3}, Steel).Bevel(0.1f, engine::Up).At(0, 3.6f, 1.8f) +
         Box({1.5f, 0.26f, 2.2f}, Steel).Bevel(0.1f, engine::Up).At(0, 3.6f, -2.8f);
    t += Box({-1, 0.30f, -1.6f}, {1, 0.70f, 1.6f}, Dark) + Box({-0.3f, 0.7f, -Half - 0.22f}, {0.3f, 2.9f, -Half}, Dark);
    // Axles end up at z 4.85, 3.15, -3.15 and -4.85.
    for (const float z : {4.f, -4.f}) {
        t += Box({-0.95f, 0.28f, z - 1.3f}, {0.95f, 0.62f, z + 1.3f}, Dark);
        for (const float axle : {0.85f, -0.85f})
            t += Drum(0.42f, 1.7f, t.Sides(10), Steel.Shade(0.55f)).Turn(0, 0, 90).At(0.85f, 0.42f, z + axle);
    }

    t.Begin("head", {0, 0, Half});
    // The first cut equals the car's front end, so the nose joins it without a step.
    Solid head = Skin({Cut(Half, 1, 0), Cut(Half + 1, 0.98f, 0.06f), Cut(Half + 2.4f, 0.88f, 0.42f),
                       Cut(Half + 3.3f, 0.70f, 0.74f), Cut(Half + 3.7f, 0.46f, 0.86f)},
                      White);
    head.Dye(Paint, [](Vec3, Vec3 middle) { return middle.y < 1.25f; });
    head.Decal(Side::Front, {{-0.98f, 2}, {-0.86f, 3.25f}, {0.86f, 3.25f}, {0.98f, 2}}, Pane, 0.015f);
    head.Decal(Side::Sides, {{Half + 2, 2}, {Half + 1, 2.9f}, {Half + 0.35f, 2.9f}, {Half + 0.35f, 2}}, Pane, 0.015f);
    // Keeps the heights of the car's golden line, 1.16 to 1.28, so that it runs on unbroken.
    head.Decal(Side::Sides, {Half + 3.1f, 1.16f}, {Half, 1.28f}, Gold, 0.012f);
    AddPair(head, Side::Front, {{0.42f, 1.02f}, {0.42f, 1.18f}, {1.05f, 1.42f}, {1.05f, 1.18f}}, Lamp, 0.02f);
    t += head;
}

}  // namespace content::vehicles
