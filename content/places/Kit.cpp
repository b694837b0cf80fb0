/*
 * Makes a simple block building out of one dyed box and, in near detail with a parapet above zero,
 * four thin boxes along the edge of its roof.
 */
#include "content/places/Kit.h"

namespace content::places {

using namespace modelling;

Solid House(Vec3 low, Vec3 high, Ink wall, Ink roof, Ink rim, float parapet) {
    constexpr float Thick = 0.6f;
    Solid house = Box(low, high, wall).Dye(roof, [](Vec3 normal, Vec3) { return normal.y > 0.9f; });
    if (Detail() != DetailLevel::Near || parapet <= 0) return house;
    const float from = high.y, to = high.y + parapet;
    house += Box({low.x, from, low.z}, {high.x, to, low.z + Thick}, rim);
    house += Box({low.x, from, high.z - Thick}, {high.x, to, high.z}, rim);
    // These two stop Thick short at both ends, where the first two already fill the corners.
    house += Box({low.x, from, low.z + Thick}, {low.x + Thick, to, high.z - Thick}, rim);
    return house + Box({high.x - Thick, from, low.z + Thick}, {high.x, to, high.z - Thick}, rim);
}

}  // namespace content::places
