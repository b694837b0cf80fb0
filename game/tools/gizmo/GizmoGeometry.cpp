/*
 * Works out where a ray meets a plane, where a segment and a line come closest, and how far a
 * vector goes along a direction, and cuts a running total into whole steps. The functions keep no
 * state; near-zero divisors get an answer of their own.
 */
#include "game/tools/gizmo/GizmoGeometry.h"

#include <cmath>

namespace game {

namespace {
constexpr float Tiny = 1e-6f;
float WithoutNoise(float way) { return std::fabs(way) < Tiny ? 0 : way; }
}  // namespace

Vec3 GizmoGeometry::LinePlaneIntersect(Vec3 rayOrigin, Vec3 rayDirection, Vec3 planePoint, Vec3 planeNormal) {
    const Vec3 normal = Normalised(planeNormal);
    const float approach = glm::dot(rayDirection, normal);
    if (std::fabs(approach) < Tiny) return Vec3(0);
    // From height 3 straight down to a plane at height 1, the way is (1 - 3) / -1 = 2. A negative
    // way means that the plane lies behind the ray.
    const float way = glm::dot(planePoint - rayOrigin, normal) / approach;
    return way < 0 ? Vec3(0) : rayOrigin + rayDirection * way;
}

IntersectPoints GizmoGeometry::ClosestPointsOnSegmentToLine(Vec3 segA, Vec3 segB, Vec3 lineOrigin, Vec3 lineDir) {
    const Vec3 along = segB - segA, line = Normalised(lineDir), between = segA - lineOrigin;
    const float length = SquaredLength(along), shared = glm::dot(along, line);
    // The name `length` holds a squared length. This difference falls to zero when segment and
    // line are parallel or the segment has no length; then its start is taken instead of dividing.
    const float spread = length - shared * shared;
    float onSegment = 0;
    if (spread >= Tiny)
        onSegment = Clamp01(WithoutNoise((shared * glm::dot(line, between) - glm::dot(along, between)) / spread));
    const Vec3 first = segA + along * onSegment;
    // The foot of the perpendicular from the first point. It isn't clamped, so it may also lie
    // behind the line's origin.
    return {first, lineOrigin + line * WithoutNoise(glm::dot(first - lineOrigin, line))};
}

float GizmoVectors::MagnitudeInDirection(Vec3 v, Vec3 dir) {
    return SquaredLength(dir) < Tiny ? 0 : glm::dot(v, glm::normalize(dir));
}

float TakeSteps(float& total, float step) {
    // With a step of 0.25, a total of 0.6 gives 0.5 and keeps 0.1, and -0.6 gives -0.5 and keeps
    // -0.1. A total of exactly one step still waits.
    if (std::fabs(total) <= step) return 0;
    const float taken = std::copysign(std::floor(std::fabs(total) / step) * step, total);
    total -= taken;
    return taken;
}

}  // namespace game
