#pragma once
#include "engine/physics/RigidBody.h"
#include "game/Game.h"

#include <vector>

namespace game {

/// Pushes a set of bodies apart, as if something had gone off between them.
class ExplosionForceArray : public Component {
public:
    std::vector<Ref<RigidBody>> rigidbodies;
    Vec3 explosionOffset{0};  ///< Where it goes off, in the space of its object.
    float force = 500;
    float radius = 5;              ///< Metres.
    float upwardsModifier = 0.5f;  ///< Metres by which the centre lies lower, so that things fly up.
    Push forceMode = Push::Impulse;
    bool randomizeForceDirection = false;
    float randomDirectionStrength = 0.2f;
    bool addRandomTorque = false;
    Vec2 randomTorqueRange{5, 15};
    bool explodeOnStart = false;
    bool wakeSleepingBodies = true;
    bool ignoreInactive = true;
    bool ignoreKinematic = false;

    void Explode();
    Vec3 ExplosionPosition() const;  ///< In the world.

private:
    void OnStarted() override {
        if (explodeOnStart) Explode();
    }
    void PushAside(RigidBody& body, Vec3 center) const;
};

}  // namespace game
