// How he lifts, carries and lets go.
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/RigidBody.h"
#include "game/cinematics/attachments/HumanoidBoneAnchor.h"
#include "game/cinematics/attachments/TransformBoneAnchor.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/motion/RoutineUtils.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/VyrnController.h"
#include "game/hero/body/Vyrn_Animator.h"
#include "game/hero/lifting/LiftFeel.h"
#include "game/hero/lifting/Vyrn_Lift.h"
#include "game/people/AIPedestrianController.h"
#include "game/population/CityAliveManager.h"
#include "game/traffic/GenericVehicleVisual.h"

namespace game {

static constexpr Vec2 AnyPitch{0.9f, 1.1f};
static constexpr float SoundAtEnd = 0.8f;  // share of a lift at which one hears that it is up

// ---- people ----

Routine Vyrn_Lift::LiftPedestrianRoutine(bool goodMode) {
    const Ref<GenericPedestrian> pedestrian = CurrentLiftingPed;
    if (!pedestrian) {
        ReleaseAll(0.1f);
        co_return;
    }
    _state->isLiftingSomething = true;
    _gentleHold = goodMode;
    LiftFeel::Shake(LiftFeel::Grabs);
    LiftFeel::Hear(LiftFeel::Lift, 1, _transform, AnyPitch);
    const Name hold = goodMode ? AnimHashes::Lift_NPC_G : AnimHashes::Lift_NPC_E;
    GameManager::FOVModifier(25, goodMode ? 0.75f : 0.5f, "lift");
    _state->isDoingAction = true;
    pedestrian->SetLift(true);
    const Ref<HumanoidBoneAnchor> anchor = pedestrian->Object()->Add<HumanoidBoneAnchor>();
    _hero->AnimatedBody->CrossFade(hold, 0.1f);
    _hero->AnimatedBody->CrossFade(goodMode ? AnimHashes::CarryAdd : AnimHashes::GrabAdd, 0.1f);
    GameManager::ShockWave(pedestrian->Object()->Position(), 5, true);

    const Vec3 toHero = X0Z(_transform->Position() - pedestrian->Object()->Position());
    co_await RoutineUtils::RotateRoutine(pedestrian->Object(), LookRotation(toHero), 0.15f);
    GameManager::RadialBlurModifier(1, goodMode ? 0.75f : 0.4f, GameConstants::SmoothUCurve, "lift");
    if (!pedestrian || !anchor) {
        ReleaseAll(0.1f);
        co_return;
    }
    pedestrian->PlayInOverrideLayer(hold, 0.1f, 0);
    pedestrian->PlayVoice(VoiceKind::Grunt, true);
    const auto rising = [look = _lookTarget, hero = _transform, isHeard = false](float share) mutable {
        look->weight = Clamp01(1 - share);
        if (share > SoundAtEnd && !std::exchange(isHeard, true)) LiftFeel::Hear(LiftFeel::Lift, 0, hero, AnyPitch);
    };
    co_await BoneAnchorAnimator::ProcessAnchor(anchor, pedestrian->Animator, _hero->AnimatedBody,
                                               goodMode ? p_Carry : p_NeckGrab, 1, 1, {_hero.Raw(), rising});
    if (!pedestrian) {
        ReleaseAll(0.1f);
        co_return;
    }
    constexpr float Fear = 50;
    _state->isDoingAction = false;
    if (const auto mind = pedestrian->Object()->Get<AIPedestrianController>(); !goodMode && mind) mind->Alarm(Fear);
    pedestrian->PlayVoice(VoiceKind::Struggle, true);
}

/// In flight there is no time for a lift: the hand closes, and he has him.
void Vyrn_Lift::GrabPedestrian(bool carry) {
    CurrentLiftingPed->SetLift(true);
    const Ref<SceneObject> object = CurrentLiftingPed->Object();
    const Ref<HumanoidBoneAnchor> anchor = object->GetOrAdd<HumanoidBoneAnchor>();
    const Name clip = carry ? AnimHashes::Lift_NPC_G : AnimHashes::Lift_NPC_Grab;
    const std::shared_ptr<HumanoidBoneAnchorPreset>& preset = carry ? p_Carry : p_FlyGrab;
    _gentleHold = carry;
    if (!carry) {
        _flyGrabCarryTime = Time::Now() + 1;
        LiftFeel::Hear(LiftFeel::FlyGrab, 0, _transform, {0.95f, 1}, 100);
        _state->isFlyGrab = _state->isLiftingSomething = true;
        if (preset) GameManager::CameraShake(preset->shake);
    }
    const float fade = carry ? 0.3f : 0.1f;
    _hero->AnimatedBody->CrossFade(clip, fade);
    CurrentLiftingPed->PlayInOverrideLayer(clip, fade, carry ? 0.4f : 0);
    BoneAnchorAnimator::ApplyAnchor(anchor, CurrentLiftingPed->Animator, _hero->AnimatedBody, preset, 1);
}

void Vyrn_Lift::ForceGrabNPC(Ref<GenericPedestrian> pedestrian) {
    if (_state->isLiftingSomething || !pedestrian) return;
    CurrentLiftingPed = pedestrian;
    GrabPedestrian(false);
    _gentleHold = true;
    _lookTarget->weight = 0;
    HideMarkers();
}

/// So near below that he can set somebody down on it, also while he hovers.
std::optional<Vec3> Vyrn_Lift::GroundUnder(const SceneObject& person) const {
    constexpr float Above = 1, Reach = 4;  // metres
    const Hit ground = Physics::CastRay(person.Position() + Up * Above, -Up, Above + Reach, GlobalAssets::GroundMask);
    return ground ? std::optional(ground.Point) : std::nullopt;
}

Routine Vyrn_Lift::ReleasePedestrianRoutine(bool kill) {
    const Ref<GenericPedestrian> pedestrian = CurrentLiftingPed;
    if (!_state->isLiftingSomething || !pedestrian) co_return;
    const auto mind = pedestrian->Object()->Get<AIPedestrianController>();
    const bool isAttacker = mind && mind->Attacker;
    LiftFeel::Shake(LiftFeel::Grabs);
    _state->isDoingAction = true;
    if (kill) {
        constexpr float Tightens = 1.4f;  // seconds
        const Name clip = _gentleHold ? AnimHashes::Lift_NPC_G_Kill : AnimHashes::Lift_NPC_E_Kill;
        _hero->AnimatedBody->CrossFade(clip, 0.1f);
        pedestrian->PlayInOverrideLayer(clip, 0.1f, 0);
        GameManager::FOVModifier(-15, Tightens, "lift, end");
        GameManager::VignetteModifier(0.4f, Tightens, "lift, end");
        co_await Seconds(Tightens);
        if (!pedestrian) {
            ReleaseAll(0.1f);
            co_return;
        }
        FinishPedestrian(pedestrian, _gentleHold, true);
    } else {
        ClearHeroLayers(0.1f);
        if (const auto ground = GroundUnder(*pedestrian->Object())) {
            if (const auto anchor = pedestrian->Object()->Get<HumanoidBoneAnchor>()) DestroyNow(anchor);
            constexpr float Aside = 1.2f;  // metres: his back would hide whom he has saved
            const Vec3 beside = *ground + X0Z_Normalize(_camera->Right()) * Aside;
            pedestrian->Object()->SetPose({beside, LookRotation(X0Z_Normalize(_transform->Position() - beside))});
            pedestrian->SetLift(false);
        } else {
            FinishPedestrian(pedestrian, _gentleHold, false);
        }
    }
    _state->isLiftingSomething = false;
    CurrentLiftingPed = nullptr;
    if (kill) {
        constexpr float Fear = 120;
        const Vec3 here = _transform->Position();
        isAttacker ? Terror::Frighten(here, Fear) : CityAliveManager::ScareFlee(here, Fear);
        _hero->Face_TeachGrin();
        GameManager::FOVModifier(10, 0.2f, "lift, over");
        LiftFeel::Shake(LiftFeel::Kills);
        if (!isAttacker) GameManager::ReputationLookup("kill", false);
        co_await Seconds(0.1f);
    }
    ReleaseAll(0.35f);
}

// ---- vehicles ----

Routine Vyrn_Lift::LiftVehicleRoutine() {
    constexpr float Rises = 1.5f;  // per second
    const Ref<RigidBody> body = CurrentLiftingVehicle;
    const auto vehicle = body->Object()->Get<GenericVehicleVisual>();
    if (!vehicle) {
        CurrentLiftingVehicle = nullptr;
        co_return;
    }
    _state->isLiftingSomething = true;
    LiftFeel::Shake(LiftFeel::Grabs);
    LiftFeel::Hear(LiftFeel::Lift, 1, _transform, AnyPitch);
    GameManager::FOVModifier(25, 1.2f, "lift");
    vehicle->SetPhysicsActive(false);
    _cameraDistancePulse->SetValue(vehicle->LiftCameraDistance);
    _state->isDoingAction = true;
    const Ref<TransformBoneAnchor> anchor = vehicle->AttachToLiftBone(_hero->UpperChest);
    _hero->AnimatedBody->CrossFade(AnimHashes::CarLift, 0.1f, AnimatorLayers::BothArms);
    _hero->PlayOneShotAdditive(AnimHashes::CarLift, 0.5f, true, 0.1f);

    bool isHeard = false;
    for (float share = 0; share < 1; co_await NextFrame()) {
        if (!body || !anchor) {
            ReleaseAll(0.1f);
            co_return;
        }
        share += Time::Delta() * Rises;
        anchor->weight = V_Lift_Curve.At(share);
        _lookTarget->weight = Clamp01(1 - share);
        if (share > SoundAtEnd && !std::exchange(isHeard, true))
            LiftFeel::Hear(LiftFeel::Vehicle, 1, _transform, AnyPitch);
    }
    if (!body || !anchor) {
        ReleaseAll(0.1f);
        co_return;
    }
    anchor->weight = 1;
    _lookTarget->weight = 0;
    _hero->PlayOneShotAdditive(AnimHashes::CarLift_Impact, 0.35f, true, 0);
    _state->isDoingAction = false;
}

Routine Vyrn_Lift::ReleaseVehicleRoutine(bool attack) {
    const Ref<RigidBody> body = CurrentLiftingVehicle;
    _state->isDoingAction = true;
    if (attack) {
        _hero->AnimatedBody->CrossFade(AnimHashes::CarLift_End, 0.2f, AnimatorLayers::BothArms);
        _hero->PlayOneShotAdditive(AnimHashes::CarLift_End, 0.5f, true, 0.1f);
        GameManager::FOVModifier(45, 0.5f, "throw");
        LiftFeel::Shake(LiftFeel::Throws);
        co_await Seconds(0.45f);
        GameManager::RadialBlurModifier(1, 0.5f, GameConstants::SmoothUCurve, "throw");
    } else {
        _hero->AnimatedBody->CrossFade(AnimHashes::CarUnlift, 0.15f, AnimatorLayers::BothArms);
        GameManager::FOVModifier(25, 0.5f, "put down");
        co_await Seconds(0.15f);
    }
    const auto vehicle = body ? body->Object()->Get<GenericVehicleVisual>() : nullptr;
    if (!vehicle) {
        ReleaseAll(0.1f);
        co_return;
    }
    const float pitch = attack ? 1.4f : 0.95f;
    LiftFeel::Hear(LiftFeel::Vehicle, 2, Ref<Transform>(body->Object()), {pitch, pitch});
    vehicle->SetPhysicsActive(true);
    vehicle->ThrowFromLift(!attack);
    _cameraDistancePulse->SetValue(0);
    co_await Until([state = _state] { return !state || state->isBothArmsNull; });
    ReleaseAll(0.1f);
}

}  // namespace game
