#pragma once
#include "engine/core/Random.h"
#include "engine/render/Mesh.h"
#include "game/Game.h"

namespace game {

// What rain and snow have in common: small squares in a box around the camera.

/// 1 m wide, seen from both sides by two-sided materials.
std::shared_ptr<Mesh> DropSquare();
/// Anywhere in the box.
inline Vec3 ScatterIn(Vec3 size) {
    const float x = Random::Range(-0.5f, 0.5f), y = Random::Range(-0.5f, 0.5f), z = Random::Range(-0.5f, 0.5f);
    return Vec3(x, y, z) * size;
}
inline Mat4 PlaceDrop(Vec3 at, float size) {
    return {Vec4(size, 0, 0, 0), Vec4(0, size, 0, 0), Vec4(0, 0, size, 0), Vec4(at, 1)};
}

}  // namespace game
