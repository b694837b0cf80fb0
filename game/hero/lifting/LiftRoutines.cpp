// How he lifts, carries and lets go.
#include "engine/core/Guard.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "game/cinematics/attachments/HumanoidBoneAnchor.h"
#include "game/cinematics/attachments/TransformBoneAnchor.h"
#include "game/city/WaterManager.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/motion/RoutineUtils.h"
#include "game/foundation/scenery/MovablePlatform.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/hero/body/Vyrn_Animator.h"
#include "game/hero/lifting/LiftFeel.h"
#include "game/hero/lifting/Vyrn_Lift.h"
#include "game/people/AIPedestrianController.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"
#include "game/traffic/GenericVehicleVisual.h"
#include "game/view/CameraFeel.h"

#include <algorithm>

namespace game {

// Bounds for a random pitch: each lift sounds up to a tenth lower or higher than it was recorded.
static constexpr Vec2 AnyPitch{0.9f, 1.1f};
static constexpr float SoundAtEnd = 0.8f;  // share of a lift at which one hears that it is up

/// They do one thing at a time. Whatever it is ends with a sequence, or when what he holds is gone.
void Vyrn_Lift::Act(Routine deed) { StartRoutine(_deed, Acting(std::move(deed))); }

// Wraps a deed so that isDoingAction holds for as long as it runs. OnLiftAction returns early
// while the flag is set, so no second deed starts over the first.
Routine Vyrn_Lift::Acting(Routine deed) {
    const Ref<VyrnState> state = _state;
    state->isDoingAction.Set(true, _hero);
    // Lowers the flag however the deed ends, also when it is stopped halfway. It captures copies
    // instead of this, and asks whether the state still exists, since it may run while the hero is
    // being torn down.
    const Finally free([state, hero = _hero] {
        if (state) state->isDoingAction.Set(false, hero);
    });
    co_await deed;
}

// ---- people ----

Routine Vyrn_Lift::LiftPedestrianRoutine(bool goodMode) {
    // A reference of its own, because ReleaseAll clears the member. It turns false once the person
    // is destroyed, so it is asked again after each wait.
    const Ref<GenericPedestrian> pedestrian = CurrentLiftingPed;
    if (!pedestrian) {
        // ReleaseAll stops _deed, which is this very routine, so nothing but the return may come
        // after it.
        ReleaseAll(0.1f);
        co_return;
    }
    pedestrian->SetLift(true);          // first: a boat that he drove lets go of him
    goodMode = goodMode || !MayKill();  // whom a mission needs he takes care of, whichever side he is on
    // Remembered beyond the lift: WarnOfBlow and ReleasePedestrianRoutine choose their clips by
    // it.
    _gentleHold = goodMode;
    LiftFeel::Shake(LiftFeel::Grabs);
    LiftFeel::Hear(LiftFeel::Lift, 1, _transform, AnyPitch);
    const Name hold = goodMode ? AnimHashes::Lift_NPC_G : AnimHashes::Lift_NPC_E;
    CameraFeel::FOVModifier(25, goodMode ? 0.75f : 0.5f, "lift");
    const Ref<HumanoidBoneAnchor> anchor = pedestrian->Object()->Add<HumanoidBoneAnchor>();
    _hero->AnimatedBody->CrossFade(hold, 0.1f);
    _hero->AnimatedBody->CrossFade(goodMode ? AnimHashes::CarryAdd : AnimHashes::GrabAdd, 0.1f);
    CameraFeel::ShockWave(pedestrian->Object()->Position(), 5, true);

    // Flattened, so that the person turns about the vertical only and doesn't tilt when the hero
    // stands higher or lower.
    const Vec3 toHero = X0Z(_transform->Position() - pedestrian->Object()->Position());
    co_await RoutineUtils::RotateRoutine(pedestrian->Object(), LookRotation(toHero), 0.15f);
    CameraFeel::RadialBlurModifier(1, goodMode ? 0.75f : 0.4f, GameConstants::SmoothUCurve, "lift");
    // The turn took several frames, in which the person or the anchor may have been destroyed.
    if (!pedestrian || !anchor) {
        ReleaseAll(0.1f);
        co_return;
    }
    pedestrian->PlayInOverrideLayer(hold, 0.1f, 0);
    pedestrian->PlayVoice(VoiceKind::Grunt, true);
    // Called with the share of the lift that is done. His look leaves the person as the share
    // grows, and the flag inside the lambda lets the sound come once: at 0.79 nothing, at 0.81 it
    // plays, at 0.83 the exchange returns true and it stays silent.
    const auto rising = [look = _lookTarget, hero = _transform, isHeard = false](float share) mutable {
        look->weight = Clamp01(1 - share);
        if (share > SoundAtEnd && !std::exchange(isHeard, true)) LiftFeel::Hear(LiftFeel::Lift, 0, hero, AnyPitch);
    };
    co_await BoneAnchorAnimator::ProcessAnchor(anchor, pedestrian->Animator, _hero->AnimatedBody,
                                               goodMode ? p_Carry : p_NeckGrab, 1, 1, {_hero.Raw(), rising});
    // The anchor isn't asked for again, as nothing below uses it.
    if (!pedestrian) {
        ReleaseAll(0.1f);
        co_return;
    }
    constexpr float Fear = 50;
    // Only a rough hold frightens, and only somebody who has such a controller.
    if (const auto mind = pedestrian->Object()->Get<AIPedestrianController>(); !goodMode && mind) mind->Alarm(Fear);
    pedestrian->PlayVoice(VoiceKind::Struggle, true);
}

/// In flight there is no time for a lift: the hand closes, and he has him.
void Vyrn_Lift::GrabPedestrian(bool carry) {
    // Needs CurrentLiftingPed to be set already. It runs at once and not as a deed, so
    // isDoingAction stays untouched. A grab in flight comes here twice: first with carry false,
    // then from UpdateCarrying with carry true, when he takes the person into his arms.
    CurrentLiftingPed->SetLift(true);
    const Ref<SceneObject> object = CurrentLiftingPed->Object();
    // The second call finds the anchor of the first and only gives it another preset.
    const Ref<HumanoidBoneAnchor> anchor = object->GetOrAdd<HumanoidBoneAnchor>();
    const Name clip = carry ? AnimHashes::Lift_NPC_G : AnimHashes::Lift_NPC_Grab;
    const std::shared_ptr<HumanoidBoneAnchorPreset>& preset = carry ? p_Carry : p_FlyGrab;
    _gentleHold = carry || _state->GoodMode() || !MayKill();  // a kind hand lets nobody be smashed into a wall
    if (!carry) {
        // The earliest moment for the change into his arms: grabbed at 10 s, not before 11 s, and
        // then only once the flight clip is over.
        _flyGrabCarryTime = Time::Now() + 1;
        LiftFeel::Hear(LiftFeel::FlyGrab, 0, _transform, {0.95f, 1}, 100);
        // Sends UpdateCarrying into its branch for flight, where an obstacle can end a rough hold
        // and the buttons for release and attack aren't read, unless he is smashing the ground.
        _state->isFlyGrab = true;
        if (preset) CameraFeel::CameraShake(preset->shake);
    }
    const float fade = carry ? 0.3f : 0.1f;
    _hero->AnimatedBody->CrossFade(clip, fade);
    CurrentLiftingPed->PlayInOverrideLayer(clip, fade, carry ? 0.4f : 0);
    BoneAnchorAnimator::ApplyAnchor(anchor, CurrentLiftingPed->Animator, _hero->AnimatedBody, preset, 1);
}

// HoldsSomething also counts a thing that was destroyed but not yet released, so nobody is caught
// before ReleaseIfLost has tidied up.
bool Vyrn_Lift::CanCatch() const {
    return !HoldsSomething() && !_state->isNulliteState && !_state->cutsceneMode && !_state->IsDead();
}

// UpdateTargeting moves the limit on with each press: pressed at 12 s, this holds until just
// before 12.4 s.
bool Vyrn_Lift::ReachesOut() const { return Time::Now() < _reachesOutUntil; }

void Vyrn_Lift::ForceGrabNPC(Ref<GenericPedestrian> pedestrian) {
    if (!pedestrian || !CanCatch()) return;
    CurrentLiftingPed = pedestrian;
    GrabPedestrian(false);
    // Must follow GrabPedestrian, which sets the hold by the hero's mode and could leave it rough;
    // then the next wall would kill whom he has just caught.
    _gentleHold = true;
    _lookTarget->weight = 0;
    HideMarkers();
}

/// Where he can set somebody down, also while he hovers: to his side, else his back would hide whom he has saved; on a
/// ledge or before a wall wherever there is room. None: he is too high up, which is higher with whom a mission needs,
/// or there is only water.
std::optional<Vec3> Vyrn_Lift::FindRoomBeside() const {
    constexpr float Aside = 1.2f, Body = 0.3f, Level = 0.7f;  // metres; height of the ground's normal
    constexpr float Wades = 1;                                // metres
    const float deepest = MayKill() ? 5 : 25;                 // metres
    // Ground under shallow water still counts: with the water at 0, a bottom at -0.9 will do and
    // one at -1 will not.
    const float lowest = WaterManager::Instance() ? WaterManager::WATER_LEVEL - Wades : GameConstants::OUTOFBOUND_Y_LOW;
    // Sides as the player sees them. The cross product gives a level way ahead however steeply the
    // camera looks down: right (1, 0, 0) and up (0, 1, 0) make (0, 0, 1).
    const Vec3 here = _transform->Position(), right = X0Z_Normalize(_camera->Right()), ahead = glm::cross(right, Up);
    for (const Vec3& way : {right, -right, ahead, -ahead, Vec3(0)}) {
        // Something solid within the step rules a side out. The last try is straight below him,
        // and a cast without a direction would make no sense.
        if (way != Vec3(0) && Physics::CastSphere(here, Body, way, Aside, GlobalAssets::GroundMask)) continue;
        const Hit ground = Physics::CastRay(here + way * Aside, -Up, deepest, GlobalAssets::GroundMask);
        // A normal of 0.7 allows slopes up to about 45 degrees.
        if (ground && ground.Normal.y > Level && ground.Point.y > lowest) return ground.Point;
    }
    return {};
}

/// Beside him on what he stands on, like a boat: rather towards its middle than over its edge.
static Vec3 RoomOnDeck(const VyrnController& hero, const Transform& deck) {
    constexpr float Aside = 0.8f;  // metres
    const Vec3 here = hero.Object()->Position(), inward = X0Z(deck.Position() - here);
    // Nearer to the middle than one step he would overshoot it, and exactly on it there is no
    // direction to normalise; then his right side must do.
    const Vec3 way = glm::length(inward) > Aside ? Normalised(inward) : X0Z_Normalize(hero.Object()->Right());
    // The height is that of the spot under his feet, since the deck's own point may lie anywhere.
    return SetY(here + way * Aside, hero.GroundCheck._hitPoint.y);
}

/// Aside first, the last part of the way is down. What carries it may move meanwhile.
static Routine Lower(Ref<SceneObject> thing, Pose to, float lasts) {
    // Asked anew in each frame. Start and goal are kept relative to the parent, so if a boat moves
    // on 2 m during the way, the goal moves 2 m with it. Without a parent the pose is the
    // identity, and both are places in the world.
    const auto carrier = [&thing] { return thing->Parent() ? thing->Parent()->Pose() : Pose{}; };
    const Pose from = Inverse(carrier()) * thing->Pose();
    to = Inverse(carrier()) * to;
    // The wait stands in the loop's step, so the first move comes in the same frame, and the check
    // below follows each wait.
    for (float time = 0; time < lasts; co_await NextFrame()) {
        if (!thing) co_return;
        time += Time::Delta();
        // Sideways it is done at two thirds of the time, while the height falls evenly. At half
        // time it is 0.84 of the way aside but only half of the way down.
        const float share = Clamp01(time / lasts), aside = SmoothStep(0, 1, 1.5f * share);
        const Vec3 above = Lerp(from.Position, to.Position, aside);
        const Vec3 place = SetY(above, Lerp(from.Position.y, to.Position.y, share));
        thing->SetPose(carrier() * Pose{place, Slerp(from.Rotation, to.Rotation, aside)});
    }
}

/// Onto her feet, face to face with him.
Routine Vyrn_Lift::SetDown(Ref<GenericPedestrian> pedestrian, Vec3 ground) {
    constexpr float Speed = 6, AtLeast = 0.2f, AtMost = 1.5f;  // m/s, seconds
    const Ref<SceneObject> person = pedestrian->Object();
    // At once, and before the first move, so that the anchor and Lower don't both place the
    // person.
    if (const auto anchor = person->Get<HumanoidBoneAnchor>()) DestroyNow(anchor);
    const Vec3 toHero = X0Z(_transform->Position() - ground);
    // Closer than 10 cm, as when the spot is right below him, there is no direction to face, so
    // the hero's own is taken.
    const Pose to{ground, SquaredLength(toHero) > 0.01f ? LookRotation(toHero) : _hero->Upright()};
    // 1.2 m take 0.2 s and 3 m take 0.5 s; 25 m would take more than 4 s and are cut to 1.5 s.
    const float lasts = std::clamp(Distance(person->Position(), ground) / Speed, AtLeast, AtMost);
    pedestrian->PlayInOverrideLayer(AnimHashes::Null, lasts, 0);
    co_await Lower(person, to, lasts);
    // Lower also returns quietly when the person is gone, hence the question.
    if (pedestrian) pedestrian->SetLift(false);
}

Routine Vyrn_Lift::ReleasePedestrianRoutine(bool kill) {
    const Ref<GenericPedestrian> pedestrian = CurrentLiftingPed;
    if (!pedestrian) co_return;
    const auto mind = pedestrian->Object()->Get<AIPedestrianController>();
    // Read now, because it is needed after the kill, when the person may no longer exist.
    const bool isAttacker = mind && mind->Attacker;
    LiftFeel::Shake(LiftFeel::Grabs);
    if (kill) {
        constexpr float Lasts = 1.4f, Seen = 120;        // seconds, metres
        Terror::Frighten(_transform->Position(), Seen);  // they may call once it is done
        if (_gentleHold) _hero->AnimatedBody->CrossFade(LiftFeel::Tightens, 0.1f);
        const Name clip = _gentleHold ? AnimHashes::Lift_NPC_G_Kill : AnimHashes::Lift_NPC_E_Kill;
        _hero->AnimatedBody->CrossFade(clip, 0.1f);
        pedestrian->PlayInOverrideLayer(clip, 0.1f, 0);
        CameraFeel::FOVModifier(-15, Lasts, "lift, end");
        CameraFeel::VignetteModifier(0.4f, Lasts, "lift, end");
        co_await Seconds(Lasts);
        if (!pedestrian) {
            ReleaseAll(0.1f);
            co_return;
        }
        FinishPedestrian(pedestrian, _gentleHold, true);
    } else {
        ClearHeroLayers(0.1f);
        const Ref<Transform> deck = _state->isGrounded ? _hero->GroundCheck._hitTransform : nullptr;
        // Three ways, the best first: firm ground beside him, then the deck he stands on, else the
        // person falls as a ragdoll with the hero's own speed.
        if (const auto ground = FindRoomBeside()) {
            co_await SetDown(pedestrian, *ground);
        } else if (deck) {  // nobody can walk there, but stand, and it carries her along
            const auto platform = deck->InParents<MovablePlatform>();
            // Before SetDown, because Lower reckons in the space of the parent.
            if (platform) pedestrian->Object()->SetParent(platform->Object());
            co_await SetDown(pedestrian, RoomOnDeck(*_hero, platform ? *platform->Object() : *deck));
        } else {
            FinishPedestrian(pedestrian, _gentleHold, false);
        }
    }
    // Cleared before the short wait below. If it still pointed to somebody destroyed,
    // ReleaseIfLost would call ReleaseAll in the next frame and stop this routine halfway.
    CurrentLiftingPed = nullptr;
    if (kill) {
        constexpr float Fear = 120;
        const Vec3 here = _transform->Position();
        // The death of an attacker only frightens; that of anybody else makes people flee, is
        // reported and costs reputation.
        isAttacker ? Terror::Frighten(here, Fear) : CityAliveManager::ScareFlee(here, Fear);
        if (!isAttacker) Pursuit::Report(here);
        _hero->Face_TeachGrin();
        CameraFeel::FOVModifier(10, 0.2f, "lift, over");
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
        // Nothing has been changed on the car or the hero yet, so forgetting it is enough.
        CurrentLiftingVehicle = nullptr;
        co_return;
    }
    LiftFeel::Shake(LiftFeel::Grabs);
    LiftFeel::Hear(LiftFeel::Lift, 1, _transform, AnyPitch);
    CameraFeel::FOVModifier(25, 1.2f, "lift");
    // Off before it hangs on his chest. If the lift breaks off, ForgetVehicle turns it on again
    // for a car that is still kinematic.
    vehicle->SetPhysicsActive(false);
    _cameraDistancePulse->SetValue(vehicle->LiftCameraDistance);
    const Ref<TransformBoneAnchor> anchor = vehicle->AttachToLiftBone(_hero->UpperChest);
    _hero->AnimatedBody->CrossFade(AnimHashes::CarLift, 0.1f, AnimatorLayers::BothArms);
    _hero->PlayOneShotAdditive(AnimHashes::CarLift, 0.5f, true, 0.1f);

    bool isHeard = false;
    // At 1.5 per second the lift takes two thirds of a second, and the sound comes after a little
    // more than half a second.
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
    // The loop waits once more after its last step and then ends without asking, so the check is
    // repeated here.
    if (!body || !anchor) {
        ReleaseAll(0.1f);
        co_return;
    }
    // The last step may land beyond 1, so the final weight is set outright and doesn't depend on
    // the curve.
    anchor->weight = 1;
    _lookTarget->weight = 0;
    _hero->PlayOneShotAdditive(AnimHashes::CarLift_Impact, 0.35f, true, 0);
}

/// Where a car can stand on its wheels beside him, before him if he may choose. None: he lets it fall.
std::optional<Pose> Vyrn_Lift::FindRoomFor(const GenericVehicleVisual& vehicle) const {
    constexpr float Away = 2.1f, Deepest = 3, Level = 0.9f;        // metres; height of the ground's normal
    constexpr float HalfWidth = 1, HalfHeight = 0.5f, Bumper = 1;  // metres, the last beyond an axle
    constexpr float OffGround = 0.05f, Clear = 0.3f + HalfHeight;  // metres
    constexpr LayerMask Obstacles =
        1u << Layers::Default | 1u << Layers::Prop | 1u << Layers::Building | 1u << Layers::Npc;
    const Vec2 axles = vehicle.Axles();
    if (axles.x == axles.y) return {};  // it has no wheels
    // Half sizes: with axles at 1.4 and -1.3 the box reaches 2.4 m to either end.
    const Vec3 size{HalfWidth, HalfHeight, std::max(std::abs(axles.x), std::abs(axles.y)) + Bumper};
    std::vector<Ref<Collider>> found;
    for (const float turn : {0, 90, -90, 180}) {
        // The car stands crosswise, its flank towards him: with its middle 2.1 m away and a half
        // width of 1 m, 1.1 m are left between them.
        const Quat way = _hero->Upright() * FromEuler(0, turn, 0), across = way * FromEuler(0, 90, 0);
        const Hit ground =
            Physics::CastRay(_transform->Position() + way * Forward * Away, -Up, Deepest, GlobalAssets::GroundMask);
        if (!ground || ground.Normal.y < Level) continue;
        // The box spans 0.3 to 1.3 m above the ground, so a kerb or the ground itself doesn't
        // count as an obstacle.
        Physics::OverlapBox(found, ground.Point + Up * Clear, size, across, Obstacles, Triggers::Ignored);
        if (found.empty()) return Pose{ground.Point + Up * OffGround, across};
    }
    return {};
}

Routine Vyrn_Lift::ReleaseVehicleRoutine(bool attack) {
    const Ref<RigidBody> body = CurrentLiftingVehicle;
    if (attack) {
        _hero->AnimatedBody->CrossFade(AnimHashes::CarLift_End, 0.2f, AnimatorLayers::BothArms);
        _hero->PlayOneShotAdditive(AnimHashes::CarLift_End, 0.5f, true, 0.1f);
        CameraFeel::FOVModifier(45, 0.5f, "throw");
        LiftFeel::Shake(LiftFeel::Throws);
        co_await Seconds(0.45f);
        CameraFeel::RadialBlurModifier(1, 0.5f, GameConstants::SmoothUCurve, "throw");
    } else {
        _hero->AnimatedBody->CrossFade(AnimHashes::CarUnlift, 0.15f, AnimatorLayers::BothArms);
        CameraFeel::FOVModifier(25, 0.5f, "put down");
        co_await Seconds(0.15f);
    }
    // Asked only after the wait, during which the car may have been destroyed.
    const auto vehicle = body ? body->Object()->Get<GenericVehicleVisual>() : nullptr;
    if (!vehicle) {
        ReleaseAll(0.1f);
        co_return;
    }
    // A throw never looks for room, so without a room it is either thrown or dropped, and
    // ThrowFromLift is told which.
    const auto room = attack ? std::nullopt : FindRoomFor(*vehicle);
    if (room) {
        constexpr float Lowers = 0.35f;  // seconds
        if (const auto anchor = body->Object()->Get<TransformBoneAnchor>()) DestroyNow(anchor);
        co_await Lower(body->Object(), *room, Lowers);
        if (!vehicle) {
            ReleaseAll(0.1f);
            co_return;
        }
    }
    const float pitch = attack ? 1.4f : 0.95f;
    // Both bounds are equal, so here the pitch isn't random: high for a throw, low for setting
    // down.
    LiftFeel::Hear(LiftFeel::Vehicle, 2, Ref<Transform>(body->Object()), {pitch, pitch});
    // Only after Lower, so that gravity and collisions don't work against the poses it sets.
    vehicle->SetPhysicsActive(true);
    if (!room) vehicle->ThrowFromLift(!attack);
    _cameraDistancePulse->SetValue(0);
    // The deed lasts until his arms are free again, so no new lift starts into the end of the
    // clip. The lambda holds its own reference and gives up if the state is gone.
    co_await Until([state = _state] { return !state || state->isBothArmsNull; });
    ReleaseAll(0.1f);
}

}  // namespace game
