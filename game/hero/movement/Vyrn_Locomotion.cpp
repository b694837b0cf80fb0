/*
 * Walks, runs, drops and lands the hero, and lets him skid on after a flight that ended braking.
 * Each update reads the stick into a Wish, which later steps clear, bend around obstacles and turn
 * into a pace. Taking off to hover or skidding ends the update early, so the usual gravity, turn
 * and animation are left out then. Air time, sprint time and the last grounded state are carried
 * between frames and decide how he stops and lands. In any other state the update only puts these
 * movement values to rest.
 */
#include "game/hero/movement/Vyrn_Locomotion.h"

#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "game/city/WaterManager.h"
#include "game/destruction/PropDestruction.h"
#include "game/foundation/Controls.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/helpers/AnimatorExtensions.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/motion/RoutineUtils.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/hero/body/Vyrn_Animator.h"
#include "game/hero/body/Vyrn_SFX.h"
#include "game/hero/body/Vyrn_Visuals.h"
#include "game/hero/nullite/NulliteManager.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"
#include "game/view/CamControl.h"
#include "game/view/CameraFeel.h"

namespace game {

static constexpr float LeastTilt = 0.1f, RunningTilt = 0.5f;  // of the stick
static constexpr float SprintToStop = 1.2f;                   // seconds of running that end in a slide,
static constexpr float RunToStep = 0.3f;                      // and those that end in one long step
static constexpr float SprintStopPush = 12;                   // m/s, which carries him on
static constexpr float DeepFall = 2;                          // seconds after which he lands on one knee
static constexpr float LandingCooldown = 0.5f;                // seconds without a boost
static constexpr float BlastRadius = 1.5f, StumbleRadius = 15;
static constexpr float Lift = 0.5f;                       // how strongly he rises when he takes off to hover
static constexpr float SlidingOn = 8;                     // m/s; slower, a wall only ends his skid
static constexpr float TurnRate = 4, TurnAboutRate = 12;  // per second, towards what is ahead of him and behind him
static constexpr float TurnAboutPace = 0.2f;              // of his pace, else he would run backwards

void Vyrn_Locomotion::SetCutsceneMode(bool on) {
    // Stopped on leaving a cutscene as well, so an unfinished turn doesn't go on against the new
    // mode.
    _rotateRoutine.Stop();
    if (!on) return;
    Rest();
    // Matches the ground as it is now, so standing there doesn't look like a fresh touchdown
    // afterwards.
    _wasGrounded = _hero->state->isGrounded;
}

// Runs in every update outside Locomotion, so a fall after flying or hovering starts with no air
// time and no old skid.
void Vyrn_Locomotion::Rest() {
    _verticalSpeed = GameConstants::IDLE_GRAVITY();
    _sprintTime = _airTime = 0;
    _hero->state->isCrashLanding = _isThrownOn = false;
}

void Vyrn_Locomotion::UpdateState(VyrnState::State now) {
    if (now != VyrnState::State::Locomotion) {
        Rest();
        return;
    }
    VyrnState& state = *_hero->state;
    // Read before any early exit and before the wish is cleared, because reading also keeps the
    // sprint clock and starts the stopping clips.
    Wish wish = ReadStick();
    if (WantsToHover()) {
        TakeOffToHover();
        return;
    }
    // Only the wish goes: gravity and the move below still run, so he keeps falling while he
    // strikes.
    if (IsBusy()) wish = {};
    wish.Way = RoundThings(wish.Way, PaceOf(wish));
    // Has to come before the test below, since it may set isCrashLanding; the skid then goes on in
    // the same frame.
    if (_isThrownOn) SkidOn();
    if (state.isCrashLanding) {
        Skid(wish.Way);
        return;
    }
    if (state.isLandBoost)
        wish = {};
    else
        BoostIfWanted();

    Vec3 way = wish.Way;
    // A normal above 0.5 is ground less steep than 60 degrees. There the way is laid along the
    // slope, so he doesn't walk into it or off it.
    if (const Vec3 normal = _hero->GroundCheck._hitNormal; state.isGrounded && normal.y > 0.5f)
        way = ProjectOnPlane(way, normal);
    // Must run before Fall, which clears the _airTime that Touchdown judges the fall by.
    if (!_wasGrounded && state.isGrounded) Touchdown();
    Fall();
    // Worked out anew, because the way may have been bent and the wish emptied since the first
    // time.
    const float speed = PaceOf(wish);
    _hero->Move((way * speed + Up * _verticalSpeed) * Time::Delta());
    Turn(_isThrownOn ? Vec3(0) : wish.Way);  // he skids on the way he looks
    _wasGrounded = state.isGrounded;
    ShowWalking(wish);
}

// ---- what the player wants ----

Vyrn_Locomotion::Wish Vyrn_Locomotion::ReadStick() {
    const VyrnState& state = *_hero->state;
    const Vec2 stick = _hero->Input->LStick();
    const float tilt = std::min(glm::length(stick), 1.f);
    Wish wish{.Way = _hero->DirectionalInput(stick, true), .Moves = tilt > LeastTilt};
    wish.Runs = tilt > RunningTilt && !Input::IsHeld(Controls::Walk);
    if (wish.Runs && state.isLocomotionClip && state.isGrounded && !state.isAttacking) {
        _sprintTime += Time::Delta();
        return wish;
    }
    // Letting go after 1.5 seconds of running ends in a slide, after 0.5 in a long step and after
    // 0.2 in neither. With something lifted, the long run ends in the step as well. A stick that
    // passes through a slight tilt for a frame resets the clock first, and then no clip plays.
    if (state.isGrounded && !wish.Moves && !state.isLiftingSomething() && _sprintTime > SprintToStop)
        StopSprint();
    else if (state.isGrounded && !wish.Moves && _sprintTime > RunToStep)
        _hero->AnimatedBody->CrossFade(AnimHashes::Run_Stop, 0.08f, AnimatorLayers::Base);
    _sprintTime = 0;
    return wish;
}

void Vyrn_Locomotion::StopSprint() {
    // Laid along the ground, so the push carries him up or down a slope instead of into it.
    const Vec3 ahead = ProjectOnPlane(_transform->Forward(), _hero->GroundCheck._hitNormal);
    _hero->AddForce(Normalised(ahead) * SprintStopPush);
    CameraFeel::CameraShake("hero", "skid", 0);
    _hero->AnimatedBody->CrossFade(AnimHashes::Sprint_Stop, 0.3f, AnimatorLayers::Base, {.Seconds = 0.1f});
}

bool Vyrn_Locomotion::IsBusy() const {
    const VyrnState& state = *_hero->state;
    return state.isDoingAction || !state.isLocomotionClip || state.isLaserBlasting || state.isAttacking;
}

// ---- taking off ----

bool Vyrn_Locomotion::WantsToHover() const {
    const VyrnState& state = *_hero->state;
    // Buildings and water make him hover without the button, even with isNulliteState set, which
    // blocks only the button.
    return (_hero->Input->Hover() && !state.isNulliteState) || state.isInsideBuilding() || state.isWater;
}

void Vyrn_Locomotion::TakeOffToHover() {
    VyrnState& state = *_hero->state;
    // The lift is used up by HoverWay, which takes 1 a second off it, so he rises by himself for
    // half a second.
    _hero->Flight.AutoHoverLevatate(Lift);
    _hero->AnimatedBody->Play(AnimHashes::Hover);
    _hero->AnimatedBody->Set(AnimHashes::BrakeVelocity, 0);
    state.state = VyrnState::State::Hover;
    if (state.isWater) {
        // The air time still counts from the fall here; Rest clears it in the next update, so the
        // size of the splash has to be decided now.
        WaterManager::CreateWaterSplash(_transform->Position(), _airTime > DeepFall);
        _hero->Visuals()->Drip();
    }
    _hero->VyrnAnimator->PlayOneShot(Vyrn_SFX::CapeUpKey);
    state.SetNulliteState(false, true);
}

void Vyrn_Locomotion::BoostIfWanted() {
    VyrnState& state = *_hero->state;
    // The landing methods add the cooldown that is tested here, so boost held through a landing
    // doesn't throw him up again at once.
    if (!_hero->Input->Boost() || state.isNulliteState || state.isHeroLanding || state.isCooldown() ||
        state.isChargeAttacking)
        return;
    if (NulliteManager::isInside()) return NulliteManager::Instance()->OnHoldsDown();
    // From the ground the state stays Locomotion while he crouches, and UpdateState empties his
    // wish as long as the flag is set. In the air there is no crouch and the state changes at
    // once.
    if (state.isGrounded) {  // his crouch ends in `Vyrn_Animator::StartFlight`
        state.isLandBoost = true;
        _hero->AnimatedBody->Play(AnimHashes::LandBoost, AnimatorLayers::Air);
    } else {
        state.state = VyrnState::State::Flight;
        _hero->AnimatedBody->Play(AnimHashes::FlyStart, AnimatorLayers::Air);
    }
}

// ---- falling and landing ----

void Vyrn_Locomotion::Fall() {
    VyrnState& state = *_hero->state;
    if (state.isGrounded) {
        // An upward speed is kept while the ground is still reported; the reset below would cancel
        // the rise before it began.
        if (_verticalSpeed > 0) return;
        _airTime = 0;
        _verticalSpeed = GameConstants::IDLE_GRAVITY();
        return;
    }
    // No air time marks the first frame off the ground. Without this he would begin to fall with
    // the resting speed instead of from zero.
    if (_airTime == 0) _verticalSpeed = std::max(_verticalSpeed, 0.f);  // what held him on the ground is gone
    _airTime += Time::Delta();
    if (state.isMovingToTarget && _hero->Input->BoostAvailable()) state.state = VyrnState::State::Hover;
    _verticalSpeed = GameConstants::APPLY_GRAVITY(_verticalSpeed);
}

// Holding someone gently outranks the depth of the fall: after 3 seconds in the air he still lands
// softly then, and otherwise on one knee. A drop of 2 seconds or less bends his knees.
void Vyrn_Locomotion::Touchdown() {
    if (_hero->Lifting.HoldsGently()) return LandSoftly();
    if (_airTime > DeepFall) return RegisterHeroLand();
    GiveAtKnees();
}

void Vyrn_Locomotion::GiveAtKnees() {
    _hero->PlayOneShotAdditive(AnimHashes::LandAdd, 0.3f, true, 0.1f);
    _hero->VyrnAnimator->PlayOneShot(Vyrn_SFX::LandKey);
}

// Also called by the flight when a steep dive ends. Unlike RegisterHeroLand it cracks no ground,
// sends no blast wave and leaves what he lifts alone.
void Vyrn_Locomotion::LandSoftly() {
    _transform->SetRotation(_hero->Upright());
    _hero->state->AddCooldown(LandingCooldown);
    _hero->ResetForce();
    InputManager::ForceUnlockInputs();
    _hero->Visuals()->LandReset();
    GiveAtKnees();
}

void Vyrn_Locomotion::RegisterHeroLand() {
    VyrnState& state = *_hero->state;
    _hero->AnimatedBody->Play(state.isNulliteState ? AnimHashes::NulliteState : AnimHashes::HeroLand,
                              AnimatorLayers::Base);
    // BoostIfWanted refuses while this is set; it isn't cleared here.
    state.isHeroLanding = true;
    _transform->SetRotation(_hero->Upright());
    state.AddCooldown(LandingCooldown);
    _hero->ResetForce();
    CameraFeel::CameraShake("hero", "knee", 0);
    // The ground check is forced first because its hit point is used for the crack right after.
    _hero->ForceCheckGroundStat();
    GameManager::CrackGround(_hero->GroundCheck._hitPoint);
    if (!state.isNulliteState && _hero->CameraController) _hero->CameraController->MakeCenter();
    CityAliveManager::CreateBlastWave(_transform->Position(), BlastRadius, StumbleRadius);
    _hero->Lifting.BlastCurrentLifting(false);
    _hero->VyrnAnimator->PlayOneShot(Vyrn_SFX::LandKey);
    InputManager::ForceUnlockInputs();
    _hero->Visuals()->LandReset();
}

// Begins a skid that Skid carries on frame by frame. It leaves state->state alone, so a caller
// coming from Flight sets Locomotion itself.
void Vyrn_Locomotion::RegisterCrashLand(float speed) {
    constexpr float Gap = 0.25f;  // metres: so far above the ground he counts as standing on it
    VyrnState& state = *_hero->state;
    // He can count as grounded while a little above the ground, so he is set down before he
    // slides.
    _hero->Move(Up * -Gap);
    _hero->AnimatedBody->CrossFade(AnimHashes::CrashLand, 0.1f, AnimatorLayers::Base);
    state.isCrashLanding = true;
    // The starting speed is kept apart as the measure for the animation in Skid.
    _skidSpeed = _skidBegan = speed;
    state.AddCooldown(LandingCooldown);
    _hero->Visuals()->PlayFloorCrack(true);
    _hero->VyrnAnimator->PlayOneShot(Vyrn_SFX::LandKey);
    InputManager::ForceUnlockInputs();
    _hero->Visuals()->LandReset();
}

void Vyrn_Locomotion::Skid(Vec3 way) {
    VyrnState& state = *_hero->state;
    const float step = Time::Delta();
    // A skid that began without speed ends here, which also protects the division by _skidBegan
    // below.
    if (_skidBegan <= 0) {
        state.isCrashLanding = false;
        return;
    }
    _skidSpeed -= step * CrashLandFriction;
    if (_skidSpeed < 0) state.isCrashLanding = false;

    const Vec3 ahead = _transform->Forward(), along = Normalised(ProjectOnPlane(ahead, _hero->GroundCheck._hitNormal));
    // Where the forward direction has no part along the ground, its projection is zero and the
    // plain direction takes its place.
    const Vec3 from = _transform->Position(), wanted = (along == Vec3(0) ? ahead : along) * _skidSpeed * step;
    _hero->Move(wanted);
    // Compares the way he made with the way he wanted: if 0.5 m was wanted and 0.05 m made, 0.025
    // is less than 0.25 * 0.2 = 0.05, so a wall holds him. At SlidingOn or slower the test is off,
    // and the skid simply runs out.
    const bool isStopped =
        _skidSpeed > SlidingOn && glm::dot(_transform->Position() - from, wanted) < SquaredLength(wanted) * 0.2f;
    if (!state.isGrounded || isStopped) {  // he flies on over an edge, and against a wall
        state.isCrashLanding = false;
        _isThrownOn = true;
        // The rest of his speed becomes a force, so he is thrown on instead of stopping dead;
        // SkidOn watches it from then on. The limit keeps a speed just below zero from pushing him
        // back.
        _hero->AddForce(X0Z(ahead) * std::max(_skidSpeed, 0.f));
    }
    // The stick turns him ten times more slowly than he rights himself, so he can bend the skid
    // but hardly change its direction.
    if (SquaredLength(way) > 0.001f)
        _transform->SetRotation(Slerp(_transform->Rotation(), LookRotation(way), step * 0.5f));
    _transform->SetRotation(Slerp(_transform->Rotation(), _hero->Upright(), step * 5));

    Animator& body = *_hero->AnimatedBody;
    SetFloatLerp(body, AnimHashes::BrakeVelocity, Clamp01(_skidSpeed / _skidBegan), step * 5);
    SetFloatLerp(body, AnimHashes::Lean, _transform->DirectionToLocal(way).x, step * 4);
    for (const Name still : {AnimHashes::X, AnimHashes::Y, AnimHashes::Yaw}) SetFloatLerp(body, still, 0, step * 5);
    body.Set(AnimHashes::Brake, state.isCrashLanding);
    body.Set(AnimHashes::Grounded, state.isGrounded);
    body.Set(AnimHashes::Mode, 0);
}

/// Where he touches the ground again, or what stopped him gave way, he would else glide along upright.
void Vyrn_Locomotion::SkidOn() {
    // What is left of the force tells whether he is still being thrown. He skids again only on the
    // ground, after a fall of at most DeepFall and if he really moves; a deeper fall is left to
    // Touchdown.
    const float speed = glm::length(_hero->Force());
    _isThrownOn = speed > SlidingOn;
    if (!_isThrownOn || !_hero->state->isGrounded || _airTime > DeepFall || _hero->Speed() < SlidingOn) return;
    _isThrownOn = false;
    // Keeps Touchdown from playing a second landing over the skid.
    _wasGrounded = true;
    // The speed was read above; with the force still there he would be pushed by it and by the
    // skid together.
    _hero->ResetForce();
    RegisterCrashLand(speed);
}

// ---- turning and walking ----

float Vyrn_Locomotion::IsAhead(Vec3 way) const {
    // Maps the angle to 1 straight ahead, 0.5 at his side and 0 behind him, for a way of length 1.
    // No way counts as ahead, so standing still neither slows the pace nor speeds up the turn.
    return way == Vec3(0) ? 1 : Clamp01((1 + glm::dot(_transform->Forward(), way)) / 2);
}

float Vyrn_Locomotion::PaceOf(const Wish& wish) const {
    constexpr float Aside = 0.85f;  // what lies so far ahead he reaches in full run
    // A way to his side gives 0.5 / 0.85 = 0.59 and so a share of 0.67; straight behind leaves
    // 0.2. Up to about 45 degrees off he keeps the full pace.
    const float share = Lerp(TurnAboutPace, 1, Clamp01(IsAhead(wish.Way) / Aside));
    // The eased animator value Y is a factor here: ShowWalking leads it to 1 for walking and 2 for
    // running, so his speed grows with the clip.
    return (wish.Runs ? RunSpeed : WalkSpeed) * _hero->AnimatedBody->Get(AnimHashes::Y) * share;
}

/// Lamp posts, planters and kiosks don't stop him: he passes them on the nearer side.
Vec3 Vyrn_Locomotion::RoundThings(Vec3 way, float speed) const {
    constexpr float LooksAhead = 0.35f;                                          // seconds
    constexpr float Body = 0.35f, Knees = 0.35f, Room = 0.15f, Broadest = 3.5f;  // metres; below his middle
    constexpr LayerMask Walls = 1u << Layers::Ground | 1u << Layers::Building;
    if (way == Vec3(0)) return way;
    const Vec3 here = _transform->Position() - Up * Knees;
    // Looks further ahead the faster he goes: at 10 m/s the sphere is cast 0.35 + 3.5 = 3.85 m.
    const Hit hit = Physics::CastSphere(here, Body, way, Body + speed * LooksAhead, 1u << Layers::Prop);
    if (!hit || !hit.Collider) return way;
    const Ref<PropDestruction> prop = hit.Object->Get<PropDestruction>();
    if (prop && prop->TouchDestruction) return way;  // he runs right through it

    const Bounds thing = hit.Collider->WorldBounds();
    const Vec3 right = glm::cross(Up, way), off = thing.Center - here;
    // Half the box's size as seen along the way and across it. A box with extents of 0.5 met
    // diagonally is about 0.71 to each side.
    const float halfWidth = glm::dot(glm::abs(right), thing.Extents),
                halfLength = glm::dot(glm::abs(way), thing.Extents);
    // Broader things aren't walked around; he keeps his way and runs up against them.
    if (2 * halfWidth > Broadest) return way;
    const float middle = glm::dot(off, right), clear = halfWidth + Body + Room;
    const float ahead = glm::dot(off, way) - halfLength;
    // The shift needed to pass on the nearer side. With the middle 0.2 m to his right and a
    // clearance of 0.8 m he goes 0.6 m to the left.
    float aside = middle > 0 ? middle - clear : middle + clear;
    if (Physics::CastSphere(_transform->Position(), Body - Room, right * aside, std::abs(aside), Walls))
        aside += middle > 0 ? 2 * clear : -2 * clear;  // a wall is on that side
    // Heads for the near corner of the thing. Once he is beside it the distance ahead drops below
    // zero, and the limit keeps him from turning back.
    return Normalised(way * std::max(ahead, Room) + right * aside);
}

void Vyrn_Locomotion::Turn(Vec3 way) {
    const float step = Time::Delta();
    const Quat wanted = SquaredLength(way) > 0.001f ? LookRotation(way) : _hero->Upright();
    // The turn is quicker the further round he has to go: 4 ahead, 8 to the side, 12 behind.
    // PaceOf holds him back meanwhile, so he doesn't run off in the old direction.
    const float rate = Lerp(TurnAboutRate, TurnRate, IsAhead(way));
    _transform->SetRotation(Slerp(_transform->Rotation(), wanted, Clamp01(step * rate)));
    if (!_hero->state->isLaserBlasting) return;
    // Comes after the ordinary turn and works on its result, so while the laser fires he is drawn
    // to the view even as he walks elsewhere.
    const Quat aim = LookRotation(_hero->DirectionalInput({0, 1}, true));
    _transform->SetRotation(Slerp(_transform->Rotation(), aim, step * 6));
}

void Vyrn_Locomotion::ShowWalking(const Wish& wish) {
    Animator& body = *_hero->AnimatedBody;
    const float step = Time::Delta(), pace = !wish.Moves ? 0 : wish.Runs ? 2 : 1;
    // PaceOf reads this value back, so the rate of 6 also sets how fast he gets going and slows
    // down.
    SetFloatLerp(body, AnimHashes::Y, pace, step * 6);
    SetFloatLerp(body, AnimHashes::Lean, _transform->DirectionToLocal(wish.Way).x, step * 4);
    body.Set(AnimHashes::Mode, 0);
    body.Set(AnimHashes::Brake, _hero->state->isCrashLanding);  // he may have dropped out of the air while he braked
    body.Set(AnimHashes::Grounded, _wasGrounded);
    body.Set(AnimHashes::NulliteState, _wasGrounded && _hero->state->isNulliteState);
}

void Vyrn_Locomotion::RotateForwardToCamera(float duration) {
    // A turn still under way is stopped first, or two routines would set his rotation against each
    // other. Only the camera's yaw is taken, so he stays upright, and a duration of 0 or less
    // turns him at once.
    _rotateRoutine.Stop();
    const Quat wanted = FromEuler(0, _hero->MainCamera_T->EulerAngles().y, 0);
    if (duration > 0)
        StartRoutine(_rotateRoutine, RoutineUtils::RotateRoutine(_transform, wanted, duration));
    else
        _hero->SetRotationForced(wanted);
}

}  // namespace game
