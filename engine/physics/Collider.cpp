/*
 * Connects colliders with the physics space and works out their shapes. Enabling, disabling and
 * destroying are passed on to `Space`, and setters report changed measures through `Reshaped`.
 * Each kind's `ShapeAt` turns its measures, pose and scale into a world shape, or an empty one
 * when too little is left. Queries go through `CurrentShape`.
 */
#include "engine/physics/RigidBody.h"
#include "engine/physics/simulation/Space.h"

namespace engine {

using physics::Convex;
using physics::Shape;
using physics::Space;

constexpr float Nothing = 1e-4f;   ///< What is smaller in every direction is out of the world.
constexpr float Thinnest = 5e-4f;  ///< Half the thickness that a flat box keeps.

void Collider::OnEnabled() { Space::Enter(*this); }
void Collider::OnDisabled() { Space::Leave(*this); }
void Collider::OnDestroyed() { Space::Forget(*this); }
void Collider::Reshaped() { Space::Changed(*this, MoveWatch::Scaled); }

void Collider::SetTrigger(bool trigger) {
    // Setting the same value again must not cost an update in the space.
    if (trigger == _isTrigger) return;
    _isTrigger = trigger;
    Reshaped();
}

void Collider::SetMaterial(const SurfaceMaterial& material) {
    if (material == _material) return;
    _material = material;
    Reshaped();
}

Ref<RigidBody> Collider::Body() const {
    // Starts at its own object and climbs; a disabled body is passed over, so one further up can
    // take its place.
    for (const SceneObject* o = Object(); o; o = o->Parent())
        if (Ref<RigidBody> body = o->Get<RigidBody>(); body && body->IsEnabled()) return body;
    return {};
}

Shape Collider::CurrentShape() const {
    Space::Refresh();
    const physics::Solid* solid = _solid;
    // While switched off it has no solid, so the shape is made afresh from the object's pose.
    return solid ? solid->Now : ShapeAt(Object()->Pose(), Object()->WorldScale());
}

Bounds Collider::WorldBounds() const {
    const Shape shape = CurrentShape();
    // An empty shape has no bounds, so the object's position stands in as a box without size.
    if (shape.IsEmpty()) return {Object()->Position(), Vec3(0)};
    const physics::Box box = shape.Bounds();
    return Bounds::Between(box.Min, box.Max);
}

Vec3 Collider::ClosestPoint(Vec3 point) const {
    const Shape shape = CurrentShape();
    return shape.IsEmpty() ? Object()->Position() : shape.ClosestPoint(point);
}

// ---- the shapes ----

void BoxCollider::SetCenter(Vec3 center) {
    _center = center;
    Reshaped();
}
void BoxCollider::SetSize(Vec3 size) {
    _size = size;
    Reshaped();
}

Shape BoxCollider::ShapeAt(const Pose& at, Vec3 scale) const {
    const Vec3 half = glm::abs(_size * scale) * 0.5f;
    // Empty only when all three sides vanish. A size of (10, 0, 10) stays and is thickened to 5e-4
    // each way below.
    if (glm::all(glm::lessThan(half, Vec3(Nothing)))) return {};
    return {.Core = Convex::Box(at.ToWorld(_center * scale), glm::max(half, Vec3(Thinnest)), at.Rotation)};
}

void SphereCollider::SetCenter(Vec3 center) {
    _center = center;
    Reshaped();
}
void SphereCollider::SetRadius(float radius) {
    _radius = radius;
    Reshaped();
}

Shape SphereCollider::ShapeAt(const Pose& at, Vec3 scale) const {
    const Vec3 size = glm::abs(scale);
    // A sphere can't be stretched, so the largest scale counts: radius 0.5 at scale (1, 2, 3)
    // gives 1.5.
    const float radius = std::abs(_radius) * std::max(size.x, std::max(size.y, size.z));
    if (radius < Nothing) return {};
    return {.Core = Convex::Sphere(at.ToWorld(_center * scale), radius)};
}

void CapsuleCollider::SetCenter(Vec3 center) {
    _center = center;
    Reshaped();
}
void CapsuleCollider::SetRadius(float radius) {
    _radius = radius;
    Reshaped();
}
void CapsuleCollider::SetHeight(float height) {
    _height = height;
    Reshaped();
}
void CapsuleCollider::SetAlong(Axis axis) {
    _along = axis;
    Reshaped();
}

Shape CapsuleCollider::ShapeAt(const Pose& at, Vec3 scale) const {
    const Vec3 size = glm::abs(scale);
    const int axis = int(_along);
    // The two axes across the capsule: along Y (1) these are Z (2) and X (0).
    const float radius = std::abs(_radius) * std::max(size[(axis + 1) % 3], size[(axis + 2) % 3]);
    if (radius < Nothing) return {};
    Vec3 half(0);
    // Taking off the round ends leaves the straight part; at 0 the capsule is a sphere.
    half[axis] = std::max(std::abs(_height) * size[axis] * 0.5f - radius, 0.f);
    const Vec3 center = at.ToWorld(_center * scale), edge = at.Rotation * half;
    return {.Core = Convex::Capsule(center - edge, center + edge, radius)};
}

void MeshCollider::SetMesh(std::shared_ptr<const MeshData> mesh) {
    _mesh = std::move(mesh);
    Reshaped();
}
void MeshCollider::SetConvex(bool convex) {
    _isConvex = convex;
    Reshaped();
}

Shape MeshCollider::ShapeAt(const Pose& at, Vec3 scale) const {
    if (glm::all(glm::lessThan(glm::abs(scale), Vec3(Nothing)))) return {};
    constexpr float Fine = 4096;  // world scales differ by a hair from pose to pose, and each form is kept
    // Snaps to steps of 1/4096, so that 1.00001 and 1 ask for the same form.
    scale = glm::round(scale * Fine) / Fine;
    _form = physics::MeshForm::Of(_mesh, scale, _isConvex);
    return _form ? Shape::OfMesh(_form, at) : Shape();
}

}  // namespace engine
