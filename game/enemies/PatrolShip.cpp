/*
 * Releases flying enemies at random intervals while fewer than MaxSpawnCount are out. Each release
 * looks for ground near SpawnPoint, spawns there and raises the count, which the enemy's
 * CallOnDisable lowers again.
 */
#include "game/enemies/PatrolShip.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "game/enemies/EnemyManager.h"
#include "game/enemies/FlyingEnemy.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/hero/VyrnController.h"
#include "game/session/GameManager.h"

namespace game {

void IAirShip::OnStarted() { hero = GameManager::Instance()->VyrnController; }

void PatrolShip::OnStarted() {
    IAirShip::OnStarted();
    nextSpawnTime = Time::Now() + double(Random::Range(SpawnCooldown));
}

void PatrolShip::FixedUpdateMe() {
    if (Time::Now() < nextSpawnTime) return;
    // Drawn before the attempt, so a failed one also waits a full cooldown and isn't repeated
    // every step.
    nextSpawnTime = Time::Now() + double(Random::Range(SpawnCooldown));
    SpawnFlyingEnemy();
}

void PatrolShip::SpawnFlyingEnemy() {
    constexpr float Search = 200;  // metres
    if (SpawnedCount >= MaxSpawnCount) return;
    const Vec3 ground = EnemyManager::FlyingEnemySample(SpawnPoint->Position(), Search);
    // The origin stands for no place found.
    if (Approximately(ground, Vec3(0))) return;
    const Ref<SceneObject> spawned = SelectorSpawner::SpawnSelector(HighEnemies, {ground, NoRotation});
    if (!spawned) return;
    const auto enemy = spawned->Get<FlyingEnemy>();
    enemy->SetTempSpawnPoint(FakeSpawnPoint->Position());
    ++SpawnedCount;
    enemy->CallOnDisable = {this, &PatrolShip::OnSpawnedDisabled};
    OnReleased(spawned);
}

}  // namespace game
