/*
 * Runs a fixed launcher whose barrel only pitches. Each fixed step turns the barrel if the hero
 * was noticed at the last look and lets the recoil die down; once per `UpdateInterval` it looks
 * again and may start `Shoot`. That routine announces the shot, waits `AimTime` and then launches.
 * Hits and death come in through the events of the `VyrnCombatTarget`, which `OnStarted`
 * subscribes to.
 */
#include "game/enemies/DeployedTurret.h"

#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "game/enemies/EnemyManager.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/RandomExtensions.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/session/GameManager.h"

#include <utility>

namespace game {

void DeployedTurret::OnStarted() {
    hero = GameManager::Instance()->VyrnController;
    if (Pivot) pivotParent = Pivot->Parent();
    nextShotTime = Time::Now() + double(Random::Range(ShootCooldown));
    combatTarget = Object()->Get<VyrnCombatTarget>();
    combatTarget->OnHit.Add(this, &DeployedTurret::TakeDamage);
    combatTarget->OnDead.Add(this, &DeployedTurret::Dead);
}

void DeployedTurret::FixedUpdateMe() {
    constexpr float Settles = 3;  // a second
    Vec3 way = hero->Object()->Position() - Pivot->Position();
    // The distance test further down uses this value too, so a hero below counts as if he were
    // level with the pivot.
    way.y = std::max(way.y, 0.f);  // it can't look down
    if (heroDetected) Aim(way);
    // A shot sets it to 1, which is gone after a third of a second.
    recoil = std::max(recoil - Settles * Time::Delta(), 0.f);
    detectTimer += Time::Delta();
    if (detectTimer < UpdateInterval) return;
    detectTimer = 0;
    heroDetected = SquaredLength(way) < DetectionRadius.y;
    if (heroDetected) TryShoot();
}

void DeployedTurret::Aim(Vec3 way) {
    const Vec3 local = Inverse(pivotParent->Rotation()) * way;
    // In the parent's space, a hero as far up as ahead gives `atan2` 45°, so a pitch of -45; the
    // default offset of 180 makes it 135. The clamp works before offset and recoil are added.
    const float pitch = std::clamp(-Degrees(std::atan2(local.y, local.z)), RotationClamp.x, RotationClamp.y);
    const Quat aimed = RotateTowards(Pivot->LocalRotation(), AngleAxis(pitch + AngularOffset + recoil, Right),
                                     AngularSpeed * Time::Delta());
    Pivot->SetLocalRotation(aimed * AngleAxis(std::sin(recoil) * RecoilSize * recoilSign, Right));
}

void DeployedTurret::TryShoot() {
    if (Time::Now() < nextShotTime || EnemyManager::HoldsFire()) return;
    // The cooldown counts from the warning, not from the launch, so `AimTime` is part of it.
    nextShotTime = Time::Now() + double(Random::Range(ShootCooldown));
    StartRoutine(Shoot());
}

Routine DeployedTurret::Shoot() {
    constexpr float FlashTime = 2;  // seconds
    OnAim();
    if (AimTime > 0) co_await Seconds(double(AimTime));
    const Ref<Transform> bore = RandomExtensions::GetRandom(ShootPoint);
    SelectorSpawner::SpawnSelector(MuzzleFlash, bore->Pose(), FlashTime);
    EnemyManager::LaunchMissile(Projectile, bore, hero->Object());
    recoil = 1;
    // The kick changes sign when the hero is behind the turret's own forward direction.
    const bool isAhead = glm::dot(hero->Object()->Position() - Pivot->Position(), Object()->Forward()) > 0;
    recoilSign = isAhead ? -1 : 1;
}

void DeployedTurret::TakeDamage(float) {
    constexpr float Kick = 0.2f;
    recoil = Kick;
    // A hit puts off the next shot by a fresh cooldown, whatever the damage. A `Shoot` that is
    // already waiting still fires.
    nextShotTime = Time::Now() + double(Random::Range(ShootCooldown));
}

void DeployedTurret::Dead() {
    constexpr float LiesFor = 5;               // seconds
    if (std::exchange(_isDead, true)) return;  // it is hit again before it is gone
    if (!SelectorUtil::isNull(DestroyEffect)) SelectorSpawner::SpawnSelector(DestroyEffect, Pivot->Pose(), LiesFor);
    Destroy(Object());
}

}  // namespace game
