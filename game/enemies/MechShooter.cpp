/*
 * Runs a walking gunner that picks between burst, missile and punch. `UpdateMe` keeps `toHero` and
 * the turning up to date each frame; `FixedUpdateMe` uses that vector to decide, first about the
 * punch, then once per `Tick` about shots. Each attack is a routine that starts with `BeginAttack`
 * and whose `Finally` clears `isBusy` again. Bursts and missiles share the handle `_shooting` and
 * the time `nextShotTime`, so that a punch can stop either.
 */
#include "game/enemies/MechShooter.h"

#include "engine/animation/Animator.h"
#include "engine/core/Guard.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "game/enemies/EnemyManager.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/RandomExtensions.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/foundation/tables/MechAnimHashes.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/population/CityAliveManager.h"

namespace game {

constexpr float Tick = 1;  // seconds between decisions

void MechShooter::OnStarted() {
    FlyingEnemy::OnStarted();
    TargetCombat->OnHit.Add(this, &MechShooter::TakeDamage);
    TargetCombat->OnDead.Add(this, &MechShooter::Dead);
    toHero = Vyrn->Object()->Position() - Pivot->Position();  // it may decide before its first frame
    if (useMissile) missileTries = Random::Range(RandomMissileTries.x, RandomMissileTries.y);
    nextShotTime = Time::Now() + double(Random::Range(ShootCooldown));
    // A random start spreads the decisions of mechs that appear together over the second.
    tickTimer = Random::Range(0.f, Tick);
}

// Replaces an earlier end, even a later one; the times don't add up.
void MechShooter::DontRotateCooldown(float cooldown) { noTrackUntil = Time::Now() + double(cooldown); }

void MechShooter::UpdateMe() {
    constexpr float Levels = 3, Turns = 5;  // a second
    const float dt = Time::Delta();
    toHero = Vyrn->Object()->Position() - Pivot->Position();
    const Quat now = PivotRotate->Rotation();
    // While dazed it keeps its heading and only levels pitch and roll. This goes before the test
    // for an attack, so it levels during one too. At 60 frames a second a step is 3/60, a
    // twentieth of what is left.
    if (Time::Now() < noTrackUntil)
        PivotRotate->SetRotation(Slerp(now, FromEuler(0, PivotRotate->EulerAngles().y, 0), Levels * dt));
    else if (!isAttackingMe())
        PivotRotate->SetRotation(Slerp(now, LookRotation(toHero), Turns * dt));
}

void MechShooter::FixedUpdateMe() {
    SetAssend(Vyrn->Object()->Position().y);
    // A punch leaves before the timer, so `tickTimer` stands still meanwhile and no new
    // destination is set.
    if (useMelee && IsInMelee()) return;
    tickTimer += Time::Delta();
    if (tickTimer < Tick) return;
    tickTimer = 0;
    SetDestination(CityAliveManager::VyrnNavPoint());
    // After `SetDestination`: while fire is held it still walks to the hero.
    if (EnemyManager::HoldsFire()) return;
    if (useMissile) TryMissile();
    TryBurst();
}

void MechShooter::BeginAttack(Name state, Vec2 cooldown) {
    constexpr float Fade = 0.1f;  // seconds
    // The cooldown counts from the start of the attack, not from its end. One that is shorter than
    // the attack is over before the attack is.
    nextShotTime = Time::Now() + double(Random::Range(cooldown));
    isBusy = true;
    ResetDestination();
    Animator->CrossFade(state, Fade);
}

// ---- at its feet ----

bool MechShooter::IsInMelee() {
    if (meleeActive) return true;
    // The range is squared: 6 m is written as 36. One step out of it, or held fire, starts the
    // wait again, so the hero must stay near for `MeleeCooldown` without a break. Until then it
    // goes on shooting.
    if (SquaredLength(toHero) > MeleeRange.y || EnemyManager::HoldsFire()) {
        meleeTimer = 0;
        return false;
    }
    meleeTimer += Time::Delta();
    if (meleeTimer < MeleeCooldown) return false;
    // Before the punch starts, because the `Finally` of the stopped routine clears `isBusy`, which
    // the punch needs set.
    _shooting.Stop();  // one thing at a time
    StartRoutine(PunchRoutine());
    return true;
}

Routine MechShooter::PunchRoutine() {
    constexpr double Recovers = 1.5;  // seconds
    // Runs however the routine ends. If `meleeActive` stayed set, `IsInMelee` would answer true
    // for good and the mech would never decide anything again.
    const Finally free([this] {
        isBusy = meleeActive = false;
        meleeTimer = 0;
    });
    meleeActive = true;
    BeginAttack(MechAnimHashes::Punch, ShootCooldown);
    co_await Seconds(double(MeleeHitTime));
    // Measured anew when the fist lands: a hero who has left the range by then is spared.
    if (SquaredLength(toHero) < MeleeRange.y)
        Vyrn->BigHitReaction(Animator->Object()->Position(), Vec3(0), true, false, "mech punch");
    co_await Seconds(Recovers);
}

// ---- from afar ----

bool MechShooter::MissileChance() {
    // A draw of 3 counts 2, 1, 0: two refusals, then a missile and a new draw.
    if (--missileTries > 0) return false;
    missileTries = Random::Range(RandomMissileTries.x, RandomMissileTries.y);
    return true;
}

void MechShooter::TryMissile() {
    const float distance = SquaredLength(toHero);
    if (Time::Now() < nextShotTime || distance > MissileRange.y) return;
    // With a `ShootRange.y` of 900 and a `MissileRange.y` of 3600, a hero 45 m away (2025) gets a
    // missile at once, one 20 m away (400) only when `MissileChance` agrees. The order of the
    // tests matters: it counts down only for shots that are due and within burst range.
    if (distance <= ShootRange.y && !MissileChance()) return;
    StartRoutine(_shooting, MissileRoutine());
}

Routine MechShooter::MissileRoutine() {
    const Finally free([this] { isBusy = false; });
    BeginAttack(MechAnimHashes::Missile, MissileCooldown);
    if (MissileAimTime > 0) co_await Seconds(double(MissileAimTime));
    EnemyManager::LaunchMissile(Missile, RandomExtensions::GetRandom(MissilePoints), Vyrn->Object());
    co_await Seconds(1);
}

void MechShooter::TryBurst() {
    if (Time::Now() >= nextShotTime && SquaredLength(toHero) <= ShootRange.y) StartRoutine(_shooting, BurstRoutine());
}

Routine MechShooter::BurstRoutine() {
    constexpr Vec2 Pause{0.09f, 0.14f};  // seconds
    const Finally free([this] { isBusy = false; });
    BeginAttack(MechAnimHashes::Burst, ShootCooldown);
    if (BurstAimTime > 0) co_await Seconds(double(BurstAimTime));
    // 8 to 13 shots. Whatever clears `isBusy` also ends the burst before its next shot.
    for (int shots = Random::Range(8, 14); shots > 0 && isBusy; --shots) {
        Shoot();
        co_await Seconds(double(Random::Range(Pause)));
    }
}

void MechShooter::Shoot() {
    constexpr float Spread = 0.02f, FlashTime = 2, Near = 20, Far = 200;
    const Ref<Transform> muzzle = RandomExtensions::GetRandom(ShooterPoints, _lastMuzzle);
    const Vec3 way = Normalised(Vyrn->Object()->Position() - muzzle->Position());
    // The offset is at most 0.02 of the way, so 2 m at a distance of 100 m.
    EnemyManager::CreateBulletTrail(muzzle->Position(), way + Random::Direction() * Random::Range(0.f, Spread));
    SelectorSpawner::SpawnSelector(GlobalAssets::MuzzleFlash, muzzle->Pose(), FlashTime);
    AudioPlayer::PlayAudio("weapons", "gunshot", 1, Object()->Position(), 0.5f, Random::Range(0.9f, 1.1f), Near, Far);
}

// ---- hurt ----

void MechShooter::TakeDamage(float) {
    constexpr int HitLayer = 1;
    constexpr float Dazed = 2;  // seconds
    Animator->Play(MechAnimHashes::Hit123(), HitLayer);
    // Counts before it is raised: with 3, the hits 1, 4 and 7 stagger it, so the first one does.
    // The clip above plays for each hit. `HitsToStagger` must not be 0, as it divides.
    if (_hits++ % HitsToStagger != 0) return;
    meleeTimer = 0;
    nextShotTime = Time::Now() + 1;
    DontRotateCooldown(Dazed);
}

void MechShooter::Dead() {
    if (IsDeadInvoked) return;  // it is hit again before it is gone
    InvokeDead();
    SelectorSpawner::SpawnSelector("effects", "ember sparks", {Pivot->Position(), NoRotation});
    Destroy(Object());
}

}  // namespace game
