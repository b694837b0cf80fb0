#pragma once
// The form of a collider, placed somewhere, and what can be asked of one alone. Internal to physics.
#include "engine/physics/shapes/MeshForm.h"

namespace engine::physics {

struct Shape {
    Convex Core;                           ///< Not for meshes that are taken triangle by triangle.
    std::shared_ptr<const MeshForm> Mesh;  ///< None for simple shapes.
    Pose At;                               ///< Of the mesh.

    static Shape OfMesh(std::shared_ptr<const MeshForm> mesh, const Pose& at);

    bool IsEmpty() const { return !Mesh && Core.Radius == 0 && Core.HalfEdges[0] == Vec3(0); }
    bool HasTriangles() const { return Mesh && Mesh->Hull().empty(); }
    bool IsBox() const { return !Mesh && Core.Radius == 0; }
    Shape Placed(const Pose& in) const;  ///< The same, taken along by a pose.
    Box Bounds() const;
    Vec3 ClosestPoint(Vec3 point) const;
};

bool Overlap(const Convex& probe, const Shape& shape);
bool Overlap(const Shape& a, const Shape& b);

/// Shortens nothing: `impact` is told when something is met within `length`. What overlaps the start is not met.
bool CastRay(Vec3 from, Vec3 direction, float length, const Shape& shape, Impact& impact);
bool Cast(const Convex& probe, Vec3 direction, float length, const Shape& shape, Impact& impact);

/// The way that frees the first from the second; zero when they are apart.
Vec3 WayOut(const Shape& first, const Shape& second);

}  // namespace engine::physics
