#pragma once
// How a pointer's ray meets the handles, and how a way is measured.
#include "engine/core/Maths.h"
#include "game/Game.h"

namespace game {

struct IntersectPoints {
    Vec3 first{0}, second{0};
};

struct GizmoGeometry {
    /// Zero when the ray runs along the plane or away from it.
    static Vec3 LinePlaneIntersect(Vec3 rayOrigin, Vec3 rayDirection, Vec3 planePoint, Vec3 planeNormal);
    /// The first point lies on the segment, the second on the line, which has no end.
    static IntersectPoints ClosestPointsOnSegmentToLine(Vec3 segA, Vec3 segB, Vec3 lineOrigin, Vec3 lineDir);
};

struct GizmoVectors {
    static float MagnitudeInDirection(Vec3 v, Vec3 dir);
};

/// The whole steps of a total that is longer than one; the rest stays in it.
float TakeSteps(float& total, float step);

}  // namespace game
