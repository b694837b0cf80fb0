#pragma once
#include "engine/core/Fresh.h"
#include "engine/core/Maths.h"
#include "engine/scene/OnlyOne.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/Holders.h"
#include "game/foundation/pooling/TimedObjectPool.h"
#include "game/hero/projectiles/BulletTrail.h"
#include "game/view/effects/ShieldShaderControl.h"

namespace game {

/// Bullets and shields of all enemies, made in advance and used in turn. What is static does nothing while there is
/// none.
class EnemyManager : public Component, public OnlyOne<EnemyManager> {
public:
    PrefabSelector BulletTrail;
    Ref<ShieldShaderControl> ShieldPreset;

    static void CreateBulletTrail(Vec3 from, Vec3 direction);
    static void ShieldEffect(Ref<Transform> target, Vec3 offset, Vec3 from, float size);
    /// One that has a `MissileTrail` follows the target.
    static void LaunchMissile(const PrefabSelector& missile, Ref<Transform> from, Ref<Transform> target);
    /// He has just got up again, or a film is on: nobody aims at him.
    static bool HoldsFire();
    /// Ground near a place; zero when there is none.
    static Vec3 FlyingEnemySample(Vec3 from, float radius);

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnHeroDead(bool dead);

    Ref<SceneObject> _poolParent;
    double _sparedUntil = 0;  // game time
    Fresh<std::unique_ptr<TimedObjectPool<game::BulletTrail>>> _trails;
    Fresh<std::unique_ptr<TimedObjectPool<ShieldShaderControl>>> _shields;
};

}  // namespace game
