/*
 * Binds the hero to his figure, runs his abilities and moves his capsule. The physics step feels
 * for the ground and aims his look; the frame gives the abilities one common state and then lets a
 * push move him; the late frame carries him along with a platform, turns his head and lifts him
 * out of deep water. Hits lower the health in the shared `VyrnState`, whose `OnDead` leads back to
 * `MakeDeadRevive`. Pushes and platforms move him through `Move`, which asks the boundary first,
 * while the forced setters pass it by.
 */
#include "game/hero/VyrnController.h"

#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/physics/RigidBody.h"
#include "engine/platform/Watch.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "game/cinematics/face/MouthSync.h"
#include "game/cinematics/face/ShapeKeyAnimatorMediator.h"
#include "game/city/WaterManager.h"
#include "game/destruction/PropDestruction.h"
#include "game/foundation/assets/ValueHolder.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/scenery/MovablePlatform.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/body/Thrown.h"
#include "game/hero/body/VyrnLerpPose.h"
#include "game/hero/body/Vyrn_Animator.h"
#include "game/hero/body/Vyrn_SFX.h"
#include "game/hero/body/Vyrn_Visuals.h"
#include "game/hero/movement/Vyrn_Boundary.h"
#include "game/hud/GameplayHUD.h"
#include "game/people/AIPedestrianController.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"
#include "game/session/catalogue/VyrnResource.h"
#include "game/view/CamControl.h"
#include "game/view/CameraFeel.h"

