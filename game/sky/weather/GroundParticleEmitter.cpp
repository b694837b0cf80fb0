/*
 * Keeps a particle system on the ground under a followed transform. The late update is held back
 * twice, by time and by the distance the emitter has moved, before a ray is cast. Its hit or miss
 * starts or stops the particles, and a hit also gives their place and turn.
 */
#include "game/sky/weather/GroundParticleEmitter.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

namespace game {

void GroundParticleEmitter::OnStarted() {
    if (!particleSystem) particleSystem = Object()->Get<engine::ParticleSystem>();
    particleSystem->Faces = ParticleSettings::Facing::Turn;
    _lastSnapPosition = particleSystem->Object()->Position();
}

void GroundParticleEmitter::LateUpdateMe() {
    constexpr float AboveFeet = 0.2f;
    if (Time::Now() < _nextUpdateTime) return;
    _nextUpdateTime = Time::Now() + updateInterval;
    const Ref<Transform> emitter = particleSystem->Object();
    if (Distance(emitter->Position(), _lastSnapPosition) < updateDistance) return;
    _lastSnapPosition = emitter->Position();

    // Starts 0.2 m above the followed position, so ground level with it is still hit; a reach of 2
    // m thus ends 1.8 m below it.
    const Hit ground = Physics::CastRay(Follow->Position() + Up * AboveFeet, -Up, raycastDistance, Layer);
    if (bool(ground) != particleSystem->IsEmitting()) {
        if (ground)
            particleSystem->Play();
        else
            particleSystem->Stop();
    }
    if (!ground) return;
    const auto any = [&](int axis) { return Random::Range(rotationOffsetMin[axis], rotationOffsetMax[axis]); };
    const float x = any(0), y = any(1), z = any(2);
    particleSystem->Turn = ToEuler(LookRotation(-ground.Normal, Follow->Forward()) * FromEuler(x, y, z));
    emitter->SetPosition(ground.Point + ground.Normal * heightOffset);
}

void GroundParticleEmitter::Detatch() {
    SetEnabled(false);
    particleSystem->Stop();
    Destroy(particleSystem->Object(), particleSystem->Life.y);
}

}  // namespace game
