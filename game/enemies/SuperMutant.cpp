/*
 * Drives a flying boss that keeps near the hero, picks attacks by timers and reacts to hits.
 * FixedUpdateMe renews his path about once a second, while UpdateMe turns him and, when he is idle
 * and in range, lets Choose advance the timers. Attacks are routines started into _attack; isBusy
 * keeps a second one from starting, and a guard in each routine clears it at the end. Hits count
 * down to a counter punch or a stagger, both of which can hold up the path. Dead stops the attack
 * and bursts the fireballs he still has in the air.
 */
#include "game/enemies/SuperMutant.h"

#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Guard.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/navigation/NavAgent.h"
#include "game/destruction/SingleBuilding.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/RingSpawnUtils.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/motion/RoutineUtils.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/AnimHashes.h"
#include "game/foundation/time/TavroTimeManager.h"
#include "game/hero/VyrnController.h"
#include "game/hero/body/Vyrn_SFX.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/projectiles/ProjectileBase.h"
#include "game/population/CityAliveManager.h"
#include "game/view/CameraFeel.h"

#include <algorithm>

namespace game {

static constexpr float Fade = 0.2f;    // seconds into an attack
static constexpr float HitForce = 30;  // m/s that the hero is knocked back
static constexpr float WaveSpeed = 2;  // of a blow's ring, of the picture per second
static constexpr float FarAway = 200;  // metres at which his blasts are still felt and heard
static constexpr Int2 HitsToCounter{2, 7}, HitsToStagger{6, 11}, Barrage{4, 7};  // both ends included

// Range leaves out its upper end, so {2, 7} is drawn as Range(2, 8) and gives 2 to 7.
static int Draw(Int2 range) { return Random::Range(range.x, range.y + 1); }

void SuperMutant::OnStarted() {
    FlyingEnemy::OnStarted();
    TargetCombat->OnHit.Add(this, &SuperMutant::TakeDamage);
    TargetCombat->OnDead.Add(this, &SuperMutant::Dead);
    maxHealth = TargetCombat->Health;
    rightHand = Animator->Bone(HumanBone::RightHand);
    // A random start keeps several of them from looking for a path in the same step.
    tickTimer = Random::Range(0.f, 1.f);
    counterPunchCountdown = Draw(HitsToCounter);
    staggerCountdown = Draw(HitsToStagger);
    HealthBar.Create(this);
}

void SuperMutant::OnEnabled() {
    FlyingEnemy::OnEnabled();
    HealthBar.Show(true);
}
void SuperMutant::OnDisabled() {
    FlyingEnemy::OnDisabled();
    HealthBar.Show(false);
}

void SuperMutant::OnDestroyed() {
    if (TargetCombat) {
        TargetCombat->OnHit.Remove(this, &SuperMutant::TakeDamage);
        TargetCombat->OnDead.Remove(this, &SuperMutant::Dead);
    }
    HealthBar.Destroy();
    // They are separate objects and would outlive him.
    for (const Ref<ProjectileBase>& fireball : _fireballs)
        if (fireball) fireball->Destroy();
}

// ---- what he does next ----

void SuperMutant::FixedUpdateMe() {
    constexpr float Tick = 1, Distance = 25;  // seconds, metres
    if (IsDead) return;
    SetAssend(Vyrn->Object()->Position().y);
    tickTimer += Time::Delta();
    if (tickTimer < Tick) return;
    tickTimer = 0;
    // While he backs off, the path that BackOff set must stand. The tick is already used up, so
    // the next try comes a second later.
    if (Time::Now() <= holdPathUntil) return;
    SetDestination(CityAliveManager::VyrnNavPoint());
    // Set anew with each path, because TakeDamage puts it to 0.
    Agent->StoppingDistance = Distance;
}

void SuperMutant::UpdateMe() {
    constexpr float Turns = 5;  // of the way per second
    if (IsDead) return;
    const Vec3 toHero = Vyrn->Object()->Position() - Pivot->Position();
    flatToHero = X0Z(toHero);
    if (!isAttackingMe()) Pivot->SetRotation(Slerp(Pivot->Rotation(), LookRotation(flatToHero), Turns * Time::Delta()));
    ShowLocomotion();
    const float distance = glm::length(toHero);
    if (!isBusy && distance < AttackRange) Choose(distance);
}

void SuperMutant::ShowLocomotion() {
    constexpr float Damping = 0.1f;  // seconds
    // Speed in his own directions as a share of his full speed, which is what the blend parameters
    // take. Without a working agent they settle at 0.
    const Vec3 speed = Agent && Agent->IsActiveAndEnabled()
                           ? Animator->Object()->DirectionToLocal(Agent->Velocity()) / Agent->Speed
                           : Vec3(0);
    const auto approach = [this](Name parameter, float goal) {
        Animator->Set(parameter, Lerp(Animator->Get(parameter), goal, Time::Delta() / Damping));
    };
    approach(AnimHashes::Y, speed.z);
    approach(AnimHashes::X, speed.x);
}

void SuperMutant::Choose(float distance) {
    const float step = Time::Delta();
    // Inside a building the other two timers stand still, and a leap that is due stays due.
    if (VyrnState::Instance()->isInsideBuilding()) {
        insideBuildingTimer += step;
        if (insideBuildingTimer > InsideBuildingCooldown) StartRoutine(_attack, BuildingBlast());
        return;
    }
    insideBuildingTimer = 0;
    // Taken and cleared in one step, so one leap gives one punch.
    if (std::exchange(IsLeapDue, false)) return StartRoutine(_attack, Punch(0));
    if (distance < NearBlastDistance) {
        // Each of the two timers rises in its own zone and falls in the other, down to 0. After 3
        // s near him and 1 s away, nearBlastTimer stands at 2 s, so stepping out briefly doesn't
        // save the hero from the blast.
        fireBlastTimer = std::max(fireBlastTimer - step, 0.f);
        nearBlastTimer += step;
        if (nearBlastTimer > NearBlastCooldown) StartRoutine(_attack, NearBlast());
        return;
    }
    nearBlastTimer = std::max(nearBlastTimer - step, 0.f);
    fireBlastTimer += step;
    if (fireBlastTimer > FireBlastCooldown) StartRoutine(_attack, punchTrigger.TryTrigger() ? Punch(0) : FireBlast());
}

// ---- being hit ----

void SuperMutant::TakeDamage(float) {
    if (IsDead) return;
    HealthBar.SetFill(TargetCombat->Health, maxHealth, true);
    hitSide = !hitSide;
    const Vec3 away = X0Z_Normalize(Animator->Object()->Position() - Vyrn->Object()->Position());
    // A countdown of 6 allows seven flinches, down to -1, and the eighth hit staggers him. During
    // an attack he only flinches, but those hits count too.
    if (staggerCountdown >= 0 || isBusy)
        Flinch(away);
    else
        Stagger(away);
    // He would otherwise stop 25 m short of the point he backs off to, and so not move at all.
    if (Agent) Agent->StoppingDistance = 0;
}

void SuperMutant::Flinch(Vec3 away) {
    constexpr float CounterDelay = 1;  // seconds
    Animator->Play(hitSide ? HitRight : HitLeft, HitLayer);
    BackOff(away, 2, 1);
    --staggerCountdown;
    // While he is busy the second countdown isn't touched, as the test ends at isBusy. From 2 it
    // goes 1, 0, -1, so the third hit brings the punch.
    if (isBusy || --counterPunchCountdown >= 0) return;
    counterPunchCountdown = Draw(HitsToCounter);
    StartRoutine(_attack, Punch(CounterDelay));
}

void SuperMutant::Stagger(Vec3 away) {
    staggerCountdown = Draw(HitsToStagger);
    Animator->CrossFade(StaggerState, 0.1f);
    BackOff(away, 15, 3);
    CameraFeel::ShockWave(Pivot->Position(), WaveSpeed, false);
    TavroTimeManager::AddSlomo("mutant staggers", 0.2f, 0.5f, 0, false);
}

void SuperMutant::BackOff(Vec3 away, float metres, double seconds) {
    SetDestination(Object()->Position() + away * metres);
    holdPathUntil = Time::Now() + seconds;
}

void SuperMutant::Dead() {
    if (IsDead) return;
    // Set before anything else, so that whatever the calls below set off finds him dead and
    // returns early.
    IsDead = true;
    OnBeaten();
    if (DiesFor > 0)
        After(double(DiesFor), {this, &SuperMutant::InvokeDead});
    else
        InvokeDead();
    _attack.Stop();
    for (const Ref<ProjectileBase>& fireball : _fireballs)
        if (fireball) fireball->ExecuteDestruction();  // the dead don't strike
    // Must follow the stop: the guard of a stopped attack sets isBusy to false.
    isBusy = true;
    TargetCombat->DontSnap = true;
    nearBlastTimer = fireBlastTimer = insideBuildingTimer = 0;
    if (_charge) _charge->Stop();  // what he gathered goes out with him
    if (NearBlastGatherParticle) NearBlastGatherParticle->Stop();
    if (CanWalk()) Agent->SetStopped(true);
    Animator->CrossFade(DeathState, Fade);
    HealthBar.Destroy();
    if (marker) Destroy(marker);
}

// ---- fire ----

void SuperMutant::Aim(SceneObject& fireball) {
    const auto shot = fireball.Get<ProjectileBase>();
    if (!shot) return;
    shot->Target = Vyrn->Object();
    // Burst ones are dropped here, so the list doesn't grow through a long fight. Dead and
    // OnDestroyed rely on it to find those still flying.
    std::erase_if(_fireballs, [](const Ref<ProjectileBase>& burst) { return !burst; });
    _fireballs.push_back(shot);
}

void SuperMutant::ShootFireball(Vec3 from) {
    constexpr float Felt = 100;  // metres
    CameraFeel::CameraShake(FireBlastShake.Asset(), Object()->Position(), Felt);
    const Quat way = LookRotation(Vyrn->Object()->Position() - from);
    if (const Ref<SceneObject> fireball = SelectorSpawner::SpawnSelector(Fireball, {from, way})) Aim(*fireball);
}

Routine SuperMutant::FireBlast() {
    // Runs however the routine ends, also when it is stopped midway; otherwise he would never
    // attack again.
    const Finally free([this] { isBusy = false; });
    nearBlastTimer = fireBlastTimer = 0;
    isBusy = true;
    if (barrageTrigger.TryTrigger()) {
        Animator->CrossFade(BarrageState, Fade);
        co_await Seconds(1.2);
        // With 4 to 7 shots, 0.2 to 0.35 s apart, the barrage takes between 2 and 3.65 s, the
        // first 1.2 s included.
        for (int shots = Draw(Barrage); shots > 0; --shots) {
            co_await Seconds(double(Random::Range(0.2f, 0.35f)));
            // Read for each shot, since the animation moves the hand.
            ShootFireball(rightHand->Position());
        }
        Animator->CrossFade(BarrageEndState, Fade);
    } else {
        Animator->CrossFade(ShotState, Fade);
        co_await Seconds(0.4);
        ShootFireball(rightHand->Position());
    }
}

void SuperMutant::GatherFire() {
    // Callers need their guard in place before this, as nothing here clears it again.
    isBusy = true;
    _charge = AudioPlayer::PlayAudio(BlastStartSFX, Pivot->Position(), 0.75f, 1, 1, FarAway);
    Animator->CrossFade(BlastState, Fade);
    if (NearBlastGatherParticle) NearBlastGatherParticle->Play();
}

void SuperMutant::Burst() {
    if (_charge) _charge->Stop();
    if (NearBlastGatherParticle) NearBlastGatherParticle->Stop();
    if (NearBlastParticle) NearBlastParticle->Play();
    AudioPlayer::PlayAudio(BlastSFX, Pivot->Position(), 0.75f, 1, 1, FarAway);
    CameraFeel::CameraShake(NearBlastShake.Asset(), Object()->Position(), FarAway);
}

Routine SuperMutant::NearBlast() {
    constexpr int Balls = 5;
    constexpr float Radius = 0.25f, Above = 1;  // metres
    const Finally free([this] { isBusy = false; });
    nearBlastTimer = fireBlastTimer = 0;
    GatherFire();
    co_await Seconds(1.6);
    Burst();
    // Reach is tested once, after the 1.6 s of gathering, so the hero can get away in that time.
    // The fireballs come whether or not he was hit.
    HitHero(BlastReach, "mutant blast");
    CameraFeel::ShockWave(Animator->Object()->Position(), 4, false);
    const Ref<SceneObject> fireball = SelectorSpawner::GetPrefab(Fireball.category, Fireball.id, Fireball.index);
    for (const Ref<SceneObject>& ball :
         RingSpawnUtils::SpawnCircularRing(fireball, NoRotation, Balls, Pivot->Position() + Up * Above, Radius))
        Aim(*ball);
    // He stays busy while the blast dies down, 5.6 s in all, which gives the hero time to strike.
    co_await Seconds(4);
}

Routine SuperMutant::BuildingBlast() {
    const Finally free([this] { isBusy = false; });
    GatherFire();
    co_await Seconds(1.6);
    Burst();
    CameraFeel::ShockWave(Animator->Object()->Position(), WaveSpeed, false);
    // Looked up only now; he may have left while the fire was gathering, and there may be no
    // building.
    if (const Ref<SingleBuilding> building = VyrnState::Instance()->InsideBuildingOf) building->DestroyBuilding(true);
    co_await Seconds(4);
    // insideBuildingTimer isn't reset here. Choose does that once the hero counts as outside.
    VyrnState::Instance()->SetInsideBuilding(false);
}

// ---- fists ----

Routine SuperMutant::Punch(float delay) {
    constexpr float WindUp = 1, Flight = 0.2f, Stays = 0.3f, Return = 0.8f, Felt = 100;  // seconds; metres
    const Finally free([this] { isBusy = false; });
    isBusy = true;
    fireBlastTimer = 0;
    if (delay > 0) co_await Seconds(double(delay));
    Animator->CrossFade(PunchState, 0.25f);
    co_await Seconds(WindUp);
    const Ref<Transform> body = Animator->Object();
    // His place is taken after the wind-up and not followed during the flight, so he has 0.2 s to
    // dodge.
    const Vec3 hero = Vyrn->Object()->Position(), way = X0Z_Normalize(hero - body->Position());
    if (Vyrn_SFX::Instance()) Vyrn_SFX::Instance()->CombatWoosh.PlayAt(Object()->Position());
    // Stops PunchStop.x short of him and PunchStop.y below him, so the two bodies don't end up in
    // one place.
    Vec3 end = hero - way * PunchStop.x - Up * PunchStop.y;
    end.y = std::max(end.y, Object()->Position().y);  // not into the ground
    // Taken and cleared before the flight, so a met leap counts for this punch alone.
    const bool isMet = std::exchange(IsLeapMet, false);
    if (isMet) Vyrn->AnimatedBody->Fire(AnimHashes::Attack);
    co_await RoutineUtils::MoveRoutine(body, end, Flight);
    if (isMet)
        MeetFist(way);
    else if (HitHero(PunchReach, "mutant punch") && Vyrn_SFX::Instance())
        Vyrn_SFX::Instance()->Play_Punch();
    CameraFeel::CameraShake(FireBlastShake.Asset(), Object()->Position(), Felt);
    co_await Seconds(Stays);
    // The flight moved the body away from its parent; local zero brings it back there.
    co_await RoutineUtils::MoveLocalRoutine(body, Vec3(0), Return);
}

void SuperMutant::MeetFist(Vec3 way) {
    constexpr float Damage = 100;
    Vyrn->SetRotationForced(LookRotation(-way));
    TargetCombat->TakeDamage(Damage, true);
    // The damage above may have killed him, and a stagger would then play over his death.
    if (IsDead) return;
    if (Vyrn_SFX::Instance()) Vyrn_SFX::Instance()->Play_Punch();
    Stagger(-way);
}

bool SuperMutant::HitHero(float reach, std::string_view damageKey) {
    // Measured from Middle above his feet to the hero's position. The result tells Punch whether
    // to play the sound of a hit.
    const Vec3 here = Animator->Object()->Position() + Up * Middle, toHero = Vyrn->Object()->Position() - here;
    if (glm::length(toHero) > reach) return false;
    Vyrn->BigHitReaction(here, X0Z_Normalize(toHero) * HitForce, true, false, damageKey);
    CameraFeel::ShockWave(here, WaveSpeed, false);
    return true;
}

}  // namespace game
