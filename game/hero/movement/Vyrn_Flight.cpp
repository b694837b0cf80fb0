/*
 * Moves the hero through the air frame by frame, either floating by the stick or flying where the
 * view points. UpdateState picks the step by the state handed to it, and the steps write the
 * shared state themselves when he lands, drops or changes between floating and flying. A flying
 * frame finds the wanted way, steers or coasts, bends over the sea, moves, animates and at last
 * looks for a landing. That order matters, because later stages read what earlier ones left in the
 * Course and in his rotation. The throttle lives on between frames and feeds speed, braking and
 * effects.
 */
#include "game/hero/movement/Vyrn_Flight.h"

#include "engine/core/Time.h"
#include "game/city/WaterManager.h"
#include "game/destruction/SingleBuilding.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/helpers/AnimatorExtensions.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/hero/VyrnController.h"
#include "game/hero/body/Vyrn_Animator.h"
#include "game/hero/body/Vyrn_SFX.h"
#include "game/hero/body/Vyrn_Visuals.h"
#include "game/hero/nullite/NulliteManager.h"
#include "game/view/CamControl.h"
#include "game/view/CameraFeel.h"

namespace game {

static constexpr float TurnAboutAngle = 140;                   // degrees between his way and the view
// A sine of 0.85 is a dive of about 58 degrees below level.
static constexpr float LandingDive = 0.85f;                    // sine of the steepness that ends on one knee
static constexpr float HoverDescent = 10, FlightDescent = 20;  // metres above the ground where he slows down
static constexpr float SteepWay = 0.5f;                        // sine of the steepness from which he wants to rise
static constexpr float LastThrottle = 0.01f;                   // below it he floats
static constexpr float SpeedInTunnel = 0.75f;
static constexpr double BurstsOut = 0.4;  // seconds: the next house may be twelve metres away

void Vyrn_Flight::SetCutsceneMode(bool on) {
    if (!on) return;
    // Momentum is cleared on the way in, so no leftover throttle, lift or hover speed carries him
    // off once control returns.
    _throttle = _hoverRamp = _autoLevitate = 0;
    _hovers = Vec3(0);
    _noSuddenTurnUntil = 0;
    _hero->Visuals()->PlayWallCrack(false, Vec3(0), Vec3(0));
}

void Vyrn_Flight::ForceHover() {
    _hero->state->state = VyrnState::State::Hover;
    // With the ramp at 0, HoverStep builds its speed up again over a second. BrakeVelocity is set
    // outright here, where ShowHovering would fade it.
    _throttle = _hoverRamp = 0;
    _hero->AnimatedBody->Set(AnimHashes::BrakeVelocity, 0);
}

void Vyrn_Flight::DontSuddenTurnFor(float seconds) { _noSuddenTurnUntil = Time::Now() + seconds; }

// The argument is a copy, so a step that writes state->state doesn't start the other step in the
// same call: after HoverStep has chosen Flight, the test for FlightStep still sees Hover.
void Vyrn_Flight::UpdateState(VyrnState::State now) {
    const VyrnState& state = *_hero->state;
    const bool inside = state.isInsideBuilding(), isInAir = now != VyrnState::State::Locomotion;
    // A throttle given by SuddenFlightAcceleration is lost if another update in Locomotion follows
    // it, so it must come together with or after the change to Flight.
    if (!isInAir) _throttle = 0;  // he starts anew
    if (now == VyrnState::State::Hover)
        HoverStep();
    else
        _hovers = Vec3(0);
    if (now == VyrnState::State::Flight) FlightStep();
    // The crouch of a land boost plays on the Air layer while the state is still Locomotion, hence
    // the flag beside isInAir. At 5 per second a full blend takes 0.2 seconds.
    SetLayerWeightMoveTowards(*_hero->AnimatedBody, AnimatorLayers::Air, isInAir || state.isLandBoost ? 1 : 0,
                              Time::Delta() * 5);
    if (isInAir && inside) KeepInTunnel();
}

// Pulls him back towards the tunnel's line with a speed of five times his distance from it: 1 m
// off means 5 m/s, or about 8 cm in a frame at 60 a second. Nearer than about 0.32 m (0.1 squared
// metres) he is left alone, so he doesn't jitter around the line.
void Vyrn_Flight::KeepInTunnel() {
    const Vec3 here = _transform->Position(), back = _hero->state->GetPointOnBuildingHole(here) - here;
    if (SquaredLength(back) > 0.1f) _hero->Move(back * 5.f * Time::Delta());
}

/// Just out of a tunnel, he is at once on the way that the player wants: the view has yet to turn there.
bool Vyrn_Flight::BurstsOutOfHouse() const {
    // FlightStep renews the deadline in every flying frame inside, so the time runs from the last
    // of them; the first test keeps the answer false until he is really out.
    return !_hero->state->isInsideBuilding() && Time::Now() < _burstsOutUntil;
}

/// How much of his speed he keeps on the way down.
float Vyrn_Flight::Descent(float range) const { return std::clamp((_hero->GroundCheck.height - 1) / range, 0.2f, 1.f); }

// The factor is the share of the remaining turn made in this frame, so callers multiply a rate by
// the frame time. At rate 5 and 60 frames a second he closes a twelfth of the gap each time,
// easing out as he nears it.
void Vyrn_Flight::TurnTowards(Quat rotation, float factor) {
    _transform->SetRotation(Slerp(_transform->Rotation(), rotation, factor));
}

// ---- hovering ----

void Vyrn_Flight::HoverStep() {
    VyrnState& state = *_hero->state;
    const InputManager& input = *_hero->Input;
    const bool clings = state.isWallHitClipAbs, strikes = state.isAttacking || state.isChargeAttacking;
    const bool leaves = input.Hover() && !state.isChargeAttacking;
    // In a building he can't leave the hover. Elsewhere isNulliteState throws him out even without
    // the button, while a charged attack holds back only the button.
    if (!state.isInsideBuilding() && (leaves || state.isNulliteState)) {
        state.state = VyrnState::State::Locomotion;
        _hero->VyrnAnimator->PlayOneShot(Vyrn_SFX::CapeDownKey);
        InputManager::ForceUnlockInputs();
        return;
    }
    // There is no return after the switch to Flight, so he still makes this frame's hovering move
    // and flies from a later update on.
    if (input.Boost() && !clings && !strikes) {
        if (NulliteManager::isInside())
            NulliteManager::Instance()->OnHoldsDown();
        else
            state.state = VyrnState::State::Flight;
    }

    _hoverRamp = std::min(_hoverRamp + Time::Delta(), 1.f);
    // Clinging takes away the stick but not the lift of _autoLevitate, which HoverWay adds by
    // itself.
    const Vec3 way = HoverWay(clings ? Vec2(0) : input.LStick());
    const Vec3 wanted = way * HoverSpeed;
    // Speed is compared by length, so a change of direction at equal speed counts as getting going
    // and uses the gentler push. Stopping from 14 m/s at 60 m/s² takes about 0.23 seconds; a
    // strike stops him at once.
    const bool slows = SquaredLength(wanted) < SquaredLength(_hovers);
    _hovers = strikes ? Vec3(0) : MoveTowards(_hovers, wanted, (slows ? HoverPush.y : HoverPush.x) * Time::Delta());
    _hero->Move(_hovers * Time::Delta());
    const float lean = FaceHovering(way);
    // Runs even where FaceHovering returned early, so he rights himself while he floats on the
    // spot.
    TurnTowards(_hero->Upright(), Time::Delta() * 3);
    ShowHovering(way, lean);
}

// Gives the way as a share of HoverSpeed, not as a unit vector. The wish to rise is noted first,
// since the branch for nullite overwrites the height.
Vec3 Vyrn_Flight::HoverWay(Vec2 stick) {
    const VyrnState& state = *_hero->state;
    Vec3 way = _hero->DirectionalInput(stick, false);
    const bool rises = _autoLevitate > 0 || way.y > SteepWay;
    // The lift is its own clock: a lift of 0.5 fades out over half a second. It runs down before
    // the return for attacks, so striking doesn't save it for later.
    if (_autoLevitate > 0) {
        way.y += _autoLevitate;
        _autoLevitate -= Time::Delta();
    }
    if (state.isAttacking || state.isChargeAttacking) return Vec3(0);
    if (NulliteManager::isInside()) {
        // Whatever height was asked for is replaced here: he sinks until he is grounded, and a
        // wish to rise goes to the manager instead.
        way.y = state.isGrounded ? 0 : -100 * Time::Delta();
        if (rises) NulliteManager::Instance()->OnHoldsDown();
    }
    // With a range of 10, a height of 6 m gives (6 - 1) / 10, so half the sinking speed; from 3 m
    // down the floor of 0.2 holds, which still lets him reach the ground. Over water he doesn't
    // sink at all.
    if (way.y < 0) way.y *= state.isWater ? 0 : Descent(HoverDescent);
    return way * _hoverRamp;
}

/// Returns how far he leans into his turn, −1..1.
float Vyrn_Flight::FaceHovering(Vec3 way) {
    const VyrnState& state = *_hero->state;
    const bool fires = state.isLaserBlasting;
    // Without a way he keeps the yaw he has, unless he fires, when he must face the view even at
    // rest.
    if (SquaredLength(way) <= 0.1f && !fires) return 0;
    const bool alongTunnel = state.isInsideBuilding() && !fires;
    const float yaw = alongTunnel ? ToEuler(LookRotation(way)).y : _hero->MainCamera_T->EulerAngles().y;
    // Taken before the turn below, so the lean shows the angle he still had to go: 30 degrees give
    // 0.45, and from about 67 on it is full.
    const float turn = DeltaAngle(_transform->EulerAngles().y, yaw);
    TurnTowards(FromEuler(0, yaw, 0), Time::Delta() * (fires ? 8 : 3.5f * _hoverRamp));
    return std::clamp(turn * 0.015f, -1.f, 1.f);
}

void Vyrn_Flight::ShowHovering(Vec3 way, float lean) {
    Animator& body = *_hero->AnimatedBody;
    // The way is split along his own axes after FaceHovering has turned him. The same animator
    // floats mean other things in flight: there Y carries the upward part and Yaw the turbo.
    const Vec3 local = _transform->DirectionToLocal(way);
    const float step = Time::Delta();
    SetFloatLerp(body, AnimHashes::Lean, lean, step * 4);
    SetFloatLerp(body, AnimHashes::X, local.x, step * 4);
    SetFloatLerp(body, AnimHashes::Y, local.z, step * 3.5f);
    SetFloatLerp(body, AnimHashes::Yaw, 2 * local.y, step * 4);
    SetFloatMoveTowards(body, AnimHashes::BrakeVelocity, 0, step * 4);
    body.Set(AnimHashes::Mode, 1);
    body.Set(AnimHashes::Grounded, _hero->state->isGrounded);  // he strikes otherwise in the air
    body.Set(AnimHashes::Flight, false);
    body.Set(AnimHashes::Brake, false);
}

// ---- flying ----

void Vyrn_Flight::FlightStep() {
    VyrnState& state = *_hero->state;
    // Checked before any input, and the return skips the move, so flight ends here without another
    // metre.
    if (NulliteManager::isInside() || state.isNulliteState || state.isWallHitClipAbs) {
        state.state = VyrnState::State::Hover;
        return;
    }
    const InputManager& input = *_hero->Input;
    const bool inside = state.isInsideBuilding(), boost = input.Boost();
    // Remembering the old value makes the refusal shake and sound once for each press. While the
    // button stays down _turboSpent holds, even if the energy comes back; letting go clears it.
    const bool wasSpent = _turboSpent;
    _turboSpent = input.Turbo() && (_turboSpent || state.isEnergyDrained());  // until he lets go
    const bool turbo = input.Turbo() && !_turboSpent;
    if (_turboSpent && !wasSpent) {
        VyrnState::HealthEnergyBarShake();
        AudioPlayer::PlayAudio("menu", "denied", 0);
    }
    // The stick isn't read in flight: boost alone stands for straight ahead, and the view gives
    // the direction.
    const Vec2 ahead{0, boost ? 1 : 0};

    Course course{.Way = _hero->DirectionalInput(ahead, false), .Speed = LerpValue(FlightSpeed, Clamp01(_throttle))};
    if (inside)
        _burstsOutUntil = Time::Now() + BurstsOut;
    else if (boost && BurstsOutOfHouse() && _hero->CameraController)
        course.Way = _hero->CameraController->Look();
    // Kept from before the slowing, because LandIfTouching judges the dive that was asked for.
    // Close to the ground a dive of 1 shrinks to 0.2 and would otherwise never pass LandingDive.
    const float dive = -course.Way.y;
    if (dive > 0) course.Way.y *= Descent(FlightDescent);
    if (!inside) course.Way = _hero->Interaction.AlongWall(course.Way);
    // During the turn clip he coasts instead of steering, and Coast then counts him as flying
    // rather than braking.
    if (SquaredLength(course.Way) > 0.05f && !state.isTurn180Abs)
        Steer(course);
    else
        Coast(course);
    _throttle = Clamp01(_throttle);
    if (!inside && !course.Brakes && state.isFlightClipAbs) ScratchWalls();

    Vec3 alongTunnel = course.Way;
    // ScratchWalls doesn't run while he brakes, so the crack has to be switched off here. The turn
    // weakens together with the throttle.
    if (course.Brakes) {
        _hero->Visuals()->PlayWallCrack(false, Vec3(0), Vec3(0));
        alongTunnel = _hero->DirectionalInput(ahead, true);
        if (SquaredLength(alongTunnel) > 0.001f) TurnTowards(LookRotation(alongTunnel), _throttle * 3 * Time::Delta());
        if (input.Hover() && !inside) {  // he drops
            state.state = VyrnState::State::Locomotion;
            return;
        }
    }
    if (turbo) course.Speed *= 2;
    // Must come after the turbo has doubled the speed, which sets how sharply he bends, and before
    // the move, which follows the bent rotation.
    if (!inside) SkimSea(course.Speed);
    // In its last frame Coast can take the throttle below zero and make the speed negative;
    // without the limit he would slip backwards.
    _wantedSpeed = std::max(course.Speed, 0.f);
    // Outside he goes where his nose points, so steering acts through his rotation alone; in a
    // tunnel he follows the way itself.
    _hero->Move((inside ? alongTunnel : _transform->Forward()) * _wantedSpeed * Time::Delta());
    ShowFlying(course, turbo);

    // With boost still held he stays in flight even at no throttle. The ramp starts at 0 so that
    // hovering sets in gently.
    if (!boost && !course.Flies && !course.Brakes) {
        _hoverRamp = 0;
        state.state = VyrnState::State::Hover;
        return;
    }
    _hero->AnimatedBody->Set(AnimHashes::Mode, turbo ? 3 : course.Brakes ? 1 : 2);
    if (!inside && !state.isWallHitClipAbs) LandIfTouching(course, dive);
    if (state.isFlightBoostAbs) VyrnState::SkillEnergy::FlightBoost();
}

/// Toward the sea his way bends level; a dive goes under with a splash first. He flies on along its surface.
void Vyrn_Flight::SkimSea(float speed) {
    constexpr float Skims = 0.9f, Dips = -0.3f;  // metres above the surface
    constexpr float Bends = 8, Rises = 0.35f;    // per second; seconds that a fountain takes
    constexpr float Dive = 15, FromAbove = 12;   // m/s downward; metres
    // The test of the speed also protects the division below.
    if (!WaterManager::Instance() || speed <= 0) return;
    const Vec3 here = _transform->Position(), heading = _transform->Forward();
    const float height = here.y - WaterManager::WATER_LEVEL;
    // Above 12 m the answer is renewed each frame, and lower down the last one stands. A slope of
    // -0.5 at 40 m/s falls at 20 m/s and counts as a dive.
    if (height > FromAbove) _dives = -heading.y * speed > Dive;                 // lower down he slows down by himself
    // The nearer the surface, the flatter he must fly: at 40 m/s, 5 m up allows a slope of -0.82,
    // 2 m only -0.22, and below 0.9 m he has to climb.
    const float climbs = ((_plunges ? Dips : Skims) - height) * Bends / speed;  // at least, as a share of his speed
    if (heading.y > climbs) {
        _plunges = false;
        return;
    }
    // Lowers the level he aims for from the next frame on, so he goes through the surface instead
    // of levelling out above it.
    if (_dives) _plunges = true;
    // A nearly vertical heading has no usable level part, so the camera gives the direction.
    const Vec3 ahead = X0Z_Normalize(std::abs(heading.y) < 0.99f ? heading : _hero->MainCamera_T->Forward());
    if (_plunges && height < 0) {
        // Clearing both flags makes the splash happen once and brings the aim back above the
        // surface, so he rises again.
        _plunges = _dives = false;
        WaterManager::CreateWaterSplash(here + ahead * (speed * Rises), true);  // he bursts out of it
        _hero->Visuals()->Drip();
        CameraFeel::ShockWave(SetY(here, WaterManager::WATER_LEVEL), 4, true);
        CameraFeel::CameraShake("hero", "knee", 0);
    }
    // The lower limit keeps the root real, and the upper one holds the climb to 30 degrees. The
    // root gives the level part that leaves the direction at length 1.
    const float rises = std::clamp(climbs, -1.f, 0.5f);
    _transform->SetRotation(LookRotation(ahead * std::sqrt(1 - rises * rises) + Up * rises));
}

void Vyrn_Flight::Steer(Course& course) {
    const VyrnState& state = *_hero->state;
    _throttle += FlightAcceleration * Time::Delta();
    if (state.isInsideBuilding()) course.Speed *= SpeedInTunnel;
    // Measured before the turn, so it shows how far the way lies off his nose; afterwards little
    // of it would be left for the lean.
    course.Aside = Vec2(_transform->DirectionToLocal(course.Way));
    course.Flies = true;
    const bool isQuick = state.isLaserBlasting || BurstsOutOfHouse();
    const float rate = isQuick ? 15 : FlightRotation * (state.isFlightWallSlide ? 2 : 1);
    // Before he turns: with few frames a second the first one would take him below the angle.
    if (Time::Now() > _noSuddenTurnUntil) TurnAboutIfBehind(course.Way);
    TurnTowards(LookRotation(course.Way), Time::Delta() * rate);
}

void Vyrn_Flight::TurnAboutIfBehind(Vec3 way) {
    if (Angle(_transform->Forward(), way) <= TurnAboutAngle) return;
    const bool toTheRight = _transform->DirectionToLocal(way).x > 0;
    _hero->AnimatedBody->CrossFade(toTheRight ? AnimHashes::Turn180_R : AnimHashes::Turn180_L, 0.075f,
                                   AnimatorLayers::Air);
    _hero->VyrnAnimator->UpdateState();
}

// Speed is multiplied by the throttle on top of its range, so he slows to nothing and not to the
// 20 m/s at its lower end: at 0.5 it is 40 * 0.5 = 20 m/s. Braking from full throttle lasts about
// 1.1 seconds; turning about costs throttle twice as fast.
void Vyrn_Flight::Coast(Course& course) {
    const float loss = FlightAcceleration * Time::Delta();
    _throttle -= loss;
    course.Speed *= _throttle;
    course.Flies = _hero->state->isTurn180 || _hero->state->isTurn180Abs;
    course.Brakes = !course.Flies && _throttle > LastThrottle;
    if (course.Flies) _throttle -= loss;
}

void Vyrn_Flight::ShowFlying(const Course& course, bool turbo) {
    Animator& body = *_hero->AnimatedBody;
    const float step = Time::Delta();
    body.Set(AnimHashes::Flight, course.Flies);
    body.Set(AnimHashes::Brake, course.Brakes);
    SetFloatMoveTowards(body, AnimHashes::BrakeVelocity, _throttle, step * 6);
    SetFloatLerp(body, AnimHashes::X, course.Aside.x, step * 4);
    SetFloatLerp(body, AnimHashes::Y, course.Aside.y, step * 4);
    SetFloatLerp(body, AnimHashes::Yaw, turbo ? 1 : 0, step * 8);
    SetFloatLerp(body, AnimHashes::Lean, 0, step * 4);
    Vec2& lean = _hero->state->FlightLean;
    lean = Lerp(lean, course.Aside, step * 4);
    // Negative below half throttle; at full throttle it is 1, or 2 with turbo.
    _hero->Visuals()->SpeedLineWeight = (turbo ? 4 : 2) * (_throttle - 0.5f);
}

void Vyrn_Flight::LandIfTouching(const Course& course, float dive) {
    VyrnState& state = *_hero->state;
    // On the ground a steep dive lands him and braking makes him skid; otherwise he stays in
    // flight and sweeps on low.
    if (!state.isGrounded) return;
    if (dive > LandingDive) {
        state.state = VyrnState::State::Locomotion;
        const bool crashes = state.isFlightBoostAbs && _hero->Lifting.MayKill();  // never with whom he saves
        if (_hero->Lifting.HoldsGently() && !crashes)
            _hero->Locomotion.LandSoftly();
        else
            _hero->Locomotion.RegisterHeroLand();
    } else if (course.Brakes) {
        // Braking means a throttle above LastThrottle, so the skid is handed a speed above zero.
        state.state = VyrnState::State::Locomotion;
        _hero->Locomotion.RegisterCrashLand(course.Speed);
    }
}

// ---- walls beside him ----

/// Where he comes close to a wall his wake tears it open.
void Vyrn_Flight::ScratchWalls() {
    // The side that had the wall last is tried first, so between two walls the crack doesn't jump
    // across. A hit ends the search and leaves _sideHit on that wall.
    const bool found = TouchesWall(_wallWasRight) || TouchesWall(!_wallWasRight);
    _hero->Visuals()->PlayWallCrack(found, _sideHit.Point, _sideHit.Normal);
}

bool Vyrn_Flight::TouchesWall(bool right) {
    constexpr float Reach = 2, TooClose = 0.5f, Push = 0.5f;
    const Vec3 from = _transform->Position();
    _sideHit = Physics::CastRay(from, _transform->Right() * (right ? 1.f : -1.f), Reach, FlightHitMask);
    if (!_sideHit) return false;
    const Name tag = _sideHit.Object->Tag();
    const bool isBuilding = tag == GameConstants::BUILDING_TAG || tag == GameConstants::SPECIAL_BUILDING_TAG;
    if (!isBuilding && !_sideHit.Object->InParents<SingleBuilding>()) return false;  // piers and ledges are its own
    // Nearer than half a metre he is pushed off along the wall's normal.
    if (Distance(from, _sideHit.Point) < TooClose) _hero->AddForce(_sideHit.Normal * Push);
    _wallWasRight = right;
    return true;
}

}  // namespace game
