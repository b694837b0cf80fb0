// What he could lift, what he carries, and how it ends. How he lifts and lets go stands in LiftRoutines.cpp, what he
// does with people in Interactions.cpp.
#include "game/hero/lifting/Vyrn_Lift.h"

#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/ui/Image.h"
#include "game/cinematics/attachments/HumanoidBoneAnchor.h"
#include "game/cinematics/attachments/TransformBoneAnchor.h"
#include "game/destruction/props/TearsOut.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/hero/body/Vyrn_Animator.h"
#include "game/hero/lifting/LiftFeel.h"
#include "game/hud/ScreenMarker.h"
#include "game/pause/VyrnMenuManager.h"
#include "game/people/AIPedestrianController.h"
#include "game/people/NPCRagdoll.h"
#include "game/people/NPCUtils.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"
#include "game/sky/TavroSkyControl.h"
#include "game/traffic/GenericVehicleVisual.h"
#include "game/view/CameraFeel.h"

namespace game {

static constexpr float Wreck = 9999;       // damage that nothing survives
static constexpr double LeavesPeople = 1;  // seconds: who presses once more as he sets her down doesn't mean her neck

void Vyrn_Lift::Prepare() {
    _population = CityAliveManager::Instance();
    _camera = _hero->MainCamera_T;
    _state = _hero->state;
    _lookTarget = _hero->LookIK.RegisterLookTarget("what he could lift", 1, 0, Vec3(0), 0);
    _liftMarkerAnchor = NewObject("lift marker's place");
    _interactionMarkerAnchor = NewObject("interaction marker's place");
    if (InterationIndicator) InterationIndicator->Target = _interactionMarkerAnchor;
    VyrnMenuManager::OnInteractionIconChanged.Add(this, &Vyrn_Lift::HandleInteractionIconChanged);
    for (const Ref<ScreenMarker>& marker : {LiftAeroIndicator, KillIndicator})
        if (marker) marker->Target = _liftMarkerAnchor;
    HideMarkers();
    _rootOffsetPulse = _hero->VyrnAnimator->RootYOffsetModifier.AddEvent("lift");
    _cameraDistancePulse = CameraFeel::CamDistanceModifier("lift");
    TavroSkyControl::OnSpaceStateChanged.Add(this, &Vyrn_Lift::HandleSpaceStateChanged);
}

void Vyrn_Lift::Cleanup() {
    VyrnMenuManager::OnInteractionIconChanged.Remove(this, &Vyrn_Lift::HandleInteractionIconChanged);
    TavroSkyControl::OnSpaceStateChanged.Remove(this, &Vyrn_Lift::HandleSpaceStateChanged);
    for (const Ref<Transform>& anchor : {_liftMarkerAnchor, _interactionMarkerAnchor})
        if (anchor) Destroy(anchor);
}

void Vyrn_Lift::HandleInteractionIconChanged(std::shared_ptr<const Sprite> icon) {
    if (InterationIndicator) InterationIndicator->SwitchIcon(icon);
}

void Vyrn_Lift::HandleSpaceStateChanged(bool inSpace) {
    if (inSpace && CurrentLiftingPed) BlastCurrentLifting(false);
}

void Vyrn_Lift::SetCutsceneMode(bool on) {
    if (!on) return;
    _deed.Stop();
    _smashRoutine.Stop();
    _state->isGroundSmash = false;
    _hero->AnimatedBody->Set(AnimHashes::GroundSmash, false);
    _smashPhase = Armed;
    _wasLifting = _nulliteDropDone = false;
    if (HoldsSomething()) DiscardLifted();
    HideMarkers();
    _hero->PlayOneShotAdditive(AnimHashes::Null, 1, true, 0.15f);
    ReleaseAll(0.1f);
}

void Vyrn_Lift::DiscardLifted() {
    if (CurrentLiftingPed) CurrentLiftingPed->UnRegisterDestroy();
    if (!CurrentLiftingVehicle) return;
    const auto vehicle = CurrentLiftingVehicle->Object()->Get<GenericVehicleVisual>();
    if (!vehicle) return;
    vehicle->SetPhysicsActive(true);
    vehicle->ThrowFromLift(true);
}

bool Vyrn_Lift::HoldsSomething() const {
    return CurrentLiftingPed.Slot().Index || CurrentLiftingVehicle.Slot().Index;  // 0: nothing was given to it
}

// ---- the frame ----

void Vyrn_Lift::UpdateState(VyrnState::State) {
    if (ReleaseIfLost()) return;
    if (_state->IsDead()) return LetGoInDeath();
    if (_state->isNulliteState) {
        DropInNullite();
        return;
    }
    _nulliteDropDone = false;
    UpdateTargeting();
}

/// What he held was destroyed.
bool Vyrn_Lift::ReleaseIfLost() {
    if (!HoldsSomething() || CurrentLiftingPed || CurrentLiftingVehicle) return false;
    ReleaseAll(0.1f);
    return true;
}

void Vyrn_Lift::DropInNullite() {
    HideMarkers();
    _lookTarget->weight = 0;
    if (!CurrentLiftingPed) {
        _nulliteDropDone = false;
    } else if (!_state->isDoingAction && !std::exchange(_nulliteDropDone, true)) {
        OnLiftAction(Release);
    }
}

/// Who falls out of the sky with him stays in his arms until he lies on the ground; and whom he saves, until he gets up
/// and goes on.
void Vyrn_Lift::LetGoInDeath() {
    HideMarkers();
    _lookTarget->weight = 0;
    if (HoldsSomething() && (CurrentLiftingVehicle || (_state->isGrounded && MayKill()))) OnLiftAction(Release);
}

void Vyrn_Lift::HideMarkers() {
    for (const Ref<ScreenMarker>& marker : {LiftAeroIndicator, InterationIndicator, KillIndicator})
        if (marker) marker->Visible = false;
}

void Vyrn_Lift::UpdateTargeting() {
    constexpr double ReachesOutFor = 0.4;  // seconds: at full speed nobody presses in the very moment
    const bool isPressed = _hero->Input->Lift();
    if (isPressed) _reachesOutUntil = Time::Now() + ReachesOutFor;
    const Ref<SceneObject> marked = std::exchange(_marked, nullptr);
    HideMarkers();
    if (HoldsSomething()) {
        _wasLifting = true;
        if (CurrentLiftingPed) _leavesPeopleUntil = Time::Now() + LeavesPeople;
        UpdateCarrying(isPressed);
        return;
    }
    if (std::exchange(_wasLifting, false)) SetGroundSmash(false);
    if (!_population) _population = CityAliveManager::Instance();
    if (!_population) return;
    _lookTarget->weight = 0;
    AimInFlight();
    if (CanLift()) {
        if (const Liftable nearest = FindNearest(marked, isPressed); nearest.Thing) OfferLift(nearest, isPressed);
    } else if (CanFlyGrab()) {
        _candidates[LiftPedestrian] = _state->FlightHitObstucle;
        OnLiftAction(FlyGrab);
    }
    OfferInteraction();
}

/// What he stands before: somebody, a car, or the lamp post that he could tear out. A mark doesn't flit between two
/// that are equally near, and while the button is pressed it stays where the player saw it. Who digs somebody out means
/// the stones, not the people who watch.
Vyrn_Lift::Liftable Vyrn_Lift::FindNearest(const Ref<SceneObject>& marked, bool isPressed) {
    constexpr float PostReach = 1.8f, StoneReach = 3, Stays = 1, Held = 100;  // metres
    constexpr float Stuck = 2, Buries = -4;  // metres more: rather what stands free, and first what lies on somebody
    const Vec3 here = _transform->Position();
    Liftable nearest;
    const auto consider = [&](const Ref<SceneObject>& thing, LiftableKind kind, float more = 0) {
        std::optional<float> effort = EffortFor(*thing);
        if (!effort) return;
        *effort += more;
        if (thing == marked) *effort -= isPressed ? Held : Stays;
        if (!nearest.Thing || *effort < nearest.Effort) nearest = {thing, kind, *effort};
    };
    const auto considerAll = [&](const AISpawner& spawner, LiftableKind kind) {
        for (const Ref<SceneObject>& spawn : spawner.SpawnedNPCs())
            if (spawn && SquaredDistance(spawn->Position(), here) < Lift_Radius.x * Lift_Radius.x &&
                !spawner.IsNearFilterSkipped(spawn))
                consider(spawn, kind);
    };
    if (Time::Now() > _leavesPeopleUntil) considerAll(_population->PedestrianSpawner, Somebody);
    considerAll(_population->TrafficSpawner, Vehicle);
    Physics::OverlapSphere(_found, here, StoneReach, 1u << Layers::Prop);
    for (const Ref<Collider>& collider : _found) {
        const Ref<TearsOut> stuck = collider->Object()->Get<TearsOut>();
        if (!stuck) continue;
        if (stuck->Buries)
            consider(collider->Object(), Post, Buries);
        else if (Distance(collider->ClosestPoint(here), here) <= PostReach)
            consider(collider->Object(), Post, Stuck);
    }
    return nearest;
}

/// Metres to its nearest side, and more the farther it is off the middle of the picture. None: he can't reach it.
std::optional<float> Vyrn_Lift::EffortFor(const SceneObject& thing) const {
    constexpr float Aside = 0.5f;   // cosine off the middle of the picture
    constexpr float Behind = 0.5f;  // metres
    constexpr float DegreesInMetre = 6;
    const Vec3 here = _transform->Position(), view = _camera->Forward(), way = thing.Position() - _camera->Position();
    const Ref<Collider> body = thing.Get<Collider>();
    const Vec3 gap = (body ? body->ClosestPoint(here) : thing.Position()) - here;
    if (SquaredLength(gap) >= Lift_Radius.y || glm::dot(Normalised(way), view) <= Aside ||
        glm::dot(gap, X0Z_Normalize(view)) < -Behind)
        return {};
    return glm::length(gap) + Angle(X0Z(way), X0Z(view)) / DegreesInMetre;
}

bool Vyrn_Lift::CanLift() const {
    return _state->state != VyrnState::State::Flight && !HoldsSomething() && !_state->isDoingAction &&
           _hero->Input->LiftAvailable();
}

/// Whom he keeps flying at is meant. Whoever only gets in his way is not, nor who stands where he takes off.
void Vyrn_Lift::AimInFlight() {
    constexpr float Arms = 0.8f, Nearest = 4, Foresight = 1;  // metres, metres, seconds of flight
    const bool flies = _state->state == VyrnState::State::Flight && _state->isFlightClipAbs;
    const float reach = Nearest + glm::length(_hero->CapsuleController->Velocity()) * Foresight;
    const Hit met =
        flies ? Physics::CastSphere(_transform->Position(), Arms, _transform->Forward(), reach, 1u << Layers::Npc)
              : Hit{};
    if (met.Object == _aim) return;
    _aim = met.Object;
    _aimsSince = Time::Now();
}

bool Vyrn_Lift::CanFlyGrab() const {
    constexpr double Meant = 0.4;  // seconds
    const Ref<SceneObject>& ahead = _state->FlightHitObstucle;
    return _state->state == VyrnState::State::Flight && !HoldsSomething() && !_state->isDoingAction && ahead &&
           ahead == _aim && Time::Now() - _aimsSince >= Meant && _hero->Input->LiftAvailable() &&
           ahead->Get<GenericPedestrian>();
}

void Vyrn_Lift::OfferLift(const Liftable& nearest, bool isPressed) {
    const auto& [thing, kind, effort] = nearest;
    _marked = thing;
    if (LiftAeroIndicator) LiftAeroIndicator->Visible = true;
    _liftMarkerAnchor->SetPosition(BesideHisBack(MarkOn(*thing, kind)));
    if (kind != Post) {
        _lookTarget->lookPosition = thing->Position() + Up;
        _lookTarget->weight = 1;
    }
    if (!isPressed) return;
    const int action = kind == Somebody ? LiftPedestrian : LiftVehicle;
    _candidates[action] = thing;
    if (kind == Post) {
        const Ref<SceneObject> torn = thing->Get<TearsOut>()->TearOut();
        if (!torn) return;
        _population->TrafficSpawner.AddManualSpawned(torn, false, false);  // he can pick it up again
        _candidates[action] = torn;
    }
    OnLiftAction(action);
}

/// On a car itself: above its roof one would take it for the car behind.
Vec3 Vyrn_Lift::MarkOn(const SceneObject& thing, LiftableKind kind) const {
    constexpr float Chest = 0.7f, Roof = 1;  // metres above his middle; below a car's own point
    if (kind == Post) return SetY(thing.Position(), _transform->Position().y + Chest);
    const Ref<IScreenTrackable> tracked = thing.Get<IScreenTrackable>();
    const Vec3 place = tracked ? tracked->UI_Point() : thing.Position();
    return kind == Vehicle ? place - Up * Roof : place;
}

/// A mark that would stick on his back stands beside him.
Vec3 Vyrn_Lift::BesideHisBack(Vec3 mark) const {
    constexpr float Half = 0.8f, Head = 1.9f, ToTheLeft = -0.3f;  // metres from his middle
    const Vec3 toHim = _camera->ToLocal(_transform->Position()), toMark = _camera->ToLocal(mark);
    if (toMark.z <= toHim.z || toHim.z <= 0) return mark;
    const float nearer = toHim.z / toMark.z;  // where one sees it at his distance
    const Vec3 off = toMark * nearer - toHim;
    if (std::abs(off.x) > Half || off.y > Head) return mark;
    const float side = off.x < ToTheLeft ? -Half : Half;
    return mark + _camera->Right() * ((side - off.x) / nearer);
}

void Vyrn_Lift::UpdateCarrying(bool isPressed) {
    if (CurrentLiftingVehicle && _state->isInsideBuilding()) {
        CrushVehicleIndoors();
        return;
    }
    if (_state->isFlyGrab && !_state->isGroundSmash) {
        const Ref<SceneObject> obstacle = _state->FlightHitObstucle;
        // Only who flies meets one; where it holds, he already hovers.
        if (!_gentleHold && obstacle && GameManager::isBuildingOrGround(obstacle)) {
            BlastCurrentLifting(false);
        } else if (!_state->isFlightClipAbs && Time::Now() > _flyGrabCarryTime) {
            _state->isFlyGrab = false;
            GrabPedestrian(true);
        }
        return;
    }
    if (_state->isDoingAction) return;
    const int attack = _hero->Input->Attack();
    WarnOfBlow();
    if (isPressed && MayLetGo()) OnLiftAction(Release);
    if (attack == InputManager::ReleasedTap && (CurrentLiftingVehicle || MayKill())) OnLiftAction(Action::Attack);
    UpdateGroundSmash();
}

bool Vyrn_Lift::MayKill() const {
    if (!CurrentLiftingPed) return false;
    const auto mind = CurrentLiftingPed->Object()->Get<AIPedestrianController>();
    if (!mind || mind->Attacker) return true;
    return mind->state != PedestrianState::Custom &&
           !(_population && _population->PedestrianSpawner.IsAutoDestroySkipped(CurrentLiftingPed->Object()));
}

/// Whom a mission needs he sets down, and never drops.
bool Vyrn_Lift::MayLetGo() const { return CurrentLiftingVehicle || MayKill() || FindRoomBeside(); }

/// The button that punches and throws kills whom he holds. A sign says so; and while it is down his arms close and the
/// other one knows. A tap does it, who keeps it down can still think better of it.
void Vyrn_Lift::WarnOfBlow() {
    const bool mayKill = _state->state != VyrnState::State::Flight && MayKill();
    if (KillIndicator) KillIndicator->Visible = mayKill;
    if (mayKill) _liftMarkerAnchor->SetPosition(BesideHisBack(CurrentLiftingPed->UI_Point()));
    const bool threatens = mayKill && _hero->Input->IsAttackDown();
    if (threatens) _hero->Face_TeachGrin();
    if (std::exchange(_threatens, threatens) == threatens) return;
    if (threatens) CurrentLiftingPed->PlayVoice(VoiceKind::Struggle, true);
    if (_gentleHold && CurrentLiftingPed)
        _hero->AnimatedBody->CrossFade(threatens ? LiftFeel::Tightens : AnimHashes::CarryAdd, 0.12f);
}

void Vyrn_Lift::OnLiftAction(int action) {
    HideMarkers();
    if (_state->isDoingAction) return;
    if (action >= 0) {
        CurrentLiftingPed = nullptr;
        ForgetVehicle();
        const Ref<SceneObject>& candidate = _candidates[action == LiftVehicle ? LiftVehicle : LiftPedestrian];
        if (!candidate) return;
        if (action == LiftVehicle) {
            CurrentLiftingVehicle = candidate->Get<RigidBody>();
            if (CurrentLiftingVehicle) Act(LiftVehicleRoutine());
            return;
        }
        CurrentLiftingPed = candidate->Get<GenericPedestrian>();
        if (!CurrentLiftingPed) return;
        if (action == FlyGrab)
            GrabPedestrian(false);
        else
            Act(LiftPedestrianRoutine(!CurrentLiftingPed->HasNoLegs() && _state->GoodMode()));
    } else if (HoldsSomething()) {
        if (CurrentLiftingVehicle)
            Act(ReleaseVehicleRoutine(action == Action::Attack));
        else if (CurrentLiftingPed)
            Act(ReleasePedestrianRoutine(action == Action::Attack));
    }
}

// ---- the end of what he holds ----

void Vyrn_Lift::FinishPedestrian(Ref<GenericPedestrian> pedestrian, bool gentle, bool kill) {
    constexpr float Chest = 1.45f;  // metres
    constexpr float Ahead = 1.4f;   // times his own speed
    if (const auto person = pedestrian->Object()->Get<AIPedestrianController>()) person->CountVyrnKill();
    if (!kill) {
        const Ref<NPCRagdoll> limp = NPCUtils::CreateRagdoll(pedestrian, !_state->isGrounded);
        if (!limp) return;
        GameUtils::SetIgnoreColliders(limp->Object(), _hero->CapsuleController, true, true);
        for (const Ref<RigidBody>& part : limp->Object()->InChildren<RigidBody>())  // he flies on
            part->SetVelocity(_hero->CapsuleController->Velocity() * Ahead);
    } else if (gentle) {
        NPCUtils::CreateBloodSplash(pedestrian, pedestrian->Object()->Position() + Up * Chest, true, false, false,
                                    true);
    } else {
        NPCUtils::CreateRagdollAndSquezeHead(pedestrian);
    }
}

void Vyrn_Lift::BlastCurrentLifting(bool head) {
    if (!HoldsSomething()) return;
    if (const Ref<GenericPedestrian> pedestrian = CurrentLiftingPed) {
        if (const auto person = pedestrian->Object()->Get<AIPedestrianController>()) person->CountVyrnKill();
        if (head)
            NPCUtils::CreateRagdollAndSquezeHead(pedestrian);
        else
            NPCUtils::CreateRagdollAndExplodeSpine(pedestrian);
        ClearHeroLayers(0.1f);
        _state->isFlyGrab = false;
        CurrentLiftingPed = nullptr;
    }
    if (!CurrentLiftingVehicle) return;
    if (const auto vehicle = CurrentLiftingVehicle->Object()->Get<GenericVehicleVisual>()) {
        vehicle->SetPhysicsActive(true);
        vehicle->TriggerThrown();
        vehicle->TakeDamage(Wreck, vehicle->Object()->Position(), 0, true);
    }
    ReleaseAll(0.1f);
}

void Vyrn_Lift::CrushVehicleIndoors() {
    const Vec3 place = CurrentLiftingVehicle->Object()->Position();
    BlastCurrentLifting(false);
    LiftFeel::Hear(LiftFeel::Vehicle, 2, place, {0.9f, 1.1f});
    LiftFeel::Shake(LiftFeel::Throws);
}

void Vyrn_Lift::ReleaseAll(float fade) {
    _deed.Stop();
    CurrentLiftingPed = nullptr;
    ForgetVehicle();
    _gentleHold = _threatens = false;
    _state->isFlyGrab = false;
    _lookTarget->weight = 0;
    if (LiftAeroIndicator) LiftAeroIndicator->Visible = false;
    ClearHeroLayers(fade);
    _cameraDistancePulse->SetValue(0);
}

void Vyrn_Lift::ForgetVehicle() {
    if (CurrentLiftingVehicle && CurrentLiftingVehicle->IsKinematic)
        if (const auto vehicle = CurrentLiftingVehicle->Object()->Get<GenericVehicleVisual>())
            vehicle->SetPhysicsActive(true);
    CurrentLiftingVehicle = nullptr;
}

void Vyrn_Lift::ClearHeroLayers(float fade) {
    for (const int layer : {AnimatorLayers::RightArm, AnimatorLayers::BothArms})
        _hero->AnimatedBody->CrossFade(AnimHashes::Null, fade, layer);
    _rootOffsetPulse->SetValue(0);
    DestroyDragTrail();
}

void Vyrn_Lift::DestroyDragTrail() {
    constexpr float Fades = 2;  // seconds
    if (_dragTrail) Destroy(_dragTrail, Fades);
    _dragTrail = nullptr;
}

}  // namespace game
