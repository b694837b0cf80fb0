#pragma once
#include "engine/core/Maths.h"
#include "game/Game.h"

#include <span>

namespace game {

/// Closed outlines drawn on the map: x and z tell what is inside, y how high the outline runs there.
struct ShapeGeometry {
    using Polygon = std::span<const Vec3>;

    static bool IsPointInPolygonTopDown(Vec3 point, Polygon polygon);
    static Vec3 GetClosestPointOnSegment3D(Vec3 point, Vec3 a, Vec3 b);
    /// Zero for an empty one.
    static Vec3 GetClosestPointOnPerimeter3D(Polygon polygon, Vec3 point);
    /// On the map.
    static float DistanceToPerimeterXZ(Vec3 point, Polygon polygon);
    static void GetBoundsXZ(Polygon polygon, Vec3& min, Vec3& max);
};

}  // namespace game
