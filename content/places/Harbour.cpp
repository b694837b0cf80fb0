/*
 * Builds a quay, a crane shaped like a giraffe and a cargo ship, each in its own coordinates. The
 * crane's legs and body are fixed, while its neck is a part that turns and carries the trolley as
 * a further part. The ship's hull is stacked from outlines with equal numbers of points and then
 * loaded with containers. Their heights and colours come from Chance, keyed by their place, so
 * that the coarse stacks are as high as the near ones.
 */
#include "content/modelling/Inks.h"
#include "content/places/Kit.h"
#include "content/places/Places.h"

#include <cmath>

namespace content::places {

using namespace modelling;
using namespace modelling::ink;

namespace {

constexpr Ink Skin(0xF0B03C, Finish::Flood), Spot(0xB5612E, Finish::Flood);

// Throws a six-cornered spot onto the sides of the skin. `at` holds z and height, `size` half the
// width and half the height, and `turn` is in radians.
void AddSpot(Solid& skin, Vec2 at, Vec2 size, float turn) {
    std::vector<Vec2> outline;
    for (int i = 0; i < 6; ++i) {
        const float angle = float(i) * FullTurn / 6 + turn;
        outline.push_back(at + size * Vec2(std::sin(angle), std::cos(angle)));
    }
    skin.Decal(Side::Sides, outline, Spot, 0.05f);
}

Solid CraneBody(bool near) {
    Solid body = Hull(
        {{-9, 24, 3}, {9, 24, 3}, {-9, 24, 24}, {9, 24, 24}, {-8, 32, 4}, {8, 32, 4}, {-7, 31, 23}, {7, 31, 23}}, Skin);
    if (!near) return body;
    constexpr Vec3 spots[] = {{6, 28, 2},           {11, 27.2f, 1.6f}, {16, 28.6f, 2.1f},
                              {20.5f, 26.8f, 1.5f}, {13.4f, 30, 1.2f}, {8.5f, 30.6f, 1}};
    for (const Vec3& spot : spots) AddSpot(body, {spot.x, spot.y}, {spot.z, spot.z * 0.8f}, spot.x);
    return body;
}

Solid CraneNeck(bool near) {
    Solid neck = Hull({{-2.6f, 27.5f, 5},
                       {2.6f, 27.5f, 5},
                       {-2.4f, 33, 7},
                       {2.4f, 33, 7},
                       {-1.5f, 29.5f, -46},
                       {1.5f, 29.5f, -46},
                       {-1.4f, 32.3f, -46},
                       {1.4f, 32.3f, -46}},
                      Skin);
    // The spots swing half a metre up and down and shrink as the neck narrows. The last, at z =
    // -37, spans 29.2 to 31 at most, just above the neck's lower edge at 29.15.
    if (near)
        for (int i = 0; i < 7; ++i)
            AddSpot(neck, {-1 - 6 * i, 30.6f + (i % 2 ? 0.5f : -0.5f)}, {1.9f - 0.12f * i, 1.5f - 0.1f * i}, float(i));
    neck += Hull({{-2, 29, -46},
                  {2, 29, -46},
                  {-2, 34, -45},
                  {2, 34, -45},
                  {-1.4f, 28.4f, -54},
                  {1.4f, 28.4f, -54},
                  {-1.6f, 31.4f, -54},
                  {1.6f, 31.4f, -54}},
                 Skin);  // head
    for (const float x : {-1.2f, 1.2f})
        neck += Bar({x, 34, -46}, {x * 1.3f, 37.4f, -45}, 0.25f, Skin, 3) +
                Box({1, 1, 1}, Ink(0xFF5A3C, Finish::Neon)).At(x * 1.3f, 37.2f, -45);
    return neck;
}

/// The outline of a ship whose bow points to +x.
std::vector<Vec2> ShipLine(float half, float bow, float stern) {
    // Always nine points in the same order, so that outlines of different widths can be stacked.
    // `half` is half the width; `bow` and `stern` lengthen the ends, and negative values shorten
    // them.
    return {{-94 - stern, -half * 0.8f},
            {-94 - stern, half * 0.8f},
            {-80, half},
            {58, half},
            {80 + bow * 0.4f, half * 0.55f},
            {94 + bow, 0},
            {80 + bow * 0.4f, -half * 0.55f},
            {58, -half},
            {-80, -half}};
}

void AddCargo(Model& t) {
    constexpr uint32_t colors[] = {0xE05C42, 0x21858F, 0xF2B238, 0x385C8F, 0xC9C3B6, 0x5C8F70, 0xB5483A};
    constexpr int Bays = 9, EmptyBay = 4;  // one can land there
    for (int bay = 0; bay < Bays; ++bay)
        for (int row = 0; row < 4 && bay != EmptyBay; ++row) {
            const int height = 2 + int(Chance(bay, row) * 4), layers = t.Count(height, 1);
            for (int i = 0; i < layers; ++i) {
                // For a height of 4 the coarse box ends at 11 + 10.8 = 21.8. The near containers
                // are 2.65 m high in steps of 2.7, which leaves a gap of 5 cm between them.
                const float top = t.IsNear() ? 13.65f + 2.7f * i : 11 + 2.7f * height;
                t +=
                    Box({-58 + 14 * bay, 11 + 2.7f * i, -12 + 6.1f * row}, {-45.4f + 14 * bay, top, -6.2f + 6.1f * row},
                        Ink(colors[int(Chance(bay * 5 + i, row) * 7) % 7], Finish::Coat));
            }
        }
}

}  // namespace

void Quay(Model& t) {
    t += Box({-290, -6, -64}, {290, 0.12f, -6}, Ink(0x9C968C)).Dye(Ink(0xBDB6AB, Finish::Slabs), [](Vec3 normal, Vec3) {
        return normal.y > 0.9f;
    });
    t += Rectangle({-290, -63.4f}, {290, -62.4f}, 0.16f, Gold);
    // 16 m apart, as the feet of the crane are at z = 4 and 20; the two must change together.
    for (const float z : {-56.f, -40.f})
        t += Rectangle({-286, z - 0.3f}, {286, z + 0.3f}, 0.16f, Iron);  // rails of the cranes
    // Bays for containers, and the way between them.
    if (!t.IsFar())
        for (int i = 0; i < 24; ++i)
            t += Rectangle({-277 + 24.f * float(i), -34}, {-276.6f + 24.f * float(i), -20}, 0.15f, Line);
    for (const float z : {-36.f, -18.f}) t += Rectangle({-286, z - 0.2f}, {286, z + 0.2f}, 0.16f, Line);
    const int bollards = t.Count(20, 0);
    for (int i = 0; i < bollards; ++i)
        t += Lathe({{0.5f, 0}, {0.35f, 0.6f}, {0.7f, 0.9f}}, 6, Gold).At(-280 + 29.5f * i, 0.1f, -62);
}

/// A giraffe. Its neck turns about x: 58 degrees up at rest, level over the sea while it works.
void Crane(Model& t) {
    for (const float x : {-8.f, 8.f})
        for (const float z : {4.f, 20.f}) {
            t += Tube({{x * 1.12f, 0, z}, {x, 24, z < 10 ? 7 : 17}}, {1, 1.25f}, 4, Skin);
            if (t.IsNear()) t += Box({3.4f, 1.6f, 4.4f}, Iron).At(x * 1.12f, 0, z);
        }
    t += CraneBody(t.IsNear());
    t += Bar({0, 29, 23}, {0, 22, 29}, 0.5f, Skin, 3);  // its tail
    // The pivot lies at the root of the neck, which is built level, as it works. The raised pose
    // at rest comes from turning this part.
    t.Begin("neck", {0, 30, 5});
    t += CraneNeck(t.IsNear());
    t.Begin("trolley", {0, 28, -24}, "neck");
    t += Box({3, 1.2f, 3}, Iron).At(0, 27, -24);
}

/// The water line lies at y = 0.
void CargoShip(Model& t) {
    t += Stack({{-5, ShipLine(11.5f, -4, -3)}, {0.9f, ShipLine(13, 0, 0)}}, Ink(0xC4512F, Finish::Coat));
    // Starts with the outline on which the red hull ends, at 0.9, so that no gap opens between the
    // two colours.
    t += Stack({{0.9f, ShipLine(13, 0, 0)}, {11, ShipLine(14, 7, 2)}}, Ink(0x2F5178, Finish::Coat))
             .Dye(Ink(0x7A8A8C), [](Vec3 normal, Vec3) { return normal.y > 0.9f; });
    // The band stands about 0.2 m outside the hull: at 8.9 the hull is 13.8 m from the middle line
    // and the band 14.
    t += Stack({{8.9f, ShipLine(14, 5.8f, 1.9f)}, {9.7f, ShipLine(14.1f, 6.4f, 2.1f)}}, Chalk);
    AddCargo(t);
    constexpr Ink wall(0xEFEBE2, Finish::Ribbon);
    t += House({-88, 11, -11}, {-74, 31, 11}, wall, Chalk, Chalk) + Box({-86, 31, -14}, {-76, 35, 14}, wall);
    t += Hull({{-92, 11, -3},
               {-92, 11, 3},
               {-88, 11, -3},
               {-88, 11, 3},
               {-93, 38, -2.4f},
               {-93, 38, 2.4f},
               {-89, 38, -2.4f},
               {-89, 38, 2.4f}},
              Coral);
    t += Bar({78, 11, 0}, {78, 27, 0}, 0.4f, Chalk);
}

}  // namespace content::places
