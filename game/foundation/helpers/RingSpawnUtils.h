#pragma once
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

class RingSpawnUtils {
public:
    /// Copies of a template on a level circle, each facing outwards and then turned by `rotationOffset`.
    static std::vector<Ref<SceneObject>> SpawnCircularRing(const Ref<SceneObject>& prefab, Quat rotationOffset,
                                                           int count, Vec3 center, float radius);
};

}  // namespace game
