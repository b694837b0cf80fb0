#pragma once
#include "engine/core/Maths.h"

namespace engine {

/// An upright box in space: what a mesh, a collider or a district takes up.
struct Bounds {
    Vec3 Center{0};
    Vec3 Extents{0};  ///< Half its size.

    static Bounds Between(Vec3 min, Vec3 max) { return {(min + max) * 0.5f, (max - min) * 0.5f}; }
    Vec3 Min() const { return Center - Extents; }
    Vec3 Max() const { return Center + Extents; }
    Vec3 Size() const { return Extents * 2.f; }

    bool Contains(Vec3 point) const { return glm::all(glm::lessThanEqual(glm::abs(point - Center), Extents)); }
    bool Overlaps(const Bounds& other) const {
        return glm::all(glm::lessThanEqual(glm::abs(other.Center - Center), Extents + other.Extents));
    }
    Vec3 ClosestPoint(Vec3 point) const { return glm::clamp(point, Min(), Max()); }

    void Include(Vec3 point) { *this = Between(glm::min(Min(), point), glm::max(Max(), point)); }
    void Include(const Bounds& other) { *this = Between(glm::min(Min(), other.Min()), glm::max(Max(), other.Max())); }
    /// The upright box around this one after a matrix has moved, turned and scaled it.
    Bounds Transformed(const Mat4& m) const {
        const Mat3 axes(m);
        const Vec3 extents =
            glm::abs(axes[0]) * Extents.x + glm::abs(axes[1]) * Extents.y + glm::abs(axes[2]) * Extents.z;
        return {TransformPoint(m, Center), extents};
    }
};

/// A rectangle on the screen or in a picture; its origin is at the bottom left.
struct Rect {
    Vec2 Min{0}, Max{0};

    Vec2 Size() const { return Max - Min; }
    Vec2 Center() const { return (Min + Max) * 0.5f; }
    bool Contains(Vec2 point) const {
        return glm::all(glm::greaterThanEqual(point, Min)) && glm::all(glm::lessThan(point, Max));
    }
    bool Overlaps(const Rect& other) const {
        return glm::all(glm::lessThan(Min, other.Max)) && glm::all(glm::lessThan(other.Min, Max));
    }
    bool operator==(const Rect&) const = default;
};

}  // namespace engine
