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
#include "game/foundation/Controls.h"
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

#include <limits>

namespace game {

static constexpr float Wreck = 9999;  // damage that nothing survives

void Vyrn_Lift::Prepare() {
    _population = CityAliveManager::Instance();
    _camera = _hero->MainCamera_T;
    _state = _hero->state;
    _lookTarget = _hero->LookIK.RegisterLookTarget("what he could lift", 1, 0, Vec3(0), 0);
    _liftMarkerAnchor = NewObject("lift marker's place");
    _interactionMarkerAnchor = NewObject("interaction marker's place");
    if (InterationIndicator) {
        InterationIndicator->Target = _interactionMarkerAnchor;
        InterationIndicator->AddButton(VyrnMenuManager::SelectedInteractionIcon(), game::Controls::Interaction);
        InterationIndicator->SetIconScale(0.75f);
    }
    VyrnMenuManager::OnInteractionIconChanged.Add(this, &Vyrn_Lift::HandleInteractionIconChanged);
    if (LiftAeroIndicator) LiftAeroIndicator->Target = _liftMarkerAnchor;
    HideMarkers();
    _rootOffsetPulse = _hero->VyrnAnimator->RootYOffsetModifier.AddEvent("lift");
    _cameraDistancePulse = GameManager::CamDistanceModifier("lift");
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
    if (inSpace && CurrentLiftingPed && _state->isLiftingSomething) BlastCurrentLifting(false);
}

void Vyrn_Lift::SetCutsceneMode(bool on) {
    if (!on) return;
    _smashRoutine.Stop();
    _state->isGroundSmash = false;
    _hero->AnimatedBody->Set(AnimHashes::GroundSmash, false);
    _smashPhase = Armed;
    _wasLifting = _nulliteDropDone = false;
    if (_state->isLiftingSomething) DiscardLifted();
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

// ---- the frame ----

void Vyrn_Lift::UpdateState(VyrnState::State) {
    if (ReleaseIfLost()) return;
    if (_state->isNulliteState) {
        DropInNullite();
        return;
    }
    _nulliteDropDone = false;
    UpdateTargeting();
}

/// What he held was destroyed.
bool Vyrn_Lift::ReleaseIfLost() {
    if (!_state->isLiftingSomething || CurrentLiftingPed || CurrentLiftingVehicle) return false;
    ReleaseAll(0.1f);
    return true;
}

void Vyrn_Lift::DropInNullite() {
    HideMarkers();
    _lookTarget->weight = 0;
    if (!CurrentLiftingPed || !_state->isLiftingSomething) {
        _nulliteDropDone = false;
    } else if (!_state->isDoingAction && !std::exchange(_nulliteDropDone, true)) {
        OnLiftAction(Release);
    }
}

void Vyrn_Lift::HideMarkers() {
    for (const Ref<ScreenMarker>& marker : {LiftAeroIndicator, InterationIndicator})
        if (marker) marker->Visible = false;
}

void Vyrn_Lift::UpdateTargeting() {
    const bool isPressed = _hero->Input->Lift();
    HideMarkers();
    if (_state->isLiftingSomething) {
        _wasLifting = true;
        UpdateCarrying(isPressed);
        return;
    }
    if (std::exchange(_wasLifting, false)) SetGroundSmash(false);
    if (!_population) _population = CityAliveManager::Instance();
    if (!_population) return;
    _population->PedestrianSpawner.NearestCenterDistance = _population->TrafficSpawner.NearestCenterDistance =
        Lift_Radius.x;
    _candidates = {_population->PedestrianSpawner.GetNearestCenterSpawn(),
                   _population->TrafficSpawner.GetNearestCenterSpawn()};
    if (const int slot = ChooseCandidate(); slot >= 0 && CanLift()) {
        OfferLift(slot, isPressed);
    } else {
        _lookTarget->weight = 0;
        if (CanFlyGrab()) {
            _candidates[LiftPedestrian] = _state->FlightHitObstucle;
            OnLiftAction(FlyGrab);
        } else if (CanLift()) {
            OfferTearingOut(isPressed);
        }
    }
    OfferInteraction();
}

/// The one in his reach that the player looks at; −1: none.
int Vyrn_Lift::ChooseCandidate() const {
    constexpr float Aside = 0.5f;  // cosine off the middle of the picture
    float best = Aside;
    int chosen = -1;
    for (int slot = 0; slot < int(_candidates.size()); ++slot) {
        const Ref<SceneObject>& candidate = _candidates[size_t(slot)];
        if (!candidate || SquaredDistance(candidate->Position(), _transform->Position()) >= Lift_Radius.y) continue;
        const Vec3 way = candidate->Position() - _camera->Position();
        if (SquaredLength(way) <= std::numeric_limits<float>::min()) continue;
        const float ahead = glm::dot(Normalised(way), _camera->Forward());
        if (ahead <= best) continue;
        best = ahead;
        chosen = slot;
    }
    return chosen;
}

bool Vyrn_Lift::CanLift() const {
    return _state->state != VyrnState::State::Flight && !_state->isLiftingSomething && !_state->isDoingAction;
}

bool Vyrn_Lift::CanFlyGrab() const {
    return _state->state == VyrnState::State::Flight && !_state->isLiftingSomething && !_state->isDoingAction &&
           _candidates[LiftPedestrian] && _state->FlightHitObstucle &&
           _state->FlightHitObstucle->Get<GenericPedestrian>();
}

void Vyrn_Lift::OfferLift(int slot, bool isPressed) {
    const SceneObject& candidate = *_candidates[size_t(slot)];
    _lookTarget->lookPosition = candidate.Position() + Up;
    _lookTarget->weight = 1;
    const Ref<IScreenTrackable> tracked = candidate.Get<IScreenTrackable>();
    _liftMarkerAnchor->SetPosition(tracked ? tracked->UI_Point() : candidate.Position());
    if (LiftAeroIndicator) LiftAeroIndicator->Visible = true;
    if (isPressed) OnLiftAction(slot);
}

/// When there is nobody to lift: the lamp post that he stands before.
void Vyrn_Lift::OfferTearingOut(bool isPressed) {
    constexpr float Reach = 1.8f, Aside = 0.4f;  // metres; cosine off the middle of the picture
    const Vec3 here = _transform->Position();
    Physics::OverlapSphere(_found, here, Reach, 1u << Layers::Prop);
    for (const Ref<Collider>& collider : _found) {
        const Ref<TearsOut> prop = collider->Object()->Get<TearsOut>();
        const Vec3 place = collider->Object()->Position();
        if (!prop || glm::dot(X0Z_Normalize(place - _camera->Position()), _camera->Forward()) < Aside) continue;
        _liftMarkerAnchor->SetPosition(SetY(place, here.y + 1.6f));
        if (LiftAeroIndicator) LiftAeroIndicator->Visible = true;
        if (!isPressed) return;
        const Ref<SceneObject> torn = prop->TearOut();
        if (!torn) return;
        _population->TrafficSpawner.AddManualSpawned(torn, false, false);  // he can pick it up again
        _candidates[LiftVehicle] = torn;
        return OnLiftAction(LiftVehicle);
    }
}

void Vyrn_Lift::UpdateCarrying(bool isPressed) {
    if (CurrentLiftingVehicle && _state->isInsideBuilding()) {
        CrushVehicleIndoors();
        return;
    }
    if (_state->isFlyGrab && !_state->isGroundSmash) {
        const Ref<SceneObject> obstacle = _state->FlightHitObstucle;
        if (_state->state == VyrnState::State::Flight && obstacle && GameManager::isBuildingOrGround(obstacle)) {
            BlastCurrentLifting(false);
        } else if (!_state->isFlightClipAbs && Time::Now() > _flyGrabCarryTime) {
            _state->isFlyGrab = false;
            GrabPedestrian(true);
        }
        return;
    }
    if (_state->isDoingAction) return;
    const int attack = _hero->Input->Attack();
    if (isPressed) OnLiftAction(Release);
    if (attack == InputManager::ReleasedTap) OnLiftAction(Action::Attack);
    UpdateGroundSmash();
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
            if (CurrentLiftingVehicle) StartRoutine(LiftVehicleRoutine());
            return;
        }
        CurrentLiftingPed = candidate->Get<GenericPedestrian>();
        if (!CurrentLiftingPed) return;
        if (action == FlyGrab)
            GrabPedestrian(false);
        else
            StartRoutine(LiftPedestrianRoutine(!CurrentLiftingPed->HasNoLegs() && _state->GoodMode()));
    } else if (_state->isLiftingSomething) {
        if (CurrentLiftingVehicle)
            StartRoutine(ReleaseVehicleRoutine(action == Action::Attack));
        else if (CurrentLiftingPed)
            StartRoutine(ReleasePedestrianRoutine(action == Action::Attack));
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
    if (!_state->isLiftingSomething) return;
    if (const Ref<GenericPedestrian> pedestrian = CurrentLiftingPed) {
        if (const auto person = pedestrian->Object()->Get<AIPedestrianController>()) person->CountVyrnKill();
        if (head)
            NPCUtils::CreateRagdollAndSquezeHead(pedestrian);
        else
            NPCUtils::CreateRagdollAndExplodeSpine(pedestrian);
        _state->isLiftingSomething = false;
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
    CurrentLiftingPed = nullptr;
    ForgetVehicle();
    _gentleHold = false;
    _state->isLiftingSomething = _state->isDoingAction = _state->isFlyGrab = false;
    _lookTarget->weight = 0;
    if (LiftAeroIndicator) LiftAeroIndicator->Visible = false;
    ClearHeroLayers(fade);
    _cameraDistancePulse->SetValue(0);
}

void Vyrn_Lift::ForgetVehicle() {
    if (CurrentLiftingVehicle && CurrentLiftingVehicle->Object()->Get<TransformBoneAnchor>())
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
