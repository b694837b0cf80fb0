#pragma once
// The shapes that things have for each other. A collider belongs to the nearest `RigidBody` at or above its object;
// without one it stands by itself, and thousands of those cost next to nothing. Its object's scale counts; scaled to
// nothing it is out of the world.
#include "engine/core/Bounds.h"
#include "engine/core/Fresh.h"
#include "engine/physics/Hit.h"
#include "engine/scene/Component.h"

#include <memory>

namespace engine {

struct MeshData;
namespace physics {
struct Shape;
struct Solid;
class Space;
class MeshForm;
}  // namespace physics

/// What two touching things make of it: the means of both count.
struct SurfaceMaterial {
    float Friction = 0.6f;  ///< 0 is ice.
    float Bounciness = 0;   ///< 1 loses nothing.
    bool operator==(const SurfaceMaterial&) const = default;
};

class Collider : public Component {
public:
    /// A trigger stops nothing and tells who is inside; see `TriggerListener`.
    bool IsTrigger() const { return _isTrigger; }
    void SetTrigger(bool trigger);
    const SurfaceMaterial& Material() const { return _material; }
    void SetMaterial(const SurfaceMaterial& material);

    Ref<RigidBody> Body() const;  ///< None when it stands by itself.

    // These also answer while it is switched off.
    Bounds WorldBounds() const;
    Vec3 ClosestPoint(Vec3 point) const;  ///< The point itself when it lies inside.
    /// Against this one alone. A mesh is met from both sides, also from within, and tells the texture coordinate.
    Hit CastRay(Vec3 from, Vec3 direction, float length) const;

protected:
    void Reshaped();  ///< To be called after its measures changed.
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    friend class physics::Space;
    friend class Physics;

    /// `at` and `scale` are those of its object.
    virtual physics::Shape ShapeAt(const Pose& at, Vec3 scale) const = 0;
    virtual bool IsCharacter() const { return false; }
    physics::Shape CurrentShape() const;

    bool _isTrigger = false;
    SurfaceMaterial _material;
    Fresh<uint64_t> _age{0};
    Fresh<physics::Solid*> _solid{nullptr};  // while it is switched on
};

class BoxCollider final : public Collider {
public:
    Vec3 Center() const { return _center; }
    Vec3 Size() const { return _size; }
    void SetCenter(Vec3 center);
    void SetSize(Vec3 size);

private:
    physics::Shape ShapeAt(const Pose& at, Vec3 scale) const override;

    Vec3 _center{0}, _size{1};
};

class SphereCollider final : public Collider {
public:
    Vec3 Center() const { return _center; }
    float Radius() const { return _radius; }
    void SetCenter(Vec3 center);
    void SetRadius(float radius);

private:
    physics::Shape ShapeAt(const Pose& at, Vec3 scale) const override;

    Vec3 _center{0};
    float _radius = 0.5f;
};

class CapsuleCollider final : public Collider {
public:
    enum class Axis : uint8_t { X, Y, Z };

    Vec3 Center() const { return _center; }
    float Radius() const { return _radius; }
    float Height() const { return _height; }  ///< With both round ends.
    Axis Along() const { return _along; }
    void SetCenter(Vec3 center);
    void SetRadius(float radius);
    void SetHeight(float height);
    void SetAlong(Axis axis);

private:
    physics::Shape ShapeAt(const Pose& at, Vec3 scale) const override;

    Vec3 _center{0};
    float _radius = 0.5f, _height = 2;
    Axis _along = Axis::Y;
};

/// Any shape. As it is, it can be hit and stood on but not fall; its convex hull can do everything.
/// Colliders with the same mesh share what is made of it.
class MeshCollider final : public Collider {
public:
    const std::shared_ptr<const MeshData>& Mesh() const { return _mesh; }
    void SetMesh(std::shared_ptr<const MeshData> mesh);
    void SetConvex(bool convex);

private:
    physics::Shape ShapeAt(const Pose& at, Vec3 scale) const override;

    std::shared_ptr<const MeshData> _mesh;
    bool _isConvex = false;
    mutable std::shared_ptr<const physics::MeshForm> _form;  // kept, so that it needn't be made again
};

}  // namespace engine
