/*
 * Drives a drone that turns to the hero, follows him and fires bursts from two guns in turn.
 * `UpdateMe` does the turning and the jolts and keeps `toHero` current; `FixedUpdateMe` sets the
 * height at each step, but picks a destination and tries to shoot only once per `Tick`. Shots and
 * hits add to `recoilEuler`, which `UpdateMe` plays out on `PivotAnimate`, so that the aim of the
 * pivot itself is not disturbed.
 */
#include "game/enemies/DroneShooter.h"

#include "engine/core/Guard.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/RigidBody.h"
#include "game/enemies/EnemyManager.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/time/TavroTimeManager.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/population/CityAliveManager.h"

namespace game {

constexpr float Tick = 1;  // seconds between decisions

void DroneShooter::OnStarted() {
    FlyingEnemy::OnStarted();
    TargetCombat->OnHit.Add(this, &DroneShooter::TakeDamage);
    TargetCombat->OnDead.Add(this, &DroneShooter::Dead);
    toHero = Vyrn->Object()->Position() - Pivot->Position();  // it may decide before its first frame
    nextShotTime = Time::Now() + double(Random::Range(ShootCooldown));
    tickTimer = Random::Range(0.f, Tick);  // who came together does not decide together
}

void DroneShooter::UpdateMe() {
    constexpr float Turns = 5, Jolts = 10, Calms = 8, Still = 0.1f;
    const float dt = Time::Delta();
    toHero = Vyrn->Object()->Position() - Pivot->Position();
    if (!isAttackingMe()) Pivot->SetRotation(Slerp(Pivot->Rotation(), LookRotation(toHero), Turns * dt));
    PivotAnimate->SetLocalRotation(Slerp(PivotAnimate->LocalRotation(), FromEuler(recoilEuler), Jolts * dt));
    // The animated part chases `recoilEuler` while that sinks back to zero, which gives a quick
    // jolt and a soft return. The limit is squared: below about 0.3 degrees it is left as it is.
    if (SquaredLength(recoilEuler) > Still) recoilEuler = Lerp(recoilEuler, Vec3(0), Calms * dt);
}

void DroneShooter::FixedUpdateMe() {
    SetAssend(Vyrn->Object()->Position().y);
    tickTimer += Time::Delta();
    if (tickTimer < Tick) return;
    tickTimer = 0;
    SetDestination(CityAliveManager::VyrnNavPoint());
    TryShoot();
}

void DroneShooter::TryShoot() {
    // `ShootRange.y` is compared with a squared length: 900 there means 30 metres.
    if (Time::Now() < nextShotTime || SquaredLength(toHero) > ShootRange.y || EnemyManager::HoldsFire()) return;
    // Counted from the start of the burst, so the warning and the pauses between shots are part of
    // the cooldown.
    nextShotTime = Time::Now() + double(Random::Range(ShootCooldown));
    StartRoutine(BurstRoutine());
}

Routine DroneShooter::BurstRoutine() {
    constexpr Vec2 Pause{0.1f, 0.3f};  // seconds
    // Clears the flag when the coroutine's frame goes, whether the burst has run to its end or is
    // dropped at one of the waits.
    const Finally free([this] { isBusy = false; });
    isBusy = true;
    ResetDestination();
    OnAim();
    if (AimTime > 0) co_await Seconds(double(AimTime));
    // Worked out after the wait, from where the hero is by then, and kept for the whole burst:
    // later shots don't follow him.
    const Vec3 aim = ShootPoint(toHero, ShootRange.x);
    bool left = false;
    // The right gun begins. A pause follows the last shot as well, so the drone stays busy a
    // little longer.
    for (int shots = Random::Range(2, 5); shots > 0; --shots, left = !left) {
        Shoot(aim, left);
        co_await Seconds(double(Random::Range(Pause)));
    }
}

/// Its guns fire side by side, not towards one point.
void DroneShooter::Shoot(Vec3 aim, bool left) {
    constexpr float Climbs = 20, Swings = 15;  // degrees
    constexpr float FlashTime = 2, Near = 20, Far = 200;
    const Ref<Transform> gun = left ? LeftShooter : RightShooter;
    // The aim is shifted sideways by the gun's own offset in the pivot's space: for a gun at x =
    // 0.5, a point at (0, 0, 20) becomes (0.5, 0, 20), and the two lines of fire stay parallel.
    const Vec3 ahead = Pivot->ToWorld(Pivot->ToLocal(aim) + gun->LocalPosition().x * Right);
    EnemyManager::CreateBulletTrail(gun->Position(), ahead - gun->Position());
    SelectorSpawner::SpawnSelector(MuzzleFlash, gun->Pose(), FlashTime);
    // Added, not set: quick shots pile up. The sideways part changes sign with the gun.
    recoilEuler += Vec3(-Climbs, left ? Swings : -Swings, 0);
    AudioPlayer::PlayAudio("weapons", "gunshot", 0, Object()->Position(), 0.5f, Random::Range(0.9f, 1.1f), Near, Far);
}

void DroneShooter::TakeDamage(float) {
    constexpr float Jolt = 70;  // degrees
    recoilEuler += Random::Direction() * Jolt;
    // This replaces the time that was set, so it can also bring a distant shot nearer. A burst
    // under way goes on.
    nextShotTime = Time::Now() + 1;
}

void DroneShooter::Dead() {
    if (IsDeadInvoked) return;  // it is hit again before it is gone
    InvokeDead();
    LeaveWreck();
    TavroTimeManager::AddSlomo("drone destroyed", 0.2f, 0.5f);
    Destroy(Object());
}

/// It flies off, away from the hero.
void DroneShooter::LeaveWreck() {
    constexpr float Force = 30, Radius = 1000, Lift = 0.25f, Tumbles = 10;
    // Without a wreck prefab the drone simply vanishes.
    if (!DestroyedPrefab) return;
    const auto wreck = Instantiate(DestroyedPrefab, Pivot->Pose())->Get<RigidBody>();
    wreck->AddExplosion(Force, Vyrn->Object()->Position(), Radius, Lift, Push::VelocityChange);
    wreck->AddTorque(Random::Direction() * Tumbles, Push::VelocityChange);
}

}  // namespace game
