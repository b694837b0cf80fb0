/*
 * Goes through a list of bodies and pushes each one that passes the filters away from a common
 * centre. The push comes either from the physics engine's own explosion or from PushAside, which
 * scatters the directions; a random torque can follow.
 */
#include "game/foundation/scenery/ExplosionForceArray.h"

#include "engine/core/Random.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

namespace game {

Vec3 ExplosionForceArray::ExplosionPosition() const { return Object()->ToWorld(explosionOffset); }

void ExplosionForceArray::Explode() {
    const Vec3 center = ExplosionPosition();
    for (const Ref<RigidBody>& body : rigidbodies) {
        // The reference is tested first, because the other two tests reach through it.
        if (!body || (ignoreInactive && !body->Object()->IsActive()) || (ignoreKinematic && body->IsKinematic))
            continue;
        if (wakeSleepingBodies) body->WakeUp();
        if (randomizeForceDirection)
            PushAside(*body, center);
        else
            body->AddExplosion(force, center, radius, upwardsModifier, forceMode);
        if (addRandomTorque) body->AddTorque(Random::Direction() * Random::Range(randomTorqueRange), forceMode);
    }
}

void ExplosionForceArray::PushAside(RigidBody& body, Vec3 center) const {
    const Vec3 way = body.WorldCenterOfMass() - center;
    // Falls off linearly: at 2 of 5 metres the share is 0.6, and from the radius outward it is 0.
    // The lower bound avoids dividing by a zero radius.
    const float share = Clamp01(1 - glm::length(way) / std::max(radius, 1e-4f));
    // Normalised again, so that the scatter changes the direction but not the strength.
    const Vec3 direction = Normalised(Normalised(way) + Random::InSphere() * randomDirectionStrength);
    body.AddForce(direction * (force * share), forceMode);
    if (upwardsModifier != 0) body.AddForce(Up * (share * upwardsModifier), forceMode);
}

}  // namespace game