namespace game {

// A push of 20 m/s is spent after about 1.3 seconds and some 13 metres, if nothing stops him.
static constexpr float ForceDecay = 15;         // m/s, a second
// That is about 0.22 m/s. A smaller rest is not cleared, so the next `AddForce` comes on top of
// it.
static constexpr float LeastForce = 0.05f;      // squared; below it nothing moves
static constexpr Vec3 TunnelDrag{0, 0.35f, 0};  // in a tunnel he keeps to its floor
static constexpr float HitGrin = 100;           // he clenches his teeth

// In the table of damage.
static constexpr const char *KnockedBack = "knocked back", *ThrownOutOfBuilding = "thrown out of a building";

/// For the log of a run.
static void Show(VyrnController* hero) {
    const auto add = [hero](const char* name, auto read) { Watch::Add(name, hero, read); };
    add("hero", [hero] { return Json(EnumName(hero->state->state)); });
    add("place", [hero] { return Json(hero->Object()->Position()); });
    add("speed", [hero] { return Json(hero->Speed()); });
    add("heading", [hero] { return Json(Vec2(hero->Object()->EulerAngles())); });
    add("energy", [hero] { return Json(hero->state->Energy); });
    add("holds", [hero] {
        const Vyrn_Lift& hands = hero->Lifting;
        return Json(hands.CurrentLiftingVehicle ? hands.CurrentLiftingVehicle->Object()->Name
                    : hands.CurrentLiftingPed   ? hands.CurrentLiftingPed->Object()->Name
                                                : "nothing");
    });
}

// The order matters: the state, camera, input and bones are found before the abilities are
// initialized, since their `Prepare` may look for them on the hero.
void VyrnController::OnStarted() {
    state = VyrnState::Instance();
    state->vyrn = this;
    state->OnDead.Add(this, &VyrnController::MakeDeadRevive);
    state->OnStateChange.Add(this, &VyrnController::MeetProps);
    CapsuleController = Object()->Get<CharacterCapsule>();
    _lerpPose = Object()->Get<VyrnLerpPose>();
    if (_lerpPose) _lerpPose->OnLerpEnd.Add(this, &VyrnController::FeelCapeAgain);
    MainCamera = Camera::Main();
    if (MainCamera) MainCamera_T = MainCamera->Object();
    CameraController = Scene::First<CamControl>();
    Input = InputManager::Input();
    Input->PlayFor(this);
    SFX = Vyrn_SFX::Instance();
    // `OnDead` is already subscribed here, so `MakeDeadRevive` can be called on a hero without a
    // figure and has to test for it.
    if (!AnimatedBody) {
        Log::Error(Object()->Name, " has no animated body and stays where it is");
        SetEnabled(false);
        return;
    }
    BindBody();

    const Ref<VyrnController> self = this;
    LookIK.Initialize(self);
    Locomotion.Initialize(self);
    Flight.Initialize(self);
    Interaction.Initialize(self);
    Lifting.Initialize(self);
    Laser.Initialize(self);
    Combat.Initialize(self);
    Show(this);
    // The target is shared with `LookIK`. `UpdateFaceCamera` keeps writing its place and weight,
    // so it has to be registered after `LookIK.Initialize`.
    _faceCameraTarget = LookIK.RegisterLookTarget("where the player looks", 0, 0, Vec3(0), 0);
    Laser.ForceLoadSavedProjectile();
}

// Fetches all that hangs on the figure. A `Vyrn_Animator` must be on it, while a missing mouth or
// face is only logged.
void VyrnController::BindBody() {
    Head = AnimatedBody->Bone(HumanBone::Head);
    UpperChest = AnimatedBody->Bone(HumanBone::UpperChest);
    RightHand = AnimatedBody->Bone(HumanBone::RightHand);
    VyrnAnimator = AnimatedBody->Object()->Get<Vyrn_Animator>();
    VyrnAnimator->SetController(this);
    MouthSync = AnimatedBody->Object()->Get<game::MouthSync>();
    ShapeKeyMediator = AnimatedBody->Object()->FirstInChildren<ShapeKeyAnimatorMediator>(true);
    if (!MouthSync) Log::Error("no MouthSync on ", AnimatedBody->Object()->Name);
    if (!ShapeKeyMediator) Log::Error("no ShapeKeyAnimatorMediator below ", AnimatedBody->Object()->Name);
    if (_lerpPose) _lerpPose->CacheBones(AnimatedBody);
    if (_visuals) _visuals->OnAnimatorChange(AnimatedBody);
}

/// At full speed a lamp post must not stop him dead.
void VyrnController::MeetProps(VyrnState::State now) {
    Physics::SetLayersCollide(Layers::Hero, Layers::Prop, now != VyrnState::State::Flight);
}

void VyrnController::OnDestroyed() {
    // The setting is made for two whole layers and not for this object, so one who is destroyed in
    // flight has to put it back.
    MeetProps(VyrnState::State::Locomotion);
    onCutscene.Clear();
    Lifting.Cleanup();
}

// ---- the frame ----

void VyrnController::OnPhysicsStep() {
    // Ground first, because the weight of his look depends on `isGrounded`.
    ForceCheckGroundStat();
    UpdateFaceCamera();
}

void VyrnController::OnFrame() {
    const VyrnState::State now = state->state;  // what an ability changes reaches the others in the next frame
    state->AnimatorState.UpdateStateInfo(*AnimatedBody);
    VyrnAnimator->UpdateState();  // else a clip that was played in the last frame would be played again
    // In a sequence only the laser goes on. A push neither moves him nor wears off, which is why
    // `CutsceneMode` clears it.
    if (state->cutsceneMode) {
        Laser.UpdateState(now);
        return;
    }
    Locomotion.UpdateState(now);
    Flight.UpdateState(now);
    Interaction.UpdateState(now);
    Lifting.UpdateState(now);
    Laser.UpdateState(now);
    Combat.UpdateState(now);
    if (_visuals) _visuals->UpdateCapeWind(now);
    // Comes last, so that a push which an ability adds in this frame already moves him.
    WearOffForce();
}

void VyrnController::WearOffForce() {
    constexpr float Stopped = 0.33f;  // of his way
    if (SquaredLength(_force) <= LeastForce) return;
    _force = MoveTowards(_force, Vec3(0), ForceDecay * Time::Delta());
    const Vec3 before = Object()->Position(), wanted = _force * Time::Delta();
    Move(wanted);
    // Compares how far he got along the push with how far he should have got. At 20 m/s and 60
    // frames a second he wants 0.33 m, and less than about 0.11 m counts as stopped. When the push
    // has just run out, both sides are 0 and nothing is hit.
    if (glm::dot(Object()->Position() - before, wanted) < SquaredLength(wanted) * Stopped) SlamIntoWall();
}

/// A wall that stops him while he is thrown breaks, and he has no speed left.
void VyrnController::SlamIntoWall() {
    constexpr float Slams = 8, Radius = 0.3f, Reach = 1.5f, Steepest = 0.5f;  // m/s, metres
    constexpr LayerMask Walls = 1u << Layers::Building | 1u << Layers::Ground;
    // `Move` can also fail at the edge of the play area or against a prop, so being stopped is not
    // enough: he must still be fast, and the cast must find a building or the ground.
    if (glm::length(_force) < Slams || state->isInsideBuilding()) return;
    const Hit wall = Physics::CastSphere(Object()->Position(), Radius, _force, Reach, Walls, Triggers::Ignored);
    // A normal that points more than 30 degrees up or down belongs to a floor, a slope or a
    // ceiling, and sliding along those breaks nothing.
    if (!wall || std::abs(wall.Normal.y) > Steepest) return;
    // Without this he would break the wall again in each frame until the push had fallen below 8
    // m/s.
    _force = Vec3(0);
    GameManager::CrackGround(wall, true);
    CameraFeel::CameraShake("hero", "wall", 0);
    AudioPlayer::PlayAudio({"destruction", "wall"}, wall.Point, 0.8f, 1, 5, 100);
}

void VyrnController::OnLateFrame() {
    if (state->state == VyrnState::State::Locomotion) FollowPlatform();
    // The head is left to the animation when he is dead or thrown, else it would keep looking
    // about.
    LookIK.UpdateIK(!state->IsDead() && !IsThrown(*AnimatedBody));
    if (!state->cutsceneMode) KeepAboveWater();
}

void VyrnController::FollowPlatform() {
    constexpr float Rising = 0.01f, Moved = 1e-6f;  // m/s; metres, squared
    if (!CapsuleController->IsEnabled() || CapsuleController->Velocity().y > Rising) return;
    // His position is the middle of the capsule, so half the height down are his feet, and a step
    // above them is the limit. A capsule 2 m high with a step of 0.4 m, its middle at 10, takes
    // only ground below 9.4.
    const float knees = Object()->Position().y - CapsuleController->Height() / 2 + CapsuleController->StepHeight;
    const bool isOnIt = state->isGrounded && GroundCheck._hitPoint.y < knees;  // and not beside it
    const Ref<Transform> ground = isOnIt ? GroundCheck._hitTransform : nullptr;
    const Ref<MovablePlatform> platform = ground ? ground->InParents<MovablePlatform>() : nullptr;
    // Off a platform this stores none, so that stepping on again counts as new and no old pose is
    // used.
    const bool isNew = platform != std::exchange(_platform, platform);
    if (!platform) return;
    const Pose before = std::exchange(_platformPose, platform->Object()->Pose());
    // In the first frame there is no earlier pose to compare with; it is only remembered.
    if (isNew) return;
    const Vec3 here = Object()->Position();
    // His place as seen from the old pose, put into the new one, so that a turn carries him too: 2
    // m from the middle, a quarter turn takes him round the circle to the side. He himself is not
    // turned.
    const Vec3 carried = _platformPose.ToWorld(before.ToLocal(here));
    if (SquaredDistance(carried, here) > Moved) Move(carried - here);
}

/// Along a ship's side, and not into it.
void VyrnController::KeepAboveWater() {
    constexpr float Depth = 2, Rise = 2;
    const auto isDeep = [&] { return Object()->Position().y < WaterManager::WATER_LEVEL - Depth; };
    if (!WaterManager::Instance() || !isDeep()) return;
    // With the water at 0, he is caught when his middle is below -2 and brought to 2. The gap of 4
    // m keeps him from being caught again at once.
    const float surface = WaterManager::WATER_LEVEL + Rise;
    if (CapsuleController->IsEnabled()) CapsuleController->Move(Up * (surface - Object()->Position().y));
    // Only when the way up was barred, or the capsule is off, is he put there regardless of what
    // is between.
    if (isDeep()) SetPositionForced(SetY(Object()->Position(), surface));
}

// ---- his head follows the player's look ----

void VyrnController::UpdateFaceCamera() {
    constexpr float Distance = 30, Lower = 0.1f;
    if (!MainCamera_T) return;
    // The point lies 30 m before the camera and 3 m lower than its line of sight.
    _faceCameraTarget->lookPosition = MainCamera_T->Position() + (MainCamera_T->Forward() - Up * Lower) * Distance;
    _faceCameraTarget->weight = FaceCameraWeight();
}

// Gives 1 while he is idle and nothing else claims him, else 0. Looking behind him ends it only
// after the hold time, so a quick turn of the camera does not make him drop his look.
float VyrnController::FaceCameraWeight() {
    constexpr float Still = 1, Level = 1e-4f;  // squared
    const Vec3 ahead = X0Z(Object()->Forward()), way = X0Z(_faceCameraTarget->lookPosition - Object()->Position());
    // Seen from straight above, a direction is too short to have an angle; it then counts as not
    // away.
    const bool isAway =
        SquaredLength(ahead) > Level && SquaredLength(way) > Level && Angle(ahead, way) > FaceToFaceAngle;
    // One moment of looking ahead starts the count anew.
    _faceAwayTime = isAway ? _faceAwayTime + Time::Delta() : 0;

    const bool stands = state->state == VyrnState::State::Locomotion && state->isGrounded && state->isLocomotionClip;
    const bool isIdle = SquaredLength(X0Z(CapsuleController->Velocity())) < Still &&
                        (stands || state->state == VyrnState::State::Hover) && !state->isDoingAction;
    const bool isTaken = state->isAttacking || state->cutsceneMode || state->isNulliteState || state->IsDead();
    return isIdle && !isTaken && _faceAwayTime < FaceToFaceHoldTime ? 1 : 0;
}

// ---- moving ----

void VyrnController::Move(Vec3 motion) {
    // A motion that the boundary blocks is dropped whole and not shortened.
    Vyrn_Boundary::Hit edge;
    if (!Vyrn_Boundary::AnyBlocksMotion(Object()->Position(), motion, edge)) {
        CapsuleController->Move(motion);
        return;
    }
    // He is turned back only if he heads more than 60 degrees away from the inward direction
    // (cosine 0.5). One who is already on his way in keeps his heading, and the camera stays where
    // it is.
    if (edge.Side && glm::dot(Object()->Forward(), edge.Inward) < 0.5f) {
        SetRotationForced(LookRotation(edge.Inward));
        if (CameraController) CameraController->SuddenCenter();
    }
}

float VyrnController::Velocity() const {
    // Also 0 while the capsule is off, as during a sequence. Otherwise 10 m/s give 0.5.
    if (!CapsuleController || !CapsuleController->IsEnabled()) return 0;
    return glm::length(CapsuleController->Velocity()) / UnitSpeed;
}

Vec3 VyrnController::DirectionalInput(Vec2 input, bool flattenY) {
    _moveInput = MainCamera_T->Forward() * input.y + MainCamera_T->Right() * input.x;
    if (flattenY) _moveInput.y = 0;
    // How far the stick is pushed is lost, because the result is normalised; below a length of
    // 0.01 it counts as released.
    if (SquaredLength(_moveInput) < 1e-4f) return Vec3(0);
    if (state->isInsideBuilding()) {
        const Vec3 here = Object()->Position();
        // The difference of the two nearest points on the tunnel's axis is the part of his wish
        // that leads along it, so he cannot steer into its sides. In a level tunnel, a full step
        // along it becomes 1 ahead and 0.35 down, about 19 degrees. The result therefore has a
        // height even with `flattenY`.
        const Vec3 along =
            state->GetPointOnBuildingHole(here + _moveInput) - state->GetPointOnBuildingHole(here) - TunnelDrag;
        if (SquaredLength(along) > 0) return Normalised(along);
    }
    return Normalised(_moveInput);
}

/// He also stands on what was torn off something. What flies or falls beside him is no ground.
void VyrnController::ForceCheckGroundStat() {
    constexpr LayerMask Pieces = 1u << Layers::DestroyedProp;
    constexpr float Falls = -1;  // m/s
    // In flight, or falling faster than 1 m/s, he gets no extra layers, so loose pieces around him
    // are left out.
    const bool rests = state->state == VyrnState::State::Locomotion && CapsuleController->Velocity().y > Falls;
    const GroundCheck::Found found = GroundCheck.UpdateDetector(GroundCheckHeight, rests ? Pieces : 0);
    // The detector gives one answer, so ground and water are never both set; in the air neither
    // is.
    state->isGrounded = found == GroundCheck::Ground;
    state->isWater = found == GroundCheck::Water;
}

void VyrnController::SetPositionForced(Vec3 target) {
    constexpr float Elsewhere = 20;  // metres: a tunnel in which he was would draw him back
    if (Distance(target, Object()->Position()) > Elsewhere) state->SetInsideBuilding(false);
    // The capsule is off while he is put there. It gets back what it had and is not simply
    // switched on, since in a sequence it has to stay off.
    const bool wasEnabled = CapsuleController->IsEnabled();
    CapsuleController->SetEnabled(false);
    Object()->SetPosition(target);
    CapsuleController->SetEnabled(wasEnabled);
}

void VyrnController::SetRotationForced(Quat target) {
    const bool wasEnabled = CapsuleController->IsEnabled();
    CapsuleController->SetEnabled(false);
    Object()->SetRotation(target);
    CapsuleController->SetEnabled(wasEnabled);
}

// ---- being hit ----

static float DamageOf(std::string_view key) {
    const Ref<VyrnResource> data = VyrnResource::Data();
    // Without the table a hit costs 0, which `TakeDamage` ignores; the reaction is shown all the
    // same.
    return data && data->DamageLookup ? data->DamageLookup->GetFloat(key) : 0;
}

/// The police see where he is.
void VyrnController::ShakeAndBlink(float vignette, float duration) {
    CameraFeel::VignetteModifier(vignette, duration, "hit");
    CityAliveManager::SetHeatZone(Object()->Position(), -1);
    VyrnAnimator->TeethGrin = HitGrin;
}

void VyrnController::SmallHitReaction(int impactIndex, std::string_view lookupKey, bool applyDamage) {
    constexpr float Volume = 0.6f, HeardFrom = 1, HeardTo = 20;  // metres
    const float damage = DamageOf(lookupKey);
    if (applyDamage) TakeDamage(damage);
    // Does not overwrite, so hits in quick succession do not start the movement afresh each time.
    PlayOneShotAdditive(AnimHashes::PropHit, 0.5f, false, 0);
    AudioPlayer::PlayAudio("hero", "punch", impactIndex, Object()->Position(), Volume, 1, HeardFrom, HeardTo);
    CameraFeel::CameraShake("hero", "hurt", 0);
    ShakeAndBlink(0.1f, 0.25f);
}

void VyrnController::BigHitReaction(Vec3 from, Vec3 force, bool fly, bool ignoreFlags, std::string_view lookupKey) {
    constexpr float UsualForce = 20;
    if (state->cutsceneMode || state->IsSpared) return;
    const float damage = DamageOf(lookupKey);
    // In a tunnel this hit's own damage is not taken. `MoveIfInsideBuilding` calls back with
    // `ignoreFlags` set and a key of its own, which also keeps the two from calling each other for
    // ever.
    if (!ignoreFlags && state->isInsideBuilding()) {
        MoveIfInsideBuilding(nullptr);
        return;
    }
    TakeDamage(damage);
    // Has to come before he is turned below: it is the heading with which he came that is
    // reversed.
    if (Approximately(force, Vec3(0))) force = Object()->Forward() * -UsualForce;
    Combat.CancelMoveToTarget();
    Combat.ResetCharge();
    LookIK.ResetAll();
    // He faces where the hit came from, and stays upright because the height is left out.
    SetRotationForced(LookRotation(X0Z_Normalize(from - Object()->Position())));
    AddForce(force);
    // The damage was taken above, so only sound, shake and movement are wanted here.
    SmallHitReaction(0, KnockedBack, false);
    ShakeAndBlink(0.5f, 0.35f);
    const Name clip = fly                 ? AnimHashes::HitFly
                      : state->isGrounded ? AnimHashes::Push_Back_Ground
                                          : AnimHashes::Push_Back_Air;
    AnimatedBody->CrossFade(clip, 0.1f, AnimatorLayers::Attack);
}

void VyrnController::MoveIfInsideBuilding(Ref<SingleBuilding> building) {
    constexpr float Beyond = 5, FliesFrom = 10;  // metres
    if (!state->isInsideBuilding() || (building && building != state->InsideBuildingOf)) return;
    const Vec3 here = Object()->Position(), ahead = Object()->Forward();
    // The end that lies further along his heading is the way out; the other one serves as the
    // source of the hit.
    const bool isAAhead = glm::dot(ahead, state->BuildingHoleA - here) > glm::dot(ahead, state->BuildingHoleB - here);
    const Vec3 target = isAAhead ? state->BuildingHoleA : state->BuildingHoleB;
    const Vec3 source = isAAhead ? state->BuildingHoleB : state->BuildingHoleA;
    // The metres to the exit and 5 more become the push in m/s. With 6 m to go that is 11, which
    // is over 10, so he is played as flying.
    const float distance = Distance(here, target) + Beyond;
    BigHitReaction(source, Normalised(target - here) * distance, distance > FliesFrom, true, ThrownOutOfBuilding);
}

void VyrnController::MakeDeadRevive(bool dead) {
    constexpr float ScreenBeforeEnd = 0.5f;  // seconds
    // A second call with the same value does nothing, so the screen, sound and camera start once
    // for each death.
    if (std::exchange(_deadShown, dead) == dead) return;
    if (const Ref<GameplayHUD> hud = GameplayHUD::Instance()) {
        // An animation of 4 seconds gives the screen 3.5, half a second before its end.
        if (dead)
            hud->SetDeadScreen((DeadCameraAnimation ? DeadCameraAnimation->duration : 0) - ScreenBeforeEnd);
        else
            hud->SetDeadScreen(false);
    }
    if (AnimatedBody) AnimatedBody->Play(dead ? AnimHashes::LoseControl : AnimHashes::Null, AnimatorLayers::Dead);
    Input->SetDisableInputs(dead, this);
    if (dead && AnimatedBody) Combat.Interrupt();  // else the punch that he held back would hum on
    // Also removes the prompt. He must not stay trapped while he is dead.
    if (dead) state->SetNulliteState(false, true);
    if (dead && !state->isInsideBuilding()) state->state = VyrnState::State::Locomotion;  // he drops
    if (!dead) {
        if (CameraController) CameraController->SuddenCenter();
        return;
    }
    if (CameraController && DeadCameraAnimation)
        CameraController->CamAnimPlayer.PlayCameraAnimation(DeadCameraAnimation);
    AudioPlayer::PlayAudioUnpausable("people", "grunt-man", 2, 0.8f);
}

void VyrnController::OnCapsuleTouched(const CapsuleTouch& touch) {
    constexpr float Downward = -0.3f, Push = 2;  // newton seconds
    const Ref<SceneObject> thing = touch.Other->Object();
    if (const auto person = thing->Get<AIPedestrianController>()) person->DoBumpReaction(Object()->Position(), true);
    if (const auto prop = thing->Get<PropDestruction>()) prop->TouchDamage(touch.Point);
    const Ref<RigidBody> body = touch.Other ? touch.Other->Body() : nullptr;
    // Kinematic bodies do not answer to forces. What he comes down on is left alone too: for a
    // direction of length 1, the limit is about 17 degrees below level.
    if (body && !body->IsKinematic && touch.Direction.y >= Downward)
        body->AddForce(touch.Direction * Push, Push::Impulse);
}

// ---- his looks ----

void VyrnController::PlayOneShotAdditive(Name clip, float weight, bool overwrite, float crossfade) {
    constexpr int Layer = AnimatorLayers::OneShotAdditive;
    // The `Null` clip stands for an empty layer; any other is still being played.
    if (!overwrite && AnimatedBody->Current(Layer).Name != AnimHashes::Null) return;
    AnimatedBody->SetLayerWeight(Layer, weight);
    AnimatedBody->CrossFade(clip, std::max(crossfade, 0.f), Layer);
}

void VyrnController::Face_TeachGrin() { VyrnAnimator->TeethGrin = HitGrin; }

void VyrnController::ChangeAnimatorParent(Ref<Transform> parent) {
    const Ref<SceneObject> body = AnimatedBody->Object();
    if (parent) {
        body->SetParent(parent);
        return;
    }
    body->SetParent(_visuals->Object());
    // Under the other parent it may have got a place and size of its own, which must not remain.
    body->SetLocalPose({});
    body->SetLocalScale(1);
}

void VyrnController::SetCapeVelocity(float weight, float duration) {
    if (VyrnAnimator) VyrnAnimator->SetCapeVelocity(weight, duration);
}

void VyrnController::SetShapeKeyMediator(Ref<ShapeKeyAnimatorMediator> mediator) {
    ShapeKeyMediator = mediator;
    // A face may be changed in the midst of a sequence and then has to work at once; outside one
    // it is off.
    if (mediator) mediator->SetEnabled(_cutsceneActive);
}

// ---- sequences ----

void VyrnController::CutsceneMode(bool enable) {
    // The end is refused while `cutsceneMode` is still set in the state, so whoever ends a
    // sequence clears that first.
    if ((!enable && state->cutsceneMode) || enable == _cutsceneActive) return;
    // A dead hero is made whole first, which also takes away the dead screen and pose through
    // `OnDead`.
    if (enable) state->GetUp();
    _cutsceneActive = enable;
    if (ShapeKeyMediator) ShapeKeyMediator->SetEnabled(enable);
    InputManager::ForceUnlockInputs();
    ResetForce();
    CapsuleController->SetEnabled(!enable);  // nothing meets him where he was
    state->SetInsideBuilding(false);
    // The cape loses its movement at once and gets it back over 2 seconds. While the figure still
    // blends out of the sequence that waits for `OnLerpEnd`, which calls the same method.
    if (enable)
        SetCapeVelocity(0, 0);
    else if (!_lerpPose || !_lerpPose->IsBlending())
        FeelCapeAgain();
    // Told last, so that the abilities find the inputs, push and capsule already settled.
    onCutscene(enable);
}

void VyrnController::ScareNPCs(float radius) { CityAliveManager::ScareFlee(Object()->Position(), radius); }

}  // namespace game
