/*
 * Moves a particle system over the ground below the one it follows, and switches emission through
 * its rate. A step goes on to cast a ray only when the interval is over and he has moved far
 * enough; the first ray that misses ends the trail.
 */
#include "game/destruction/gore/BloodTrailParticleEmitter.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "game/destruction/GoreManager.h"

namespace game {

/// Whom it follows may die before it has started.
void BloodTrailParticleEmitter::OnCreated() {
    if (!_particleSystem) _particleSystem = Object()->Get<ParticleSystem>();
}

void BloodTrailParticleEmitter::OnStarted() {
    // Kept before SetEmitting writes 0 over it.
    _rate = _particleSystem->Rate;
    _lastPosition = _particleSystem->Object()->Position();
    SetEmitting(false);  // until there is ground
}

void BloodTrailParticleEmitter::SetEmitting(bool on) { _particleSystem->Rate = on ? _rate : 0; }

void BloodTrailParticleEmitter::FixedUpdateMe() {
    constexpr float Above = 0.2f;
    if (!Follow || Time::Now() < _nextUpdate) return;
    _nextUpdate = Time::Now() + double(updateInterval);
    const Vec3 here = Follow->Position();
    if (Distance(here, _lastPosition) < updateDistance) return;
    _lastPosition = here;
    // The ray starts 0.2 above him, so that ground level with his position is still met. Of a
    // distance of 2, 1.8 remain below him.
    const Hit ground = Physics::CastRay(here + Up * Above, -Up, raycastDistance, Layer);
    if (!ground) return Detatch();
    LayFlat(ground.Normal);
    _particleSystem->Object()->SetPosition(ground.Point + ground.Normal * heightOffset);
    SetEmitting(GoreManager::GORE);  // he may crawl on after the player has turned it off
}

void BloodTrailParticleEmitter::LayFlat(Vec3 normal) {
    const auto any = [&](int axis) { return Random::Range(rotationOffsetMin[axis], rotationOffsetMax[axis]); };
    const Vec3 turn(Object()->EulerAngles().y + any(0), any(1), any(2));
    _particleSystem->Turn = ToEuler(LookRotation(-normal, Follow->Forward()) * FromEuler(turn));
}

void BloodTrailParticleEmitter::Detatch() {
    SetEmitting(false);
    // Without anybody to follow, FixedUpdateMe does nothing while the last particles live out.
    Follow = {};
    Destroy(Object(), _particleSystem->Life.y);
}

}  // namespace game
