/*
 * Tests and clamps world points in the object's own space, where the box is centred on the origin
 * and its faces follow the axes.
 */
#include "game/foundation/areas/BoxRegion.h"

namespace game {

bool BoxRegion::Contains(Vec3 worldPoint) const {
    return glm::all(glm::lessThanEqual(glm::abs(Object()->ToLocal(worldPoint)), Size / 2.f));
}

Vec3 BoxRegion::ClosestPoint(Vec3 worldPoint, float inset) const {
    // An inset of more than half the size would turn the limits over, so they stop at 0: size 100
    // with inset 60 gives 0, the middle.
    const Vec3 half = glm::max(Size / 2.f - inset, Vec3(0));
    return Object()->ToWorld(glm::clamp(Object()->ToLocal(worldPoint), -half, half));
}

}  // namespace game
