#pragma once
// Distances, overlaps and casts between convex shapes. Exact to a tenth of a millimetre also for long thin boxes and
// shapes of hundreds of metres, where a physics library's own casts are not; all other questions rest on this.
#include "engine/core/Maths.h"

#include <glm/ext/vector_double3.hpp>
#include <span>

namespace engine::physics {

using glm::dvec3;

/// A core with a radius around it, placed in the world. The core is a box spanned by three half edges (any of them may
/// be zero: a capsule has one, a sphere none), or the hull of some points.
struct Convex {
    Vec3 Center{0};
    Vec3 HalfEdges[3]{};
    float Radius = 0;
    std::span<const Vec3> Points;  ///< From the centre; turned by `Turn`.
    Quat Turn = NoRotation;

    static Convex Sphere(Vec3 center, float radius) { return {.Center = center, .Radius = radius}; }
    static Convex Capsule(Vec3 from, Vec3 to, float radius) {
        return {.Center = (from + to) * 0.5f, .HalfEdges = {(to - from) * 0.5f}, .Radius = radius};
    }
    static Convex Box(Vec3 center, Vec3 halfSize, Quat rotation) {
        return {.Center = center,
                .HalfEdges = {rotation * Vec3(halfSize.x, 0, 0), rotation * Vec3(0, halfSize.y, 0),
                              rotation * Vec3(0, 0, halfSize.z)}};
    }
    /// `corners` stay where they are for as long as this is used.
    static Convex Hull(std::span<const Vec3> corners, Vec3 center = Vec3(0), Quat turn = NoRotation) {
        return {.Center = center, .Points = corners, .Turn = turn};
    }

    /// The point of the core, from the centre, that lies farthest in a direction.
    dvec3 Farthest(dvec3 direction) const;
    Vec3 HalfExtents() const;  ///< Of the upright box around it; only without `Points`.
};

/// Two shapes that don't touch with their cores.
struct Gap {
    double Distance = 0;  ///< Of the surfaces; negative when only the rounding overlaps.
    Vec3 Normal{0};       ///< From the second shape to the first.
    Vec3 OnSecond{0};     ///< Its surface point nearest to the first.
};

/// False: the cores overlap. `moved` is where the first one stands from its own place.
bool FindGap(const Convex& first, const Convex& second, Gap& gap, dvec3 moved = dvec3(0));
inline bool Overlap(const Convex& first, const Convex& second) {
    Gap gap;
    return !FindGap(first, second, gap) || gap.Distance <= 0;
}

struct Impact {
    float Distance = 0;
    Vec3 Point{0};   ///< On the obstacle.
    Vec3 Normal{0};  ///< Out of the obstacle.
};
enum class CastResult : uint8_t { Miss, Hit, OverlapsStart };

/// Moves a shape along a unit direction until it is `nearEnough` to the obstacle.
CastResult Cast(const Convex& shape, Vec3 direction, float length, const Convex& obstacle, Impact& impact,
                double nearEnough = 0.001);

/// A ray against a box, exact at any size. From within it meets nothing.
bool CastRay(Vec3 from, Vec3 direction, float length, const Convex& box, Impact& impact);

/// The shortest way that frees the first shape from the second; they overlap.
Vec3 WayOut(const Convex& first, const Convex& second);

}  // namespace engine::physics
