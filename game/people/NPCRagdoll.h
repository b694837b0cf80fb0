#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace engine {
class RigidBody;
}

namespace game {

/// What is left of somebody who was hit hard: a limp body.
class NPCRagdoll : public DispatchedBehaviour {
public:
    Ref<RigidBody> Hips;
    bool HasFallenIntoWater = false;

    /// Throws all its parts away from a point; `torque` turns it about any axis.
    void AddExplosionForce(float force, Vec3 from, float radius, float up, float torque) {}
    void BodyFire() {}
};

}  // namespace game
