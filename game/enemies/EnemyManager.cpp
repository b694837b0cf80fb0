/*
 * Serves all enemies with shared effects and with the rule for when they must not shoot. The pools
 * are filled in two steps, shields in `OnCreated` and trails in `OnStarted`, and either may be
 * missing; the static methods test for that and then show nothing. When the hero gets up again,
 * `OnHeroDead` clears the shots in the air and sets the time until which `HoldsFire` answers yes.
 */
#include "game/enemies/EnemyManager.h"

#include "engine/core/Time.h"
#include "engine/navigation/Navigation.h"
#include "engine/scene/Scene.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/hero/VyrnState.h"
#include "game/hero/projectiles/BulletTrail.h"
#include "game/hero/projectiles/ProjectileBase.h"
#include "game/view/effects/ShieldShaderControl.h"

namespace game {

constexpr int Trails = 20, Shields = 8;
constexpr float Lifetime = 2;  // seconds

void EnemyManager::OnCreated() {
    _poolParent = NewObject("bullets and shields");
    if (ShieldPreset)
        _shields = std::make_unique<TimedObjectPool<ShieldShaderControl>>(ShieldPreset, Shields, Lifetime, _poolParent);
}
void EnemyManager::OnStarted() {
    // Inside the class `BulletTrail` names the selector, so the type needs its namespace. Until
    // this has run, `CreateBulletTrail` draws nothing.
    if (const auto trail = SelectorSpawner::GetPrefab<game::BulletTrail>(BulletTrail))
        _trails = std::make_unique<TimedObjectPool<game::BulletTrail>>(trail, Trails, Lifetime, _poolParent);
    if (const Ref<VyrnState> hero = VyrnState::TryGetInstance()) hero->OnDead.Add(this, &EnemyManager::OnHeroDead);
}

bool EnemyManager::HoldsFire() {
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    const bool isFilmed = hero && (hero->cutsceneMode || hero->IsSpared);
    // A film counts even without a manager; the time of grace needs one.
    return isFilmed || (Instance() && Time::Now() < Instance()->_sparedUntil);
}

/// What is still in the air would meet him as he stands up.
void EnemyManager::OnHeroDead(bool dead) {
    constexpr double Spared = 6;  // seconds
    // The event comes with true when he dies and false when he is back. Only the return matters
    // here, so the grace of 6 seconds starts as he gets up and isn't used up while he lies there.
    if (dead) return;
    _sparedUntil = Time::Now() + Spared;
    for (const Ref<ProjectileBase>& shot : Scene::All<ProjectileBase>())
        if (shot->IsEnabled()) shot->ExecuteDestruction();
}

void EnemyManager::CreateBulletTrail(Vec3 from, Vec3 direction) {
    const Ref<EnemyManager> all = Instance();
    // The first test is for the manager, the second for its pool, which exists only if the
    // selector yielded a prefab.
    if (all && *all->_trails) (*all->_trails)->Get()->Shoot(from, direction);
}

void EnemyManager::ShieldEffect(Ref<Transform> target, Vec3 offset, Vec3 from, float size) {
    const Ref<EnemyManager> all = Instance();
    if (!all || !*all->_shields) return;
    const Ref<ShieldShaderControl> shield = (*all->_shields)->Get();
    shield->Object()->SetLocalScale(size);
    shield->SetTarget(target, offset);
    shield->TriggerRipple(from);
}

void EnemyManager::LaunchMissile(const PrefabSelector& missile, Ref<Transform> from, Ref<Transform> target) {
    const Ref<SceneObject> launched = SelectorSpawner::SpawnSelector(missile, from->Pose());
    // The target is given after spawning. If nothing was spawned, or it has no `MissileTrail`, no
    // target is set.
    if (const auto flies = launched ? launched->Get<MissileTrail>() : nullptr) flies->Target = target;
}

Vec3 EnemyManager::FlyingEnemySample(Vec3 from, float radius) {
    return Navigation::NearestPoint(from, radius).value_or(Vec3(0));
}

}  // namespace game
