/*
 * Narrows the base area's inside test by an optional band of height, and fills lists with random
 * places.
 */
#include "game/foundation/areas/ShapeArea.h"

#include "game/foundation/areas/ShapeGeometry.h"

namespace game {

bool ShapeArea::IsInsideLocal(Vec3 localPoint) const {
    if (!ShapeAreaBase::IsInsideLocal(localPoint)) return false;
    if (!limitByHeight) return true;
    // The band follows the nearest outline point: at height 10 with 5 above and below, 5 to 15
    // passes, ends included.
    const float height = ShapeGeometry::GetClosestPointOnPerimeter3D(mainShape.points, localPoint).y;
    return localPoint.y >= height - heightBelow && localPoint.y <= height + heightAbove;
}

int ShapeArea::GetRandomPositions(std::span<Vec3> results, int maxAttemptsPerPoint) const {
    int found = 0;
    for (Vec3& result : results) {
        Vec3 position;
        // A failed try writes the centre into position, not into the list, so entries past the
        // returned count stay untouched.
        if (!TryGetRandomPosition(position, maxAttemptsPerPoint)) break;
        result = position;
        ++found;
    }
    return found;
}

}  // namespace game
