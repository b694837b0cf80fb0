/*
 * Lets rain fall in a box that follows something, and draws it while it is switched on and the
 * hero is outdoors. Each late frame adds missing drops, works out the wind, moves the drops in a
 * parallel job and then draws them. Positions are kept in the world, so drops do not travel along
 * with the camera; they are wrapped back into the box. Wind comes from the override, else from the
 * character's movement, else from windVelocity.
 */
#include "game/sky/weather/GPURainEmitter.h"

#include "engine/core/Time.h"
#include "engine/jobs/Jobs.h"
#include "engine/render/Camera.h"
#include "game/hero/VyrnState.h"
#include "game/sky/weather/Drops.h"

#include <algorithm>

namespace game {

namespace {

/// Lets the drops fall, and brings those that leave the box back on its other side.
struct RainUpdateJob {
    float dt;
    Vec3 windVelocity, worldCenter, emitterSize;
    std::span<const float> randomSpeeds;
    std::span<Vec4> particleData;
    std::span<Mat4> instanceMatrices;

    void operator()(int drop) {
        Vec4& data = particleData[size_t(drop)];
        // The least size keeps a flat box from dividing by zero.
        const Vec3 lower = worldCenter - emitterSize * 0.5f, size = glm::max(emitterSize, Vec3(1e-4f));
        const Vec3 inBox = Vec3(data) + windVelocity * (randomSpeeds[size_t(drop)] * dt) - lower;
        // Taking off whole boxes brings a drop back from any distance in one step: 42 from the
        // lower edge of a box of 20 becomes 2. The size in w is kept.
        data = Vec4(inBox - size * glm::floor(inBox / size) + lower, data.w);
        instanceMatrices[size_t(drop)] = PlaceDrop(Vec3(data), data.w);
    }
};

}  // namespace

void GPURainEmitter::SetOverrideWindVelocity(Vec3 velocity) {
    _overrideWindVelocity = velocity;
    // Zero means no override, and the wind returns to its own value at once instead of fading
    // back.
    if (velocity == Vec3(0)) _currentWind = windVelocity;
}

void GPURainEmitter::OnStarted() {
    _currentWind = windVelocity;
    // Without a main camera this stays empty, and OnLateFrame does nothing until it is set.
    if (!followTransform && Camera::Main()) followTransform = Camera::Main()->Object();
    if (!quadMesh) quadMesh = DropSquare();
}

Vec3 GPURainEmitter::Center() const {
    Vec3 center = followTransform->Position();
    // Keeps the top of the box at or below the clouds: at cloudHeight 100 and a height of 20, its
    // middle stays at 90 or lower.
    if (clampToCloudHeight) center.y = std::min(center.y, cloudHeight - emitterSize.y / 2);
    return center;
}

// The lists grow but do not shrink. After particleCount is lowered, the drops beyond it rest
// undrawn, and are used again when it rises.
void GPURainEmitter::Grow(int count) {
    for (size_t drop = _particleData->size(); drop < size_t(count); ++drop) {
        const Vec3 at = Center() + ScatterIn(emitterSize);
        _particleData->push_back(Vec4(at, Random::Range(sizeRange)));
        _randomSpeeds->push_back(Random::Range(speedVariance));
    }
    _instanceMatrices->resize(_particleData->size());
}

void GPURainEmitter::UpdateWind() {
    constexpr float LeastSpeed = 4, FollowPerSecond = 2;
    if (_overrideWindVelocity != Vec3(0)) {
        _currentWind = _overrideWindVelocity;
    } else if (!characterController) {
        _currentWind = windVelocity;
    } else {
        // Rain comes against the movement: running at 10 along z with a velocityPercentage of 1
        // gives -10.
        Vec3 towards = characterController->Velocity() * -velocityPercentage;
        if (glm::length(towards) < LeastSpeed) towards = Vec3(0, 0, LeastSpeed);
        // Set after the test above, so that the fall does not count as movement.
        towards.y = downwardVelocity;
        _currentWind = Lerp(_currentWind, towards, FollowPerSecond * Time::Delta());
    }
}

void GPURainEmitter::OnLateFrame() {
    // Cleared before the test, so that it is 0 in every frame without rain.
    _drawnCount = 0;
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    // While this holds, the drops also stand still. It also guards Center, which uses
    // followTransform without asking.
    if (!emit || particleCount < 1 || !rainMaterial || !followTransform || (hero && hero->isInsideBuilding())) return;
    Grow(particleCount);
    UpdateWind();

    constexpr int Batch = 128;
    // Counts to particleCount, not to the size of the lists, which may be longer; Grow has made
    // sure they are not shorter.
    ParallelFor(particleCount, Batch,
                RainUpdateJob{unscaledTime ? Time::UnscaledDelta() : Time::Delta(), _currentWind, Center(), emitterSize,
                              *_randomSpeeds, *_particleData, *_instanceMatrices})
        .Complete();

    static const PropertyId wind("Wind"), heightFade("HeightFade");
    rainMaterial->Set(wind, _currentWind);
    rainMaterial->Set(heightFade, Clamp01(_heightFade));
    DrawInstances(std::span<const Mat4>(*_instanceMatrices).first(size_t(particleCount)),
                  {.Mesh = quadMesh, .Material = rainMaterial});
    _drawnCount = particleCount;
}

}  // namespace game
