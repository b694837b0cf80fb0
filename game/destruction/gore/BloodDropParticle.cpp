/*
 * Listens to the collisions of the particle system beside it and has GoreManager make a small pool
 * where Counts accepts the hit.
 */
#include "game/destruction/gore/BloodDropParticle.h"

#include "engine/scene/SceneObject.h"
#include "game/destruction/GoreManager.h"

namespace game {

void BloodDropParticle::OnCreated() {
    Object()->Get<ParticleSystem>()->OnCollision.Add(this, &BloodDropParticle::Land);
}

void BloodDropParticle::Land(const ParticleHit& hit) {
    if (Counts(hit)) GoreManager::CreateSmallBloodPool(hit.Point, hit.Normal);
}

}  // namespace game
