/*
 * Finds the colliders within Radius of the zone. In 2D mode an upright capsule, reaching 1000 up
 * and down, makes height hardly matter.
 */
#include "game/population/ZoneInstance.h"

namespace game {

std::vector<Ref<Collider>> ZoneInstance::GetCollidersInZone(LayerMask layerMask) const {
    constexpr Vec3 Reach = 1000.f * Up;
    std::vector<Ref<Collider>> found;
    const Vec3 center = Object()->Position();
    if (_2DMode)
        Physics::OverlapCapsule(found, center + Reach, center - Reach, Radius, layerMask);
    else
        Physics::OverlapSphere(found, center, Radius, layerMask);
    return found;
}

}  // namespace game
