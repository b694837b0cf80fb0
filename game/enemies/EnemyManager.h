#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// Bullets and shields of all enemies. What is static does nothing while there is none.
class EnemyManager : public DispatchedBehaviour {
public:
    static void CreateBulletTrail(Vec3 from, Vec3 direction) {}
    static void ShieldEffect(Ref<Transform> target, Vec3 offset, Vec3 from, float size) {}
};

}  // namespace game
