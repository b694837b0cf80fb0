// What the hero's blows, beam and breath do to people: `AIPedestrianController`'s end.
#include "engine/animation/Animator.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/RigidBody.h"
#include "game/destruction/GoreManager.h"
#include "game/foundation/tables/AnimHashes.h"
#include "game/foundation/tables/PedestrianAnimHashes.h"
#include "game/hero/VyrnController.h"
#include "game/hero/body/Vyrn_SFX.h"
#include "game/people/AIPedestrianController.h"
#include "game/people/NPCRagdoll.h"
#include "game/people/NPCUtils.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"
#include "game/session/progress/KillTracker.h"

namespace game {

namespace {

// CreateRagdoll and Blame use the same radius, so people run equally far whichever way somebody
// dies.
constexpr float Witnesses = 120;  // metres in which people run
constexpr const char* Harm = "pedestrian harmed";

// Hits of breath no more than BlowWindow apart count as one blast. The other two bound how long he
// withstands it, by his distance when it began: at 12.5 of 25 metres that is 0.2 + 1.05 * 0.5 =
// 0.725 seconds.
constexpr float BlowWindow = 0.15f, ShortestBlow = 0.2f, LongestBlow = 1.25f;  // seconds
constexpr float BlowRange = 25, ShieldPause = 0.75f;                           // metres, seconds
constexpr int BlowLayer = PedestrianAnimHashes::PedestrianAnimLayers::BlowBlock;

}  // namespace

// Its callers set `_isDead` before they come here, so that one death is counted once.
void AIPedestrianController::CountVyrnKill() {
    KillTracker::RecordKill(gender);
    TryCurseRetort();
}

/// Whoever has just cursed the hero gives him the last word.
void AIPedestrianController::TryCurseRetort() {
    constexpr float Answers = 0.7f;
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    // During a cutscene the curse is left standing; it is not used up and can still be answered by
    // a later kill.
    if (!_lastCurse || (hero && hero->cutsceneMode)) return;
    // Cleared before the dice are thrown: one curse gives one chance of an answer, even when the
    // hero then says nothing.
    _lastCurse = nullptr;
    _cursing = false;
    if (Random::Value() < Answers && Vyrn && Vyrn->SFX) Vyrn->SFX->Play_CurseCounter();
}

// With an Attacker set the fright goes through Terror; without one people flee by way of the city.
void AIPedestrianController::Alarm(float radius) {
    const Vec3 here = Object()->Position();
    Attacker ? Terror::Frighten(here, radius) : CityAliveManager::ScareFlee(here, radius);
}

// With an Attacker set neither the scare nor the loss of reputation follows. The pursuit is
// reported in both cases, except for the two genders ruled out below.
void AIPedestrianController::Blame(Vec3 from) {
    if (!Attacker) {
        CityAliveManager::ScareFlee(from, Witnesses);
        GameManager::ReputationLookup(Harm, false);
    }
    if (gender != NPCGender::Unknown && gender != NPCGender::Thug) Pursuit::Report(from);
}

// When `fromPlayer` is false he merely falls: no kill is counted and nobody is alarmed.
void AIPedestrianController::CreateRagdoll(bool fromPlayer) {
    if (_isDead) return;
    _isDead = true;
    if (fromPlayer) {
        CountVyrnKill();
        Alarm(Witnesses);
    }
    NPCUtils::CreateRagdoll(this, true);
}

// ---- fists ----

/// A second blow in the same frame finds him dead.
void AIPedestrianController::OnHit(float) {
    constexpr float Force = 20, Radius = 10, Lift = 0.35f, Torque = 500;
    // Without a hero the blow comes from his own position, so that the shield and the explosion
    // still get a point.
    const Vec3 hero = Vyrn ? Vyrn->Object()->Position() : Object()->Position();
    if (_isDead || ShieldCheck(hero)) return;
    _isDead = true;
    CountVyrnKill();
    // Taken before the ragdoll is made, so that Blame names the place where he was struck.
    const Vec3 here = Object()->Position();
    if (const Ref<NPCRagdoll> body = NPCUtils::CreateRagdollAndExplodeSpine(this))
        body->AddExplosionForce(Force, hero, Radius, Lift, Torque);
    Blame(here);
}

// ---- beam ----

/// High up it takes his head, low his legs, in between his life. Who falls is to be caught: the beam that has just
/// brought down his helicopter goes past him.
void AIPedestrianController::LaserImpact(Vec3 impactPoint, LaserType type) {
    constexpr float BelowHead = 0.1f, LegShare = 0.5f;
    if (_isDead || state == State::Fall || ShieldCheck(impactPoint)) return;
    MakeAlerted();
    CallSWAT_Interrupted();
    // Both heights are measured in his own space. With the head bone at 1.6, `head` is 1.5: a hit
    // at 1.55 takes the head, one at 0.5 lies under 0.75 and takes the legs, and one at 1.0 kills
    // through the spine.
    const float height = Object()->ToLocal(impactPoint).y,
                head = Object()->ToLocal(GetHeadBone()->Position()).y - BelowHead;
    // A low hit that may not take the legs goes on below and kills him.
    const bool losesLegs = GoreManager::GORE && type != LaserType::Freeze && !HasNoLegs() && height < head * LegShare;
    const Vec3 here = impactPoint;
    if (losesLegs) {
        // The old reaction must go first, since StopReaction would clear what the new one sets.
        // EnterReaction is called directly, without ReactionRoutine, so no EndReaction sends him
        // back to walking.
        StopReaction();
        state = EnterReaction(PedestrianReaction::LoseLeg).Into;
        _hasNoLegs = true;
        return Blame(here);
    }
    _isDead = true;
    CountVyrnKill();
    if (type == LaserType::Freeze) {
        if (const Ref<NPCRagdoll> body = NPCUtils::CreateRagdoll(this, true)) body->BodyFreeze(impactPoint);
    } else if (!HasNoLegs() && height > head) {
        NPCUtils::CreateRagdollAndSquezeHead(this);
    } else {
        NPCUtils::CreateRagdollAndExplodeSpine(this);
    }
    Blame(here);
}

// ---- breath ----

void AIPedestrianController::BlowImpact(Vec3 source) {
    if (_isDead || state == State::Fall || state == State::Custom) return;
    const double now = Time::Now();
    if (HasShield > 0) {
        // Breath strikes again and again, so the shield is asked at most once in 0.75 seconds;
        // hits in between are dropped. A negative `_shieldCheck` means that it has not been asked
        // yet.
        if (_shieldCheck >= 0 && now - _shieldCheck < double(ShieldPause)) return;
        _shieldCheck = now;
        if (ShieldCheck(source)) return;
    }
    // Only a new blast resets the clock and works out the limit. After a hit at 10.00 one at 10.10
    // carries on the old blast; had the next come at 10.20 instead, it would begin anew.
    if (_blowStart < 0 || now - _blowStart > double(BlowWindow)) {
        const float share = std::min(1.f, Distance(Object()->Position(), source) / BlowRange);
        _blownTime = 0;
        _blowLimit = Lerp(ShortestBlow, LongestBlow, share);
        MakeAlerted();
    }
    // Refreshed by each hit that gets this far, which keeps the window in BlowPushStep open.
    _blowSource = source;
    _blowStart = now;
}

/// He leans into it and is pushed back, until he flies.
void AIPedestrianController::BlowPushStep() {
    constexpr float Rises = 6, Falls = 3, Turns = 15;  // a second
    constexpr float NearSpeed = 3, FarSpeed = 0.9f;
    const bool isBlown = _blowStart > 0 && Time::Now() - _blowStart <= double(BlowWindow);
    // It runs on after the blast until the weight is back at 0, so that the lean fades out instead
    // of snapping.
    if (!isBlown && _blowWeight <= 0) return;
    _blowWeight = MoveTowards(_blowWeight, isBlown ? 1.f : 0.f, (isBlown ? Rises : Falls) * Time::Step);
    Animator->SetLayerWeight(BlowLayer, _blowWeight);
    if (!isBlown) return;
    const Vec3 off = _blowSource - Object()->Position(), level(off.x, 0, off.z);
    // With the source nearly straight above or below there is no level direction to turn or push
    // along. The time still counts.
    if (SquaredLength(level) > 0.01f) {
        Object()->SetRotation(Slerp(Object()->Rotation(), LookRotation(level), Turns * Time::Step));
        const float share = std::min(1.f, glm::length(off) / BlowRange);
        // The minus drives him away from the source he is facing: 3 metres a second close to it,
        // 0.9 at 25 metres and beyond.
        if (CanWalk()) Agent->Move(Normalised(level) * (-Lerp(NearSpeed, FarSpeed, share) * Time::Step));
    }
    _blownTime += Time::Step;
    if (_blownTime >= _blowLimit) CreateRagdoll(true);
}

// The negative start makes the next BlowImpact begin a new blast, which sets the limit afresh;
// hence `_blowLimit` need not be reset here.
void AIPedestrianController::EndBlow() {
    _blownTime = _blowWeight = 0;
    _blowStart = -1;
    if (Animator) Animator->SetLayerWeight(BlowLayer, 0);
}

}  // namespace game
