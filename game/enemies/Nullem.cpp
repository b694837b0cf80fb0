/*
 * Drives the golem's walking, his choice of attacks, their hits and his death. Each frame
 * `UpdateMe` first matches `isActing` to the attack layer of the animator, then turns him and lets
 * `Choose` start an attack or renew his path. An attack only starts a state; the damage comes when
 * its clip calls `GroundSlamHit` or `NearAttackHit`, measured from where the hero is at that
 * moment. `Die` stops everything but leaves the body in place until `DeadEffect` removes it.
 */
#include "game/enemies/Nullem.h"

#include "engine/core/Time.h"
#include "engine/navigation/NavAgent.h"
#include "game/enemies/BreaksWalls.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/AnimHashes.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/fight/VyrnLaserTarget.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"
#include "game/view/CameraFeel.h"

#include <algorithm>

namespace game {

static constexpr float Fade = 0.15f;          // seconds into an attack
static constexpr float ShortestCooldown = 5;  // seconds after any attack
static constexpr float Nothing = 0.001f;      // m²: he stands in the middle of him
static constexpr float FullWeight = 0.8f;     // of a clip that may be heard and felt
static constexpr std::string_view SlamDamage = "golem slam", PunchDamage = "golem punch";

// ---- life ----

void Nullem::OnCreated() {
    GenericAgent::OnCreated();
    if (!animator) animator = Object()->FirstInChildren<Animator>();
    if (animator) {
        leftFoot = animator->Bone(HumanBone::LeftFoot);
        rightFoot = animator->Bone(HumanBone::RightFoot);
    }
    // His own target wins over one set before. One of the two must exist, since it is used
    // unchecked from here on.
    if (const Ref<VyrnCombatTarget> found = Object()->Get<VyrnCombatTarget>()) TargetCombat = found;
    laserTarget = Object()->Get<VyrnLaserTarget>();
    baseDamageMultiplier = TargetCombat->IncomingDamageMultiplier;
    // The health he has now is what the bar counts as full.
    maxHealth = std::max(TargetCombat->Health, 0.f);
    TargetCombat->IncludeChildColliders = true;
    TargetCombat->OnHit.Add(this, &Nullem::TakeHit);
    TargetCombat->OnDead.Add(this, &Nullem::Die);
    if (laserTarget) laserTarget->IncludeChildColliders = laserTarget->SyncWithVyrnCombat = true;
    // `UpdateMe` turns him to the hero; an agent that turned him along its path would work against
    // it.
    if (Agent) Agent->TurnsItself = false;
}

void Nullem::OnStarted() {
    healthBar.Create(this);
    ShowHealth(false);
}

void Nullem::OnEnabled() {
    GenericAgent::OnEnabled();
    healthBar.Show(true);
    StartProtection();
}

void Nullem::OnDisabled() {
    healthBar.Show(false);
    EndStones();
    isActing = false;
    // If he lives, the agent is released, so that he can walk when he is enabled again. If he is
    // dead, it stays stopped.
    if (Agent) Agent->SetStopped(isDead);
    for (const Ref<SceneObject>& rock : {heldRock, _flyingRock})
        if (rock) Destroy(rock);  // nobody moves it any more
    GenericAgent::OnDisabled();
}

void Nullem::OnDestroyed() {
    if (TargetCombat) {
        TargetCombat->OnHit.Remove(this, &Nullem::TakeHit);
        TargetCombat->OnDead.Remove(this, &Nullem::Die);
    }
    healthBar.Destroy();
}

void Nullem::ShowHealth(bool shake) { healthBar.SetFill(TargetCombat->Health, maxHealth, shake); }
void Nullem::TakeHit(float) { ShowHealth(!isDead); }

// ---- what he does next ----

void Nullem::UpdateMe() {
    if (isDead || !Vyrn || !animator) return;
    // First, so that the walking clip and the return below go by the state of this frame.
    FollowAction();
    const bool walks =
        !isActing && CanWalk() && !Agent->IsStopped() &&
        (Agent->IsPathPending() || (Agent->HasPath() && Agent->RemainingDistance() > Agent->StoppingDistance));
    animator->Set(MovingParamId, walks);
    if (isActing) return;
    const Vec3 toHero = Vyrn->Object()->Position() - Object()->Position(), flat = X0Z(toHero);
    // Without a level distance there is no direction to look in. The step is a share of the angle
    // left: at 5 and 60 frames a second, a twelfth.
    if (SquaredLength(flat) > Nothing)
        Object()->SetRotation(Slerp(Object()->Rotation(), LookRotation(flat), turnSpeed * Time::Delta()));
    Choose(toHero);
}

/// Also while it only fades in: he would walk on.
bool Nullem::Acts() const {
    // A named next state means that a fade is running, and that one counts. So he is also free as
    // soon as the fade back to `Null` begins, not when it ends.
    const StateInfo& coming = animator->Next(AttackLayer);
    return (coming.Name ? coming : animator->Current(AttackLayer)).Name != AnimHashes::Null;
}

void Nullem::FollowAction() {
    const bool acts = Acts();
    if (acts == isActing) return;
    isActing = acts;
    if (Agent) Agent->SetStopped(acts);
    // `Stand` has dropped his destination; a time of 0 lets `Choose` ask for a new path in this
    // same frame.
    if (!acts) nextRepathTime = 0;
}

void Nullem::Choose(Vec3 toHero) {
    const double now = Time::Now();
    // Blocks attacks only: the rock timer runs on, and he still walks.
    const bool blocked = respawnPending || isSummoning || isSpawningStones || now < attackGateTime;
    // Above his head nobody is near, however small the way along the ground is.
    const bool isAbove = toHero.y > Reach;
    const auto isWithin = [=](float range) { return !isAbove && SquaredLength(X0Z(toHero)) <= range * range; };
    const bool isFar = isAbove || SquaredLength(X0Z(toHero)) >= rockThrowMinDistance * rockThrowMinDistance;
    // Must be far without a break: one frame nearer starts it at 0. It stands still during an
    // attack, as `Choose` isn't called then.
    rockTimer = isFar ? rockTimer + Time::Delta() : 0;

    // The order is the priority. By default a hero at 3 m is punched, at 5 m slammed, at 8 m only
    // followed, and from 10 m on gets a rock after 5 seconds. Both the punch and the slam would
    // reach him at 3 m, but the punch is ready again after 2 seconds, before the common wait of 5
    // is over, so it wins there each time.
    if (!blocked && isWithin(nearAttackRange) && now >= nearAttackReadyTime) {
        nearAttackReadyTime = now + nearAttackCooldown;
        StartAttack(nearAttackState);
    } else if (!blocked && isWithin(groundSlamRange) && now >= slamReadyTime) {
        slamReadyTime = now + groundSlamCooldown;
        StartAttack(groundSlamState);
    } else if (!blocked && isFar && rockTimer >= rockThrowCooldown) {
        rockTimer = 0;
        StartAttack(rockThrowState);
    } else if (now >= nextRepathTime) {
        nextRepathTime = now + repathInterval;
        if (CanWalk()) Agent->SetDestination(CityAliveManager::VyrnNavPoint());
    }
}

void Nullem::StartAttack(Name state) {
    // Set at once, not left to `FollowAction`. That one then sees no change until the state has
    // ended.
    isActing = true;
    // From the start of the attack: if its state lasts 2 seconds, at least 3 more pass before the
    // next one.
    attackGateTime = Time::Now() + std::max(ShortestCooldown, globalAttackCooldown);
    Stand();
    animator->CrossFade(state, Fade, AttackLayer);
}

void Nullem::Stand() {
    if (Agent) Agent->SetStopped(true);
    ResetDestination();
}

// ---- his fists and feet ----

void Nullem::GroundSlamHit() {
    constexpr float Felt = 100, Blast = 15;  // metres
    const Vec3 here = Object()->Position();
    CameraFeel::ShockWave(here, groundSlamRange, false);
    HitInRange(groundSlamRange, groundSlamHeight, groundSlamForce, true, SlamDamage);
    CameraFeel::CameraShake(SlamShake.Asset(), here, Felt);
    GameManager::ExplodeRadius(here, Blast, true, true, true, false);
}

void Nullem::ShakeHouses() {
    // This `Reach` hides the one of the class. The four ways are fixed axes, whichever way he
    // faces.
    constexpr float Reach = 16, Height = 5;  // metres
    for (const Vec3 way : {Forward, Right, -Forward, -Right})
        BreaksWalls::Break(Object()->Position() + Up * Height, way, Reach);
}

void Nullem::NearAttackHit() {
    constexpr float Felt = 50;  // metres
    HitInRange(nearAttackRange, Reach, nearAttackForce, false, PunchDamage);
    CameraFeel::CameraShake(AttackShake.Asset(), Object()->Position(), Felt);
}

void Nullem::HitInRange(float range, float height, float force, bool fly, std::string_view key) {
    if (!Vyrn) return;
    const Vec3 here = Object()->Position(), toHero = Vyrn->Object()->Position() - here, flat = X0Z(toHero);
    // Only height above him spares the hero; one who stands lower is still hit. For the default
    // slam, 5 m away and 1 m up is a hit (25 of 36 m²), 5 m away and 3 m up is not, as the limit
    // is 2.5 m.
    if (SquaredLength(flat) > range * range || toHero.y > height) return;
    // A hero right in the middle is thrown the way the golem faces, as a zero vector can't be
    // normalised.
    const Vec3 way = SquaredLength(flat) > Nothing ? Normalised(flat) : Object()->Forward();
    Vyrn->BigHitReaction(here, way * force, fly, false, key);
}

void Nullem::Footstep(ClipEvent event, int right) {
    constexpr float Felt = 75, DustLasts = 4;  // metres, seconds
    const Ref<Transform> foot = right ? rightFoot : leftFoot;
    // While two clips blend, both may report a step. If their weights add up to 1, only one can
    // reach 0.8, so a step doesn't count twice.
    if (event.Weight < FullWeight || !foot) return;
    const Vec3 at = foot->Position();
    if (!SelectorUtil::isNull(FootStep)) CameraFeel::CameraShake(FootStep.Asset(), at, Felt);
    if (!SelectorUtil::isNull(FootstepParticle))
        SelectorSpawner::SpawnSelector(FootstepParticle, {at, NoRotation}, DustLasts);
    // Happens even when neither a shake nor dust is set.
    GameManager::ExplodeRadius(at, footstepDamageRadius, true, true, true, false);
}

void Nullem::Foley(ClipEvent event) {
    if (event.Weight >= FullWeight) AudioPlayer::PlayAudio(Foley_SFX, Object()->Position(), 1, 1, 1, 100);
}

// ---- his end ----

void Nullem::Die() {
    if (isDead) return;
    // Before all else: a second call returns above, and from now on `UpdateMe` does nothing, so no
    // attack can replace the dying state.
    isDead = isActing = true;
    EndStones();
    AudioPlayer::PlayAudio(Dead_SFX, Object()->Position(), 0.8f, 1, 1, 200);
    if (stoneSpawnEffect) Destroy(stoneSpawnEffect);
    // The braces hold copies of both refs, so the loop doesn't depend on what `RockImpact` does to
    // the members.
    for (const Ref<SceneObject>& rock : {heldRock, _flyingRock})
        if (rock) RockImpact(rock, false);
    Stand();
    animator->Set(MovingParamId, false);
    animator->CrossFade(deathState, Fade, AttackLayer);
    TargetCombat->SetEnabled(false);
    TargetCombat->DontSnap = true;
    if (laserTarget) laserTarget->SetEnabled(false);
    ShowHealth(false);
    healthBar.Destroy();
    // Last, so that listeners find him already stopped, his targets switched off and his bar gone.
    OnDead();
}

void Nullem::DeadEffect() {
    constexpr float Felt = 200, WaveSpeed = 2;    // metres; of the picture per second
    constexpr Vec3 Middle{0.37f, 0.82f, -3.62f};  // of him when he lies there
    const Vec3 here = Object()->Position();
    // `Middle` is in his own space and so follows the way he lies.
    SelectorSpawner::SpawnSelector(deadVFX, {Object()->ToWorld(Middle), Object()->Rotation()});
    CameraFeel::CameraShake(DeadShake.Asset(), here, Felt);
    CameraFeel::ShockWave(here, WaveSpeed, false);
    Destroy(Ref<SceneObject>(Object()->Parent() ? Object()->Parent() : Object()));
}

}  // namespace game
