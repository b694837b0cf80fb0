#pragma once
#include "engine/core/Maths.h"
#include "engine/core/Ref.h"

namespace engine {

class Collider;
class RigidBody;
class SceneObject;

/// What a cast met; reads false when it met nothing.
struct Hit {
    Ref<engine::Collider> Collider;
    Ref<SceneObject> Object;  ///< The collider's own.
    Ref<RigidBody> Body;      ///< None for what stands by itself.
    Ref<SceneObject> Owner;   ///< The body's object, without a body the collider's.
    Vec3 Point{0};
    Vec3 Normal{0};      ///< Out of what was met.
    float Distance = 0;  ///< That the ray or shape went until then.
    Vec2 Uv{0};          ///< Only from `Collider::CastRay` against a mesh.

    explicit operator bool() const { return Collider.Slot() != SlotId{}; }
};

}  // namespace engine
