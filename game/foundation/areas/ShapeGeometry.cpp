/*
 * Geometry on closed polygons given as lists of corners. The loops over edges begin with the last
 * corner as a, which covers the closing edge without a repeated first corner.
 */
#include "game/foundation/areas/ShapeGeometry.h"

#include <limits>

namespace game {

bool ShapeGeometry::IsPointInPolygonTopDown(Vec3 point, Polygon polygon) {
    if (polygon.size() < 3) return false;
    bool inside = false;
    Vec3 a = polygon.back();
    for (const Vec3& b : polygon) {
        // Counts the edges crossed on the way toward greater x; an odd number means inside.
        // Comparing both ends with the same < counts a shared corner once and passes over edges of
        // equal z, so the division is never by zero.
        if ((point.z < a.z) != (point.z < b.z) && point.x < b.x + (point.z - b.z) * (a.x - b.x) / (a.z - b.z))
            inside = !inside;
        a = b;
    }
    return inside;
}

Vec3 ShapeGeometry::GetClosestPointOnSegment3D(Vec3 point, Vec3 a, Vec3 b) {
    const Vec3 way = b - a;
    const float squared = SquaredLength(way);
    // Both ends coincide, and dividing by their squared distance would fail.
    if (squared < std::numeric_limits<float>::min()) return a;
    // From (0, 0, 0) to (10, 0, 0) the point (4, 3, 0) gives 40 / 100 = 0.4, thus (4, 0, 0); the
    // clamp keeps it between the ends.
    return a + way * Clamp01(glm::dot(point - a, way) / squared);
}

Vec3 ShapeGeometry::GetClosestPointOnPerimeter3D(Polygon polygon, Vec3 point) {
    if (polygon.empty()) return Vec3(0);
    Vec3 closest(0), a = polygon.back();
    float least = std::numeric_limits<float>::infinity();
    for (const Vec3& b : polygon) {
        const Vec3 here = GetClosestPointOnSegment3D(point, a, b);
        if (const float distance = SquaredDistance(here, point); distance < least) {
            least = distance;
            closest = here;
        }
        a = b;
    }
    return closest;
}

float ShapeGeometry::DistanceToPerimeterXZ(Vec3 point, Polygon polygon) {
    if (polygon.size() < 2) return 0;
    // Sets y to 0 for corners and point alike, so height adds nothing to the distance.
    constexpr Vec3 Flat(1, 0, 1);
    Vec3 a = polygon.back() * Flat;
    float least = std::numeric_limits<float>::infinity();
    for (const Vec3& corner : polygon) {
        const Vec3 b = corner * Flat;
        least = std::min(least, SquaredDistance(GetClosestPointOnSegment3D(point * Flat, a, b), point * Flat));
        a = b;
    }
    // Squares keep the order of distances, so one root at the end is enough.
    return std::sqrt(least);
}

void ShapeGeometry::GetBoundsXZ(Polygon polygon, Vec3& min, Vec3& max) {
    // Starts from a real corner, so the origin doesn't stretch the bounds; y is bounded along with
    // x and z.
    min = max = polygon.empty() ? Vec3(0) : polygon.front();
    for (const Vec3& corner : polygon) {
        min = glm::min(min, corner);
        max = glm::max(max, corner);
    }
}

}  // namespace game
