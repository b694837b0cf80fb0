#pragma once
#include "engine/animation/Clip.h"

/// How the hero moves. Poses that follow his flight read the animator's parameters in every frame; events are added by
/// who receives them, at the moments named here (seconds).
namespace content::hero {

/// What bends a flying body: set by the game, between frames, as it likes.
struct FlightShape {
    float Lean = 80;  ///< Degrees the body is laid into the wind: 0 upright, 90 flat.
    float Bank = 0;   ///< -1..1: rolls into a turn, 1 to the right.
    float Fists = 0;  ///< 0: one fist ahead. 1: both.
    float Pull = 0;   ///< -1..1: arches his back to climb out of his way, or curls down.
};
engine::Controls Flying(float seconds, const FlightShape& shape = {});

// ---- on foot ----
engine::Clip Stand();
engine::Clip Walk(), Run();  ///< Read `Lean`: he leans into his turns.
engine::Clip SprintStop();   ///< Leans back and slides to a stop.
engine::Clip TurnInPlace();  ///< Two small steps.
engine::Clip Weakened();     ///< On his knees, hardly able to hold himself up; loops.

// ---- in the air ----
engine::Clip Hover();              ///< Reads `X`, `Y`, `Yaw` (right, ahead, up) and `Lean`: he tilts where he goes.
engine::Clip Fly();                ///< Reads `BrakeVelocity` (speed), `X` and `Y` (turning), `Yaw` (both fists).
engine::Clip Brake();              ///< Rears up against the air.
engine::Clip FallFreely();         ///< Drops upright, arms out for balance.
engine::Clip TurnAbout(int side);  ///< -1 left, 1 right. Ends in the flying pose.
constexpr float TurnPushes = 0.16f;
engine::Clip WallHit();  ///< Flat hands and a knee against the wall, then pushes off.
constexpr float WallPushes = 0.12f;

// ---- from the ground and back to it ----
engine::Clip Crouch();  ///< The spring before he shoots off.
constexpr float CrouchLeaps = 0.12f;
engine::Clip TakeOff();  ///< Out of the air into flight.
constexpr float TakeOffPushes = 0.03f;
engine::Clip LandSoftly();  ///< Out of hovering: the knees give a little.
engine::Clip LandHard();    ///< On one knee, fist on the ground; begins at the touch.
engine::Clip Skid();        ///< The same pose, sliding; loops.
engine::Clip Rise();        ///< From the knee; `LandHard` and `Skid` end where it begins.

// ---- fighting ----
constexpr int PunchCount = 3;
engine::Clip Punch(int which);  ///< A straight right, a hook, an uppercut: they follow each other.
constexpr float PunchHits = 0.27f;
engine::Clip ChargePunch();                         ///< Fist drawn back, trembling with power.
engine::Clip PushedBack(), Flung(), LoseControl();  ///< By big hits; the last is his end.
engine::Clip Shudder();                             ///< Only what a small hit adds, for an additive layer.

// ---- with others ----
engine::Clip HoldUp();  ///< Somebody by the collar, in the right hand.
engine::Clip CarryInArms();
engine::Clip Squeeze();  ///< Once, from `HoldUp`.
engine::Clip LiftCar();  ///< Both arms overhead; the next two begin there.
engine::Clip ThrowCar(), PutCarDown();

}  // namespace content::hero
