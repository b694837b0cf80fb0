/*
 * Answers where a point lies in relation to an outline with holes, how strongly the area weighs
 * there, and where a random place inside could be. Queries in world space convert through the
 * object and lean on their Local twins. Inside tests and edge distances look from above, while
 * closest points are sought in 3D. IsInsideLocal() and FalloffDistance() are virtual, so a derived
 * class's rules also reach closest points, weights and random places.
 */
#include "game/foundation/areas/ShapeAreaBase.h"

#include "engine/core/Random.h"
#include "game/foundation/areas/ShapeGeometry.h"

#include <algorithm>

namespace game {

static bool IsValid(const PointPlacer& shape) { return shape.points.size() >= 3; }

const ShapeAreaBase& ShapeAreaBase::Refresh() const {
    // Reads and clears the flag in one step, so the work below runs once after each
    // MarkShapeDirty(). The cached fields are mutable because const getters come through here.
    if (!std::exchange(_isDirty, false)) return *this;
    _center = Vec3(0);
    _radius = 0;
    if (!HasValidShape()) return *this;
    // The mean of the corners, not of the surface: many corners on one side pull it that way, and
    // it can lie in a hole or outside a bent outline.
    for (const Vec3& point : mainShape.points) _center += point / float(mainShape.points.size());
    for (const Vec3& point : mainShape.points) _radius = std::max(_radius, Distance(point, _center));
    return *this;
}

bool ShapeAreaBase::IsInsideLocal(Vec3 localPoint) const {
    return ShapeGeometry::IsPointInPolygonTopDown(localPoint, mainShape.points) && !IsInsideAnyExcludeLocal(localPoint);
}

// A hole of fewer than three points matches nothing, because the polygon test refuses it.
bool ShapeAreaBase::IsInsideAnyExcludeLocal(Vec3 localPoint) const {
    return std::ranges::any_of(excludeShapes, [&](const PointPlacer& hole) {
        return ShapeGeometry::IsPointInPolygonTopDown(localPoint, hole.points);
    });
}

// ---- distances ----

Vec3 ShapeAreaBase::GetClosestPointOnBoundary(Vec3 worldPoint) const {
    return Object()->ToWorld(GetClosestPointOnBoundaryLocal(Object()->ToLocal(worldPoint)));
}

Vec3 ShapeAreaBase::GetClosestPointOnBoundaryLocal(Vec3 localPoint) const {
    if (!HasValidShape()) return localPoint;
    Vec3 closest = ShapeGeometry::GetClosestPointOnPerimeter3D(mainShape.points, localPoint);
    for (const PointPlacer& hole : excludeShapes) {
        // Needed because the perimeter search still returns a point for one or two corners, and
        // the origin for none, which could win as the closest.
        if (!IsValid(hole)) continue;
        const Vec3 onHole = ShapeGeometry::GetClosestPointOnPerimeter3D(hole.points, localPoint);
        if (SquaredDistance(onHole, localPoint) < SquaredDistance(closest, localPoint)) closest = onHole;
    }
    return closest;
}

Vec3 ShapeAreaBase::GetClosestPoint(Vec3 worldPoint) const {
    return Object()->ToWorld(GetClosestPointLocal(Object()->ToLocal(worldPoint)));
}

Vec3 ShapeAreaBase::GetClosestPointLocal(Vec3 localPoint) const {
    if (!HasValidShape() || IsInsideLocal(localPoint)) return localPoint;
    // From within a hole the way out may lead over its own edge or over the outer outline, so both
    // are compared.
    if (IsInsideAnyExcludeLocal(localPoint)) return GetClosestPointOnBoundaryLocal(localPoint);
    // Also reached when a derived class refuses a point for its height: it then moves to the
    // outline, not straight up or down.
    return ShapeGeometry::GetClosestPointOnPerimeter3D(mainShape.points, localPoint);
}

float ShapeAreaBase::GetDistanceToBoundaryLocal(Vec3 localPoint) const {
    if (!HasValidShape()) return 0;
    float distance = ShapeGeometry::DistanceToPerimeterXZ(localPoint, mainShape.points);
    for (const PointPlacer& hole : excludeShapes)
        if (IsValid(hole)) distance = std::min(distance, ShapeGeometry::DistanceToPerimeterXZ(localPoint, hole.points));
    return distance;
}

// Rises in a straight line from the nearest edge, that of a hole included: with a falloff of 10, a
// point 4 from the edge weighs 0.4, and from 10 on it weighs 1. A falloff of 0 or less gives 1
// everywhere inside and avoids the division.
float ShapeAreaBase::GetWeightLocal(Vec3 localPoint) const {
    if (!IsInsideLocal(localPoint)) return 0;
    const float falloff = FalloffDistance();
    return falloff <= 0 ? 1 : Clamp01(GetDistanceToBoundaryLocal(localPoint) / falloff);
}

// ---- random places ----

bool ShapeAreaBase::TryGetRandomPosition(Vec3& worldPosition, int maxAttempts) const {
    const bool found = TryGetRandomPositionLocal(worldPosition, maxAttempts);
    // Right after a failure too, since the local call has then left the centre here.
    worldPosition = Object()->ToWorld(worldPosition);
    return found;
}

bool ShapeAreaBase::TryGetRandomPositionLocal(Vec3& localPosition, int maxAttempts) const {
    localPosition = LocalCenter();
    if (!HasValidShape()) return false;
    Vec3 min, max;
    ShapeGeometry::GetBoundsXZ(mainShape.points, min, max);
    // Draws from the rectangle around the outline until a point passes the inside test, so narrow
    // outlines and large holes use up more attempts. Even a maximum of 0 gets one try.
    for (int attempt = 0; attempt < std::max(1, maxAttempts); ++attempt) {
        const float x = Random::Range(min.x, max.x), z = Random::Range(min.z, max.z);
        // The draw gives no height, so the place takes that of the outline point nearest to it,
        // sought from height 0.
        const float y = ShapeGeometry::GetClosestPointOnPerimeter3D(mainShape.points, {x, 0, z}).y;
        if (!IsInsideLocal({x, y, z})) continue;
        localPosition = {x, y, z};
        return true;
    }
    return false;
}

Vec3 ShapeAreaBase::GetRandomPosition(int maxAttempts) const {
    Vec3 position;
    TryGetRandomPosition(position, maxAttempts);
    return position;
}

bool ShapeAreaBase::TryGetFarestRandomPositions(Vec3 worldFrom, Vec3& worldPosition, int sampleCount,
                                                int maxAttempts) const {
    worldPosition = WorldCenter();
    if (!HasValidShape()) return false;
    // Squared distances are never negative, so the first place found beats -1, and a value still
    // at -1 at the end means that none was found.
    float farthest = -1;
    for (int sample = 0; sample < std::max(1, sampleCount); ++sample) {
        Vec3 position;
        // A failed sample holds the centre, which must not compete as a random place.
        if (!TryGetRandomPosition(position, maxAttempts)) continue;
        const float distance = SquaredDistance(position, worldFrom);
        if (distance <= farthest) continue;
        farthest = distance;
        worldPosition = position;
    }
    return farthest >= 0;
}

Vec3 ShapeAreaBase::GetFarestRandomPositions(Vec3 worldFrom, int sampleCount, int maxAttempts) const {
    Vec3 position;
    TryGetFarestRandomPositions(worldFrom, position, sampleCount, maxAttempts);
    return position;
}

Vec3 ShapeAreaBase::GetFarestRandomPositions(const Ref<Transform>& from, int sampleCount, int maxAttempts) const {
    return GetFarestRandomPositions(from ? from->Position() : WorldCenter(), sampleCount, maxAttempts);
}

}  // namespace game
