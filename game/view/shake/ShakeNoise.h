#pragma once
#include "engine/core/Random.h"
#include "game/Game.h"

namespace game {

/// Where a shake begins to walk through the noise.
inline Vec3 AnyNoiseCoordinates(engine::RandomSource& random) {
    constexpr float Size = 32;
    const float x = random.Range(0.f, Size), y = random.Range(0.f, Size);
    return {x, y, random.Range(0.f, Size)};
}

/// Three numbers of -0.5..0.5 that wander as `at` does.
inline Vec3 NoiseAt(Vec3 at, Vec3 rows = {0, 0.4f, 0.8f}) {
    return Vec3(PerlinNoise(at.x, rows.x), PerlinNoise(at.y, rows.y), PerlinNoise(at.z, rows.z)) - 0.5f;
}

}  // namespace game
