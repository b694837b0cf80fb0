/*
 * Turns the attack button into blows. `UpdateState` reads the button, builds up or releases a
 * charge and fires the animator; `TryMoveToTarget` picks somebody and starts one routine across
 * the ground and one in height; `TryHit` opens the time in which whatever the fist meets is
 * struck. `_aim` links these steps: the choice of a target sets it, `AimFist` and `HoldPose` read
 * it, and the first blow that lands clears it. `_chargeReleased` and `ChargeAttackWeight` carry a
 * charge from its release until `HitWindow` ends or `ResetCharge` drops it.
 */
#include "game/hero/fight/Vyrn_Combat.h"

#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/VyrnController.h"
#include "game/hero/body/Vyrn_Animator.h"
#include "game/hero/body/Vyrn_SFX.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/session/GameManager.h"
#include "game/traffic/GenericVehicleVisual.h"
#include "game/view/CamControl.h"
#include "game/view/CameraFeel.h"

#include <algorithm>
#include <cfloat>

namespace game {

static constexpr double CombatModeTime = 10;                   // seconds after the last attack
static constexpr float PunchDamage = 20, ChargeDamage = 125;   // the second on top, fully charged
static constexpr float PunchLaunch = 100, Wreck = 999;         // what a punch does to a vehicle
static constexpr float DashSpeed = 80, DashTime = 1.5f;        // m/s, seconds at most
static constexpr float StepAhead = 10, ChargedStepAhead = 25;  // m/s when there is nobody to strike

// Clears the fight on the way into a cutscene and on the way out; only the way in also breaks off
// the charge and the attack clip.
void Vyrn_Combat::SetCutsceneMode(bool on) {
    CancelMoveToTarget();
    _hitRoutine.Stop();
    _combatModeEndTime = _standsStillUntil = 0;
    _hero->state->LastCombatTarget = _aim = nullptr;
    _hero->state->CombatModeCamera = false;
    // With no target and no standstill left, this sets the animator's speed back to 1. Without it
    // a cutscene that begins in the moment of a blow could find him frozen.
    HoldPose();
    if (on) Interrupt();
}

void Vyrn_Combat::Interrupt() {
    CancelMoveToTarget();
    ResetCharge();
    _hero->AnimatedBody->CrossFade(AnimHashes::Null, 0.15f, AnimatorLayers::Attack);
}

void Vyrn_Combat::ResetCharge() {
    VyrnState& state = *_hero->state;
    // A stopped `HitWindow` never reaches its last lines, which clear the charge, so that is done
    // here.
    _hitRoutine.Stop();
    _chargeReleased = _chargeFullSoundPlayed = state.isChargeAttacking = false;
    state.ChargeAttackWeight = 0;
    if (Vyrn_SFX::Instance()) Vyrn_SFX::Instance()->Play_ChargePunch_Loop(0);
}

// ---- the button ----

bool Vyrn_Combat::CanAttack() const {
    const VyrnState& state = *_hero->state;
    return !state.isLiftingSomething() && !state.isDoingAction && !state.isNulliteState;
}

void Vyrn_Combat::UpdateState(VyrnState::State now) {
    VyrnState& state = *_hero->state;
    const int code = _hero->Input->Attack();
    const bool holdsBack = state.isChargeAttacking && state.isAttacking && !_chargeReleased;
    // Comes before the button is handled, so that a charge that can no longer be released doesn't
    // stay held. One that is already released is left to finish.
    if (holdsBack && (!CanAttack() || _hero->Input->DisableInputs())) Interrupt();  // he won't hear of the release
    // In flight the button is ignored and combat mode ends at once instead of running out.
    if (now == VyrnState::State::Flight)
        _combatModeEndTime = 0;
    else if (code != InputManager::None && CanAttack())
        HandleButton(code, state);
    state.CombatModeCamera = Time::Now() < _combatModeEndTime;
    // A new chain of blows may begin with a step again.
    if (!state.isAttacking) _hasStepped = false;
    // The aim comes first, then the pose. Both also run without any button, since a dash or a
    // standstill goes on after the press.
    AimFist();
    HoldPose();
}

void Vyrn_Combat::HandleButton(int code, VyrnState& state) {
    // Every code renews the ten seconds, so a long hold keeps the mode alive.
    TriggerCombatMode();
    switch (code) {
        case InputManager::ReleasedHold:
        case InputManager::ReleasedTap:
            // Before the trigger, so that the charge counts as released and the dash has its
            // target when the attack starts. A tap or a hold without a charge only fires the
            // trigger.
            if (state.isChargeAttacking) InitiateChargePunch();
            _hero->AnimatedBody->Fire(AnimHashes::Attack);
            break;
        case InputManager::HoldStarted:
            if (!state.isLandBoost && VyrnState::SkillEnergy::ChargePunch_Check()) BeginCharge(state);
            break;
        case InputManager::Holding:
            if (state.isChargeAttacking) KeepCharging(state);
            break;
        default: break;
    }
}

void Vyrn_Combat::TriggerCombatMode() {
    // Only 0 counts as a fresh start, as flight, a cutscene or `ResetCombatMode` leaves it. A time
    // that has merely run out stays above 0.
    if (_combatModeEndTime <= 0) _hero->VyrnAnimator->LoseCamera(1);
    _combatModeEndTime = Time::Now() + CombatModeTime;
}

void Vyrn_Combat::BeginCharge(VyrnState& state) {
    state.ChargeAttackWeight = 0;
    _chargeFullSoundPlayed = false;
    _hero->AnimatedBody->CrossFade(AnimHashes::ChargePunch, 0.1f);
    _hero->VyrnAnimator->PlayOneShot(Vyrn_SFX::CapeUpKey);
    if (Vyrn_SFX::Instance()) Vyrn_SFX::Instance()->Play_ChargePunch(Vyrn_SFX::Start);
}

void Vyrn_Combat::KeepCharging(VyrnState& state) {
    // The unclamped sum is kept for the test below: 0.95 and a step of 0.1 make 1.05, which is
    // stored as 1 and counts as full. The flag then keeps the sound from starting again with each
    // further call, until `BeginCharge` or `ResetCharge` clears it.
    const float weight = state.ChargeAttackWeight + VyrnState::SkillEnergy::ChargePunch_Speed();
    state.ChargeAttackWeight = Clamp01(weight);
    const Ref<Vyrn_SFX> sounds = Vyrn_SFX::Instance();
    if (!sounds) return;
    if (weight >= 1 && !std::exchange(_chargeFullSoundPlayed, true)) sounds->Play_ChargePunch(Vyrn_SFX::Max);
    sounds->Play_ChargePunch_Loop(state.ChargeAttackWeight);
}

void Vyrn_Combat::InitiateChargePunch() {
    // A second release changes nothing until the first has been struck or dropped. The weight is
    // left as it is, since `HitWindow` and `StrikeWhatIsInReach` still work out their force from
    // it.
    if (_chargeReleased) return;
    TryMoveToTarget(true);
    _chargeReleased = true;
    _hero->VyrnAnimator->LoseCamera(1);
    CameraFeel::FOVModifier(100, 0.2f, "charged punch");
    CameraFeel::FOVModifier(20, 1.2f, "charged punch, fading");
    CameraFeel::RadialBlurModifier(1, 0.75f, GameConstants::SmoothUCurve, "charged punch");
    CameraFeel::CameraShake(GlobalAssets::CameraShakes::ChargePunch.Asset());
    _hero->VyrnAnimator->WindBlast(0);
    if (Vyrn_SFX::Instance()) {
        Vyrn_SFX::Instance()->Play_ChargePunch(Vyrn_SFX::Release);
        Vyrn_SFX::Instance()->Play_ChargePunch_Loop(0);
    }
    VyrnState::SkillEnergy::ChargePunch();
}

// ---- whom he strikes ----

Ref<VyrnCombatTarget> Vyrn_Combat::FindClosestTarget() {
    const Vec3 here = _transform->Position();
    // `_found` outlives this call: `TryMoveToTarget` hands the same colliders to `NearestFoe` when
    // nobody is chosen here.
    Physics::OverlapSphere(_found, here, SnapRadius, m_LayerMask);
    Ref<VyrnCombatTarget> best, target;
    float nearest = 0;
    for (const Ref<Collider>& collider : _found) {
        if (!VyrnCombatTarget::TryGetTarget(collider, target) || target->DontSnap) continue;
        const Vec3 aim = target->AimPoint(*collider, here);
        // The ray comes last, so it is cast only for those who pass the other two tests.
        if (!IsOnScreen(aim) || !IsMeant(*target) || IsOccluded(aim, collider)) continue;
        const float distance = Distance(here, aim);
        // Rank beats distance: somebody of priority 1 at 9 m wins over one of priority 0 at 2 m.
        // Distance decides between equals, and at the same distance the first one found stays.
        const bool isBetter =
            !best || target->Priority > best->Priority || (target->Priority == best->Priority && distance < nearest);
        if (!isBetter) continue;
        best = target;
        nearest = distance;
    }
    return best;
}

bool Vyrn_Combat::IsOnScreen(Vec3 point) const {
    if (!_hero->MainCamera) return false;
    const Vec3 seen = _hero->MainCamera->WorldToViewport(point);
    // The depth must be tested too, since a point behind the camera can also fall between 0 and 1.
    return seen.z > 0 && seen.x >= 0 && seen.x <= 1 && seen.y >= 0 && seen.y <= 1;
}

/// Of those who rank below 0, who only pass by, he strikes who is before him or in the middle of the picture.
bool Vyrn_Combat::IsMeant(const VyrnCombatTarget& target) const {
    constexpr float Reach = 5, Aside = 0.6f;  // metres
    if (target.Priority >= 0) return true;
    if (!_hero->MainCamera) return false;
    const Transform& camera = *_hero->MainCamera->Object();
    const Vec3 here = _transform->Position(), place = target.Object()->Position();
    // Metres to the right of the camera, measured level, so its tilt doesn't matter.
    const auto aside = [&](Vec3 from, Vec3 to) { return glm::dot(to - from, X0Z_Normalize(camera.Right())); };
    const float ofHim = aside(camera.Position(), here), ofTarget = aside(camera.Position(), place);
    // He must be near, before the hero as the camera looks, and in the strip between the middle of
    // the picture and the hero, widened by 0.6 m. With the hero 1 m to the right that is from -0.6
    // to 1.6; with him 1 m to the left, from -1.6 to 0.6.
    return Distance(place, here) <= Reach && glm::dot(place - here, X0Z_Normalize(camera.Forward())) > 0 &&
           ofTarget > std::min(ofHim, 0.f) - Aside && ofTarget < std::max(ofHim, 0.f) + Aside;
}

bool Vyrn_Combat::IsOccluded(Vec3 point, const Ref<Collider>& collider) const {
    constexpr float Above = 1, Touching = 0.01f;  // metres
    // The ray ends a metre above the point, so low ground just before the target can pass beneath
    // it. Hitting the target's own collider doesn't count as being hidden.
    const Vec3 here = _transform->Position(), way = point + Up * Above - here;
    const float length = glm::length(way);
    if (length <= Touching) return false;
    const Hit hit = Physics::CastRay(here, way, length, GlobalAssets::GroundMask, Triggers::Ignored);
    return hit && hit.Collider != collider;
}

// ---- the dash ----

static bool IsBeforeWall(const Transform& hero) {
    constexpr float InTheWay = 4;  // metres: his step and his arm
    return bool(Physics::CastRay(hero.Position(), hero.Forward(), InTheWay, GlobalAssets::GroundMask));
}

/// Wherever he looks: whoever has robbers behind him and a shop before him means the robbers.
static Ref<VyrnCombatTarget> NearestFoe(std::span<const Ref<Collider>> around, Vec3 here) {
    constexpr float Beside = 0.5f;  // metres
    Ref<VyrnCombatTarget> nearest, target;
    float least = FLT_MAX;
    for (const Ref<Collider>& collider : around) {
        if (!VyrnCombatTarget::TryGetTarget(collider, target) || target->DontSnap || target->Priority < 0) continue;
        const float away = glm::length(X0Z(target->Object()->Position() - here));
        // Somebody almost on the same spot gives no usable direction to turn to. Neither the
        // picture nor walls matter here, unlike in `FindClosestTarget`.
        if (away < Beside || away >= least) continue;
        least = away;
        nearest = target;
    }
    return nearest;
}

void Vyrn_Combat::TryMoveToTarget(bool charged) {
    if (const Ref<VyrnCombatTarget> target = FindClosestTarget()) {
        // `_aim` is set after the dash has begun, and the end of the dash leaves it alone, so the
        // fist still knows its target when the blow comes.
        MoveToTarget(target, DashSpeed, DashTime);
        _hero->state->LastCombatTarget = _aim = target;
        return;
    }
    const Vec3 here = _transform->Position(), way = _hero->DirectionalInput(_hero->Input->LStick(), true);
    _aim = nullptr;
    // Each turn overrules the one before: first the camera, then the stick, then a foe. The wall
    // is looked for only after the first two, because the ray follows the way he then faces.
    _hero->Locomotion.RotateForwardToCamera(0);
    if (way != Vec3(0)) _hero->SetRotationForced(LookRotation(way));
    if (const Ref<VyrnCombatTarget> foe = IsBeforeWall(*_transform) ? NearestFoe(_found, here) : nullptr)
        _hero->SetRotationForced(LookRotation(X0Z(foe->Object()->Position() - here)));
    // Three clicks without the stick give one step, at the first. With the stick each blow steps,
    // and a charged one pushes him regardless.
    if (charged)
        _hero->AddForce(_transform->Forward() * ChargedStepAhead);
    else if (!std::exchange(_hasStepped, true) || way != Vec3(0))  // who only clicks doesn't slide down the street
        _hero->AddForceAbs(_transform->Forward() * StepAhead);
}

void Vyrn_Combat::MoveToTarget(Ref<VyrnCombatTarget> target, float speed, float timeoutSeconds) {
    // Set before the routines start, since each of them can clear it.
    _hero->state->isMovingToTarget = true;
    StartRoutine(_approachRoutine, ApproachAcross(target, speed, timeoutSeconds));
    // Height is made up at half the speed, 40 m/s for the usual dash.
    StartRoutine(_verticalRoutine, ApproachInHeight(target, speed / 2, timeoutSeconds));
}

void Vyrn_Combat::CancelMoveToTarget() {
    _approachRoutine.Stop();
    _verticalRoutine.Stop();
    _aim = nullptr;
    // A stopped routine doesn't reach its own `EndDash`, so the flag and the trail would stay on
    // without this.
    EndDash();
}

void Vyrn_Combat::EndDash() {
    _hero->state->isMovingToTarget = false;
    if (TrailEffect) TrailEffect->Stop();
}

// The target is taken by value: the routine lives on after its caller has returned, and a
// reference could dangle.
Routine Vyrn_Combat::ApproachAcross(Ref<VyrnCombatTarget> target, float speed, float timeoutSeconds) {
    constexpr float OffSurface = 0.1f, Turns = 10;  // metres; per second
    constexpr float SeenFrom = 1;                   // metres; a mere step needs no effects
    bool isSeen = false;
    const float stop = target->SnapClosestPoint ? OffSurface : target->SnapRadiusOffset.x;
    // Hero and target are tested again after each wait, since either may be gone by then.
    for (float elapsed = 0; elapsed < timeoutSeconds && _hero && target; elapsed += Time::Delta()) {
        const Vec3 here = _transform->Position();
        // Asked anew in every frame, so the dash follows somebody who moves. For a target with
        // `SnapClosestPoint` the hero's radius is already in this point, and only 0.1 m is left to
        // keep.
        const Vec3 way = X0Z(target->GetTarget(here, _hero->CapsuleController->Radius()) - here);
        const float gap = glm::length(way) - stop;
        if (gap <= 0.001f) {  // perhaps from the start, with his back to it
            // There are no more frames in which to turn slowly, so he turns at once. A way of no
            // length has no direction.
            if (SquaredLength(way) > 0) _transform->SetRotation(LookRotation(way));
            break;
        }
        if (gap > SeenFrom && !std::exchange(isSeen, true)) {
            if (TrailEffect) TrailEffect->Play();
            if (_hero->CameraController) _hero->CameraController->SuddenSmooth(1);
        }
        // Cut to the gap, so he doesn't overshoot: from 12 m with a stop at 2 m the gap is 10 m,
        // and at 60 frames a second he covers 1.33 m a frame until the rest is shorter.
        _hero->Move(Normalised(way) * std::min(speed * Time::Delta(), gap));
        _transform->SetRotation(Slerp(_transform->Rotation(), LookRotation(way), Clamp01(Turns * Time::Delta())));
        co_await NextFrame();
    }
    // Reached on arrival, after the time limit and when the target is gone.
    if (_hero) EndDash();
}

Routine Vyrn_Combat::ApproachInHeight(Ref<VyrnCombatTarget> target, float speed, float timeoutSeconds) {
    constexpr float Near = 0.3f, Small = 0.5f, Gentle = 0.5f;  // metres, metres, m/s
    bool isFirst = true;
    for (float elapsed = 0; elapsed < timeoutSeconds && _hero && target; elapsed += Time::Delta()) {
        const Vec3 here = _transform->Position();
        const float gap = target->GetTarget(here, _hero->CapsuleController->Radius()).y - here.y;
        // Decided once, from the height at the start: a difference between 0.3 and 0.5 m is made
        // up at no more than 0.5 m/s instead of in one jerk.
        if (std::exchange(isFirst, false) && std::abs(gap) < Small) speed = std::min(speed, Gentle);
        if (std::abs(gap) <= Near) {
            _hero->state->isMovingToTarget = false;
            co_return;
        }
        // The length is cut to what is left and then takes the sign of the gap, so the same line
        // lifts and lowers him.
        _hero->Move(Up * std::copysign(std::min(speed * Time::Delta(), std::abs(gap)), gap));
        co_await NextFrame();
    }
}

// ---- the blow ----

void Vyrn_Combat::TryHit(float time) { StartRoutine(_hitRoutine, HitWindow(time)); }

Routine Vyrn_Combat::HitWindow(float time) {
    VyrnState& state = *_hero->state;
    // Fixed when the window opens: 20 for a plain punch, 82.5 for one charged by half, 145 for a
    // full one.
    const float damage = PunchDamage + (_chargeReleased ? ChargeDamage * state.ChargeAttackWeight : 0);
    bool hitSomething = false, hitWall = false, groundChecked = false;
    // The first frame that strikes somebody ends the window, so nobody takes the same punch twice.
    for (float elapsed = 0; elapsed < time && !hitSomething;) {
        elapsed += Time::Delta();
        hitSomething = StrikeWhatIsInReach(damage);
        co_await NextFrame();
        // The wall gets one try, after the first frame that met nobody. Hitting it doesn't close
        // the window: somebody may still come into reach.
        if (!hitSomething && !std::exchange(groundChecked, true)) hitWall = StrikeWall();
    }
    if (hitSomething || hitWall) {
        if (Vyrn_SFX::Instance()) Vyrn_SFX::Instance()->Play_Punch();
        CameraFeel::CameraShake(GlobalAssets::CameraShakes::PunchHit.Asset());
    }
    // Done even when nothing was met, so that the next punch doesn't inherit the charge.
    _aim = nullptr;
    _chargeReleased = false;
    _hero->state->ChargeAttackWeight = 0;
}

/// Everybody in reach takes the blow, each once. Who passes by is spared when it was meant for somebody else.
bool Vyrn_Combat::StrikeWhatIsInReach(float damage) {
    if (!HitBox) return false;
    // A copy, because `ShowBlow` clears `_aim` at the first hit while those after it must still be
    // judged by whom the blow was meant for.
    const Ref<VyrnCombatTarget> aim = _aim;
    std::vector<Ref<GenericVehicleVisual>> vehicles;
    std::vector<Ref<VyrnCombatTarget>> targets;
    Ref<VyrnCombatTarget> target;
    // From 100 up to 200 with a full charge.
    const float launch = PunchLaunch * (1 + (_chargeReleased ? _hero->state->ChargeAttackWeight : 0));
    std::vector<Ref<Collider>> met = HitBox->CheckHits(true);
    if (const Ref<Collider> underfoot = AimUnderfoot()) met.push_back(underfoot);
    for (const Ref<Collider>& collider : met) {
        if (!collider) continue;  // it went with the one before
        // Vehicles come first, so a part of one isn't also struck as a target. Several of its
        // colliders still make one blow.
        if (const Ref<GenericVehicleVisual> vehicle = collider->Object()->InParents<GenericVehicleVisual>()) {
            if (std::ranges::count(vehicles, vehicle)) continue;
            vehicles.push_back(vehicle);
            if (vehicles.size() + targets.size() == 1) ShowBlow(*collider);
            if (!vehicle->PunchLaunch(X0Z(_transform->Forward()), launch))
                vehicle->TakeDamage(Wreck, _transform->Position(), 0, false);
        } else if (VyrnCombatTarget::TryGetTarget(collider, target) && !std::ranges::count(targets, target)) {
            // Whoever he aims at is always struck. A passer-by is spared if there is any other
            // aim, and without one is struck only if `IsMeant` agrees.
            if (target != aim && target->Priority < 0 && (aim || !IsMeant(*target))) continue;
            targets.push_back(target);
            // Only the first one struck gets the effects, before the damage, so that listeners to
            // `OnHit` already find this blow in `LastBlow`.
            if (vehicles.size() + targets.size() == 1) ShowBlow(*collider);
            target->TakeDamage(damage, true);
        }
    }
    return !vehicles.empty() || !targets.empty();
}

/// A stone on which he stands lies below his fists. In a heap it need not be the one that he means.
Ref<Collider> Vyrn_Combat::AimUnderfoot() const {
    constexpr float Feet = 1.2f;  // metres below his middle
    if (!_aim || _aim->Priority < 0) return nullptr;
    const float broad = _hero->CapsuleController->Radius();
    // The ball's own radius is taken off the way, so that its lowest point ends 1.2 m below him:
    // with a radius of 0.3 its middle travels 0.9 m.
    const Hit floor = Physics::CastSphere(_transform->Position(), broad, -Up, Feet - broad, m_LayerMask);
    Ref<VyrnCombatTarget> target;
    const bool isTarget = floor && VyrnCombatTarget::TryGetTarget(floor.Collider, target) && target->Priority >= 0;
    return isTarget ? floor.Collider : nullptr;
}

bool Vyrn_Combat::StrikeWall() {
    constexpr float Reach = 1.5f;
    const Hit hit = Physics::CastRay(_transform->Position(), _transform->Forward(), Reach, GlobalAssets::GroundMask);
    if (!hit) return false;
    const bool cracks = hit.Object->Tag() != GameConstants::SPECIAL_BUILDING_TAG;
    // The surface cracks only if `EnvironmentDamage` returns false. Either way the wall counts as
    // hit, and the caller plays sound and shake.
    if (!_hero->Interaction.EnvironmentDamage(hit, true)) GameManager::CrackGround(hit, cracks);
    return true;
}

/// The one that begins, else the one that is under way.
static const StateInfo& AttackOf(const VyrnState& state) {
    return state.AnimatorState.Attack_N.Name ? state.AnimatorState.Attack_N : state.AnimatorState.Attack_C;
}

/// For a moment nothing moves but light and dust.
void Vyrn_Combat::ShowBlow(const Collider& met) {
    constexpr float Knuckles = 0.12f, Lifetime = 2, RingSpeed = 4;
    const VyrnState& state = *_hero->state;
    const StateInfo& attack = AttackOf(state);
    const bool isHeavy = _chargeReleased || attack.Tag == AnimHashes::HeavyPunch;
    // A charged blow is heavy too, so its own stop is tested first; it still shares the heavy
    // effect below.
    const float stop = _chargeReleased ? ChargedStop : isHeavy ? HeavyStop : LightStop;
    _blow = {attack.Row, X0Z_Normalize(_transform->Forward()), stop, _chargeReleased};
    _standsStillUntil = Time::Now() + stop;

    const Vec3 fist = _hero->RightHand->Position() + _transform->Forward() * Knuckles;
    // Worked out while `_aim` is still set. Without an aim, the place is the point of the struck
    // collider nearest to just before his knuckles.
    const Pose pose{_aim ? FaceOf(*_aim) : met.ClosestPoint(fist), _transform->Rotation()};
    SelectorSpawner::SpawnSelector(isHeavy ? HeavyBlow : LightBlow, pose, Lifetime);
    if (isHeavy) CameraFeel::FOVModifier(-7, 0.12f, "heavy blow");
    if (_chargeReleased) {
        CameraFeel::ShockWave(pose.Position, RingSpeed, true);
        CameraFeel::CameraShake("hero", "wall", 0);
    }
    _aim = nullptr;  // else the fist would follow him
}

/// Of somebody with a head his face, else the middle of what can be hit.
Vec3 Vyrn_Combat::FaceOf(const VyrnCombatTarget& target) const {
    constexpr Vec3 BeforeTheHead{0, 0.02f, 0.09f};
    if (const Ref<Animator> body = target.Object()->FirstInChildren<Animator>())
        if (const Ref<Transform> head = body->Bone(HumanBone::Head))
            return head->Position() + head->Rotation() * BeforeTheHead;
    // A radius of 0 adds no room for the hero, so the point stays on the target.
    return target.GetTarget(_transform->Position(), 0);
}

void Vyrn_Combat::AimFist() {
    Animator& body = *_hero->AnimatedBody;
    body.Set(AnimHashes::Charge, _hero->state->ChargeAttackWeight);
    if (!_aim) {
        // While the attack lasts the last direction is kept, so the arm doesn't drop as soon as
        // the blow has landed.
        if (!_hero->state->isAttacking) body.Set(AnimHashes::Target, 0);
        return;
    }
    constexpr float Least = 0.01f;  // somebody is there, however near
    const Vec3 soles = _hero->GroundCheck.transform->Position() - Up * (_hero->CapsuleController->Height() / 2);
    // In his own axes and in leg lengths, so the same values suit a body of any size: 1.8 m ahead
    // with legs of 0.9 m makes 2.
    const Vec3 seen = _transform->DirectionToLocal(FaceOf(*_aim) - soles) / body.Object()->Get<Rig>()->LegLength;
    // 0 stands for nobody, so somebody level with him or behind him still gives 0.01.
    body.Set(AnimHashes::Target, std::max(Least, seen.z));
    body.Set(AnimHashes::TargetUp, seen.y);
    body.Set(AnimHashes::TargetAside, seen.x);
}

/// He draws back for as long as the dash lasts, and stands still in the moment of a blow.
void Vyrn_Combat::HoldPose() {
    constexpr float DrawnBack = 0.1f, Arrives = 0.2f;  // seconds into a blow; metres before he strikes
    const VyrnState& state = *_hero->state;
    const StateInfo& blow = AttackOf(state);
    bool holds = Time::Now() < _standsStillUntil;
    // Time is a share of the clip: 0.2 of one that lasts 0.5 s is the 0.1 s at which he stops. He
    // goes on once the gap is down to the stopping distance and 0.2 m more, 2.2 m by default.
    if (_aim && state.isMovingToTarget && state.isAttacking && blow.Time * blow.Length >= DrawnBack) {
        const Vec3 here = _transform->Position();
        const float gap = glm::length(X0Z(_aim->GetTarget(here, 0) - here));
        holds |= gap > _aim->SnapRadiusOffset.x + Arrives;
    }
    // Writes the speed only when the answer changes, so a speed set elsewhere isn't overwritten in
    // every frame.
    if (std::exchange(_holdsPose, holds) != holds) _hero->AnimatedBody->Speed = holds ? 0 : 1;
}

}  // namespace game
