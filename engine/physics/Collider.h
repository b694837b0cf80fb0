#pragma once
// The shapes that things have for each other. A collider belongs to the nearest `RigidBody` at or above its object;
// without one it stands by itself, and thousands of those cost next to nothing. Its object's scale counts; scaled to
// nothing it is out of the world.
#include "engine/core/Bounds.h"
#include "engine/physics/Hit.h"
#include "engine/scene/Component.h"

#include <memory>

namespace engine {

struct MeshData;

/// What two touching things make of it: the means of both count.
struct SurfaceMaterial {
    float Friction = 0.6f;              ///< 0 is ice.
    float Bounciness = 0;               ///< 1 loses nothing.
    bool operator==(const SurfaceMaterial&) const = default;
};

class Collider : public Component {
public:
    /// A trigger stops nothing and tells who is inside; see `TriggerListener`.
    bool IsTrigger() const;
    void SetTrigger(bool trigger);
    const SurfaceMaterial& Material() const;
    void SetMaterial(const SurfaceMaterial& material);

    Ref<RigidBody> Body() const;        ///< None when it stands by itself.

    // These also answer while it is switched off.
    Bounds WorldBounds() const;
    Vec3 ClosestPoint(Vec3 point) const;        ///< The point itself when it lies inside.
    /// Against this one alone. A mesh is met from both sides, also from within, and tells the texture coordinate.
    Hit CastRay(Vec3 from, Vec3 direction, float length) const;
};

class BoxCollider : public Collider {
public:
    Vec3 Center() const;
    Vec3 Size() const;
    void SetCenter(Vec3 center);
    void SetSize(Vec3 size);
};

class SphereCollider : public Collider {
public:
    Vec3 Center() const;
    float Radius() const;
    void SetCenter(Vec3 center);
    void SetRadius(float radius);
};

class CapsuleCollider : public Collider {
public:
    enum class Axis : uint8_t { X, Y, Z };

    Vec3 Center() const;
    float Radius() const;
    float Height() const;               ///< With both round ends.
    Axis Along() const;
    void SetCenter(Vec3 center);
    void SetRadius(float radius);
    void SetHeight(float height);
    void SetAlong(Axis axis);
};

/// Any shape. As it is, it can be hit and stood on but not fall; its convex hull can do everything.
/// Colliders with the same mesh share what is made of it.
class MeshCollider : public Collider {
public:
    const std::shared_ptr<const MeshData>& Mesh() const;
    bool IsConvex() const;
    void SetMesh(std::shared_ptr<const MeshData> mesh);
    void SetConvex(bool convex);
};

}  // namespace engine
