/*
 * Moves a fixed number of flakes through a box that follows something, and draws them in one go.
 * OnStarted fills three lists in which the same index means the same flake. Each late frame a
 * parallel job moves the flakes and writes their matrices, and drawing waits for it.
 */
#include "game/sky/weather/GPUParticleEmitter.h"

#include "engine/core/Time.h"
#include "engine/jobs/Jobs.h"
#include "engine/render/Camera.h"
#include "game/sky/weather/Drops.h"

#include <cmath>

namespace game {

namespace {

struct SnowJob {
    float dt, fallSpeed, windSpeed;
    Vec2 noiseData;
    Vec3 emitterSize, worldCenter;
    std::span<Vec3> particlePosition;
    std::span<const Vec2> seeds;
    std::span<Mat4> instanceData;

    // Touches nothing but the entries of its own flake, so batches can run side by side.
    void operator()(int flake) {
        Vec3& at = particlePosition[size_t(flake)];
        const auto [speed, size] = std::pair(seeds[size_t(flake)].x, seeds[size_t(flake)].y);
        at.y -= speed * fallSpeed * dt;
        if (noiseData.x > 0) at.x += noiseData.y * std::sin(dt * noiseData.x * (at.z + at.y));
        at.z += speed * windSpeed * dt;
        // One box a frame, so that a jump of the camera is followed within a few.
        const Vec3 off = at - worldCenter, half = emitterSize * 0.5f;
        // A flake that leaves comes back on the other side: in a box of 20 around 0, 10.5 becomes
        // -9.5.
        for (int axis = 0; axis < 3; ++axis)
            if (std::abs(off[axis]) > half[axis]) at[axis] -= std::copysign(emitterSize[axis], off[axis]);
        instanceData[size_t(flake)] = PlaceDrop(at, size);
    }
};

}  // namespace

void GPUParticleEmitter::OnStarted() {
    // Chosen once: a main camera that appears or changes later is not picked up.
    if (!followTransform) followTransform = Camera::Main() ? Camera::Main()->Object() : Object();
    if (!quadMesh) quadMesh = DropSquare();
    for (int i = 0; i < particleCount; ++i) {
        _positions->push_back(followTransform->Position() + ScatterIn(emitterSize));
        const float speed = Random::Range(speedRange);
        _seeds->push_back({speed, Random::Range(sizeRange)});
    }
    // The job writes by index and cannot add entries, so the room has to be there before.
    _matrices->resize(_positions->size());
}

void GPUParticleEmitter::OnLateFrame() {
    if (!particleMaterial || _positions->empty() || !followTransform) return;
    constexpr int Batch = 64;
    // The job holds views of the lists, which must not change size before Complete returns.
    ParallelFor(int(_positions->size()), Batch,
                SnowJob{unscaledTime ? Time::UnscaledDelta() : Time::Delta(), fallSpeed, windSpeed, noise, emitterSize,
                        followTransform->Position(), *_positions, *_seeds, *_matrices})
        .Complete();
    DrawInstances(*_matrices, {.Mesh = quadMesh, .Material = particleMaterial});
}

}  // namespace game
