// What he does with people: kindly or cruelly, and along the ground.
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/particles/ParticleSystem.h"
#include "game/cinematics/attachments/HumanoidBoneAnchor.h"
#include "game/destruction/GoreManager.h"
#include "game/foundation/Controls.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/motion/RoutineUtils.h"
#include "game/foundation/scenery/MovablePlatform.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/VyrnController.h"
#include "game/hero/lifting/Vyrn_Lift.h"
#include "game/hud/ScreenMarker.h"
#include "game/pause/VyrnMenuManager.h"
#include "game/people/AIPedestrianController.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"
#include "game/session/catalogue/VyrnResource.h"
#include "game/view/CamControl.h"
#include "game/view/CameraFeel.h"

#include <limits>

namespace game {

static constexpr float Fear = 120;       // metres in which people flee from a cruel deed
static constexpr float SmashHeight = 3;  // metres above the ground
static constexpr Name OnHisBack = "Dragged";

// ---- whom he could meet ----

void Vyrn_Lift::OfferInteraction() {
    // He has to stand free on the ground with empty hands. A return from here on leaves the marker
    // as it is; this method shows it but doesn't hide it.
    const bool isFree = _state->isGrounded && _state->state == VyrnState::State::Locomotion && !HoldsSomething() &&
                        !_state->isDoingAction;
    if (!isFree || !VyrnResource::HasUnlockedInteraction(_state->GoodMode())) return;
    // Just the nearest one is considered: if he fails a test below, nobody farther off is offered
    // instead.
    const Ref<SceneObject> npc = _population->PedestrianSpawner.GetNearestSpawn();
    if (!npc || npc->InParents<MovablePlatform>()) return;  // who steers a boat stays at its wheel
    const Vec3 way = npc->Position() - _camera->Position();
    // Interaction_Radius.y is compared with a squared distance, so a y of 9 means 3 metres. A way
    // of almost no length has no direction to test, and a dot product of zero or less means beside
    // or behind the camera.
    if (SquaredLength(way) <= std::numeric_limits<float>::min() ||
        SquaredDistance(npc->Position(), _transform->Position()) >= Interaction_Radius.y ||
        glm::dot(way, _camera->Forward()) <= 0)
        return;
    const Ref<IInteractableTarget> target = npc->Get<IInteractableTarget>();
    if (!target || !target->CanInteract()) return;
    _interactionMarkerAnchor->SetPosition(BesideHisBack(target->UI_Point() + Up * 0.5f));
    ShowDeed();
    if (_hero->Input->Interaction()) InteractWithPed(npc);
}

/// The sign says what he would do, and is the button for it. A marker can't become one before it has started, which it
/// does after the hero.
void Vyrn_Lift::ShowDeed() {
    if (!InterationIndicator) return;
    // The button is added once. Later calls just show the marker again, and don't stack up
    // buttons.
    if (!std::exchange(_isDeedButton, true)) {
        InterationIndicator->AddButton(VyrnMenuManager::SelectedInteractionIcon(), Controls::Interaction);
        InterationIndicator->SetIconScale(0.75f);
    }
    InterationIndicator->Visible = true;
}

void Vyrn_Lift::InteractWithPed(Ref<SceneObject> npc) {
    const bool good = _state->GoodMode();
    if (!npc || _state->isDoingAction || !VyrnResource::HasUnlockedInteraction(good)) return;
    HideMarkers();
    // Set before the routine starts, because both routines and MeetPedestrian take their
    // pedestrian from it. An npc that isn't a GenericPedestrian leaves it null, and nothing
    // starts.
    CurrentLiftingPed = npc->Get<GenericPedestrian>();
    if (!CurrentLiftingPed) return;
    if (good)
        Act(GoodInteractionRoutine(VyrnResource::GetGoodInteraction()));
    else
        Act(EvilInteractionRoutine(VyrnResource::GetEvilInteraction()));
}

// ---- what they do ----

/// Both turn to each other.
Routine Vyrn_Lift::MeetPedestrian(std::shared_ptr<VyrnInteractionData> data, bool good) {
    constexpr float ComesFrom = 0.35f, TurnsOnFeet = 35, Turning = 0.15f;  // of the radius; degrees; seconds
    // A copy, as the member can change while the routine waits. The data is held by value for the
    // same reason.
    const Ref<GenericPedestrian> pedestrian = CurrentLiftingPed;
    const Ref<SceneObject> other = pedestrian->Object();
    _lookTarget->weight = 0;
    // He must neither walk off nor collide while he is turned. EndInteraction switches both back
    // on, so a routine that ends has to call it.
    pedestrian->ToggleNavmesh(false);
    pedestrian->EnableRootCollider(false);
    pedestrian->DetatchProp();
    pedestrian->PlayVoice(good ? VoiceKind::Praise : VoiceKind::Grunt, true);
    // Here the radius is x, in metres: with an x of 2 he plays the walk from beyond 0.7 metres.
    if (Distance(_transform->Position(), other->Position()) > ComesFrom * Interaction_Radius.x)
        pedestrian->PlayInOverrideLayer(AnimHashes::WalkTo, 0.3f, 0);
    // ProcessAnchor needs this anchor later on, and EndInteraction takes it away again.
    other->GetOrAdd<HumanoidBoneAnchor>();
    if (_hero->CameraController) _hero->CameraController->CamAnimPlayer.PlayCameraAnimation(data->CameraAnimation);

    // Height is dropped, so both turn upright even on a slope. The hero faces the opposite of
    // toHero, which is the way to the other.
    const Vec3 toHero = X0Z(_transform->Position() - other->Position());
    const Quat heroFacing = LookRotation(-toHero);
    if (Angle(heroFacing, _transform->Rotation()) > TurnsOnFeet)
        _hero->AnimatedBody->CrossFade(AnimHashes::Turn_InPlace, 0.1f);
    // The hero's turn is started and the other's is awaited, so they run side by side and take
    // 0.15 seconds together, not 0.3.
    StartRoutine(RoutineUtils::RotateRoutine(_transform, heroFacing, Turning));
    co_await RoutineUtils::RotateRoutine(other, LookRotation(toHero), Turning);
}

Routine Vyrn_Lift::GoodInteractionRoutine(std::shared_ptr<VyrnInteractionData> data) {
    const Ref<GenericPedestrian> pedestrian = CurrentLiftingPed;
    co_await MeetPedestrian(data, true);
    // He can be gone after any wait, so he is tested anew each time. EndInteraction copes with
    // nobody being there.
    if (!pedestrian) {
        EndInteraction();
        co_return;
    }
    _hero->ResetForce();
    co_await BoneAnchorAnimator::ProcessAnchor(pedestrian->Object()->Get<HumanoidBoneAnchor>(), pedestrian->Animator,
                                               _hero->AnimatedBody, data->BoneAnchorPreset);
    if (pedestrian) {
        pedestrian->PlayInOverrideLayer(data->AnimationHash(), 0.3f, 0);
        _hero->AnimatedBody->CrossFade(data->AnimationHash(), 0.3f);
        // The animation gets half a second to begin. Asked at once, isAttacking could still be
        // false and the deed would end before it started.
        co_await Seconds(0.5f);
        // The lambda holds the state itself, and takes a vanished state as finished, so this wait
        // doesn't read through a dead hero.
        co_await Until([state = _state] { return !state || !state->isAttacking; });
    }
    if (pedestrian) GameManager::ReputationLookup("good interaction", false);
    EndInteraction();
}

/// Whoever is still there goes his way.
void Vyrn_Lift::EndInteraction() {
    _hero->Laser.CustomLaserMode = false;
    _hero->Laser.CustomLaserTarget = nullptr;
    // The member is emptied before he is let go, so a second call finds nobody and just switches
    // the laser off again.
    if (const Ref<GenericPedestrian> pedestrian = std::exchange(CurrentLiftingPed, nullptr)) {
        pedestrian->ToggleNavmesh(true);
        pedestrian->EnableRootCollider(true);
        pedestrian->PlayInOverrideLayer(AnimHashes::Null, 0.3f, 0);
        if (const auto anchor = pedestrian->Object()->Get<HumanoidBoneAnchor>()) Destroy(anchor);
    }
}

Routine Vyrn_Lift::EvilInteractionRoutine(std::shared_ptr<VyrnInteractionData> data) {
    constexpr float AtLeast = 0.5f;  // seconds
    const Ref<GenericPedestrian> pedestrian = CurrentLiftingPed;
    co_await MeetPedestrian(data, false);
    if (!pedestrian) {
        EndInteraction();
        co_return;
    }
    _hero->ResetForce();
    pedestrian->PlayInOverrideLayer(data->AnimationHash(), 0.1f, 0);
    _hero->AnimatedBody->CrossFade(data->AnimationHash(), 0.1f);
    // Started and not awaited, unlike in the good deed: the loop below has to count the time while
    // he is being placed.
    StartRoutine(BoneAnchorAnimator::ProcessAnchor(pedestrian->Object()->Get<HumanoidBoneAnchor>(),
                                                   pedestrian->Animator, _hero->AnimatedBody, data->BoneAnchorPreset));
    // What the data doesn't ask for counts as done already, so the loop skips it without further
    // tests.
    bool isBurning = !data->UseLaser, isOver = !data->UseGore;
    // The wait for the next frame stands in the loop's step, so a continue below passes through it
    // too and can't spin. The deed ends with the attack: if GoreTime is 2 but he stops attacking
    // after 1.5 seconds, the gore doesn't happen and EndInteraction lets the victim go.
    for (float time = 0; time < AtLeast || _state->isAttacking; co_await NextFrame()) {
        time += Time::Delta();
        // After the gore a missing victim is expected and the animation plays on. Without UseGore
        // isOver is true from the start, so both have to be asked.
        if (!pedestrian && !(data->UseGore && isOver)) {  // somebody else ended him
            EndInteraction();
            co_return;
        }
        if (!isBurning && time > data->LaserTime && pedestrian) {
            isBurning = true;
            // This just sets the aim; Vyrn_Laser fires in its own update and warms up first, so
            // harm comes LaserStartTime later.
            _hero->Laser.CustomLaserTarget = pedestrian->GetHeadBone();
            _hero->Laser.CustomLaserMode = true;
            _hero->Face_TeachGrin();
        }
        if (isOver || time <= data->GoreTime) continue;
        isOver = true;
        _hero->Face_TeachGrin();
        _hero->Laser.CustomLaserMode = false;
        // Before the blast, as the place of the crack is read from the victim's head.
        if (data->GroundCrack && pedestrian) GameManager::CrackGround(pedestrian->GetHeadBone()->Position());
        BlastCurrentLifting(data->GoreType == InteractionGore::Head);
        if (data->GoreShake) CameraFeel::CameraShake(data->GoreShake);
    }
    GameManager::ReputationLookup("evil interaction", false);
    CityAliveManager::ScareFlee(_transform->Position(), Fear);
    EndInteraction();
}

// ---- along the ground ----

void Vyrn_Lift::UpdateGroundSmash() {
    // The victim can vanish in the middle of a drag; the pose, the trail and the offset still have
    // to be undone.
    if (!CurrentLiftingPed && _state->isGroundSmash) SetGroundSmash(false);
    if (_gentleHold || !CurrentLiftingPed) return;
    if (const Ref<SceneObject> obstacle = _state->FlightHitObstucle;
        obstacle && GameManager::isBuildingOrGround(obstacle)) {  // a wall that holds has already stopped him
        BlastCurrentLifting(false);
        return;
    }
    // Asked in each frame; SetGroundSmash returns at once if nothing changes. Rising to 3 metres
    // or more ends a drag under way, and the next descent starts from the beginning.
    SetGroundSmash(_state->isFlightClipAbs && _hero->GroundCheck.height < SmashHeight);
    // While Armed the opening animation still runs, and nobody is laid on the ground yet.
    if (!_state->isGroundSmash || _smashPhase == Armed) return;
    DragAlongGround();
    if (_smashPhase != Finished) return;
    BlastCurrentLifting(false);
    SetGroundSmash(false);
}

void Vyrn_Lift::DragAlongGround() {
    const GroundCheck& ground = _hero->GroundCheck;
    // Lowers his body by his height above the ground: at 1.2 metres the offset is -1.2. It is set
    // anew in each frame, as the ground rises and falls below him.
    _rootOffsetPulse->SetValue(-ground.height);
    // Has to come before place is worked out, which starts from where the victim now lies.
    LayOnGround(ground);
    // At 10 metres a second and a frame of 0.02 seconds this puts the trail 0.2 metres ahead.
    const Vec3 goesOn = X0Z(_hero->CapsuleController->Velocity()) * Time::Delta();  // the trail follows a frame later
    const Pose place{CurrentLiftingPed->Object()->Position() + goesOn, LookRotation(-ground._hitNormal)};
    // The splash, the shake and the cry belong to the first contact. They come again when a later
    // drag has no trail yet.
    if (!_dragTrail) {
        GoreManager::CreateBloodSplash(place.Position, 2, true);
        CameraFeel::ShockWave(place.Position, 5, false);
        CameraFeel::CameraShake("hero", "knee", 0);
        _dragTrail = GoreManager::CreateBloodTrailQ(place.Position, place.Rotation);
        CurrentLiftingPed->PlayVoice(VoiceKind::Grunt, false);
        CurrentLiftingPed->PlayInOverrideLayer(OnHisBack, 0.08f, 0);
        const Ref<ParticleSystem> drops = _dragTrail ? _dragTrail->Get<ParticleSystem>() : nullptr;
        if (drops && !GoreManager::GORE) drops->Stop();
    }
    if (_dragTrail) _dragTrail->SetPose(place);
    if (GoreManager::GORE) CurrentLiftingPed->Add_BackBlood(Time::Delta());
}

/// On his back, head first, below the hand that drags him.
void Vyrn_Lift::LayOnGround(const GroundCheck& ground) {
    constexpr float Collar = 0.5f;  // metres from his hips
    const Ref<SceneObject> dragged = CurrentLiftingPed->Object();
    // The anchor would pull him back to the hand, so it loses its weight here. SetGroundSmash
    // gives it back if he is still held.
    if (const auto anchor = dragged->Get<HumanoidBoneAnchor>()) anchor->weight = 0;
    const Vec3 way = X0Z_Normalize(_transform->Forward());
    const Vec3 below = SetY(_hero->RightHand->Position(), ground._hitPoint.y);
    // With the hand at (4, 2, 0), the ground at 0 and the way along x, he lies at (3.5, 0, 0) and
    // faces backwards.
    dragged->SetPose({below - way * Collar, LookRotation(-way)});
}

void Vyrn_Lift::SetGroundSmash(bool on) {
    if (on == _state->isGroundSmash || (on && !CurrentLiftingPed)) return;
    // Stopped before the phase is reset, or an old run could wake later and set Dragging or
    // Finished on a new smash.
    _smashRoutine.Stop();
    _state->isGroundSmash = _state->isFlyGrab = on;
    _hero->AnimatedBody->Set(AnimHashes::GroundSmash, on);
    _smashPhase = Armed;
    _rootOffsetPulse->SetValue(0);
    _lookTarget->weight = 0;
    if (on) {
        StartRoutine(_smashRoutine, GroundSmash());
        return;
    }
    _hero->PlayOneShotAdditive(AnimHashes::Null, 1, true, 0.15f);
    DestroyDragTrail();
    // After a blast there may be nobody left to lift; he has to be asked for before he is touched.
    if (!CurrentLiftingPed) return;  // he has him by the collar again
    CurrentLiftingPed->PlayInOverrideLayer(AnimHashes::Lift_NPC_E, 0.1f, 0);
    if (const auto anchor = CurrentLiftingPed->Object()->Get<HumanoidBoneAnchor>()) anchor->weight = 1;
}

Routine Vyrn_Lift::GroundSmash() {
    constexpr float Drags = 3;  // seconds
    _hero->PlayOneShotAdditive(AnimHashes::SmashNPCGround, 1, true, 0.15f);
    CameraFeel::FOVModifier(-40, 0.5f, "ground smash");
    co_await Seconds(0.3f);
    // The first lowering, halfway through the opening. From Dragging on DragAlongGround keeps the
    // offset up to date.
    _rootOffsetPulse->SetValue(-_hero->GroundCheck.height);
    co_await Seconds(0.3f);
    _smashPhase = Dragging;
    CameraFeel::CameraShake(GlobalAssets::CameraShakes::GroundSmash_Impact.Asset());
    co_await Seconds(Drags);
    // 3.6 seconds after the start. The routine just leaves word; UpdateGroundSmash sees it in its
    // next pass, blasts the victim and ends the smash. If he rises or loses the victim earlier,
    // SetGroundSmash stops the routine and this isn't reached.
    _smashPhase = Finished;
}

}  // namespace game
