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
engine::Clip Stand();        ///< Now and then he looks about and shifts his weight.
engine::Clip Walk(), Run();  ///< Read `Lean`: he leans into his turns.
engine::Clip SprintStop();   ///< Leans back and slides to a stop.
engine::Clip RunStop();      ///< One long step that takes up a short run.
engine::Clip TurnInPlace();  ///< Two small steps.

// ---- in the air ----
engine::Clip Hover();              ///< Reads `X`, `Y`, `Yaw` (right, ahead, up) and `Lean`: he tilts where he goes.
engine::Clip Fly();                ///< Reads `BrakeVelocity` (speed), `X` and `Y` (turning), `Yaw` (both fists).
engine::Clip Brake();              ///< Rears up against the air.
engine::Clip FallFreely();         ///< Drops upright, arms out for balance.
engine::Clip TurnAbout(int side);  ///< -1 left, 1 right. Ends in the flying pose.
constexpr float TurnPushes = 0.16f;

// ---- from the ground and back to it ----
engine::Clip Crouch();  ///< The spring before he shoots off.
constexpr float CrouchLeaps = 0.12f;
engine::Clip TakeOff();  ///< Out of the air into flight.
constexpr float TakeOffPushes = 0.03f;
engine::Clip LandSoftly();  ///< Out of hovering: the knees give a little.
engine::Clip LandHard();    ///< On one knee, fist on the ground; begins at the touch.
engine::Clip Skid();        ///< The same pose, sliding; loops.
engine::Clip Rise();        ///< From the knee; `LandHard` and `Skid` end where it begins.

// ---- what happens to him ----
engine::Clip Shudder();      ///< Only what a small landing adds, for an additive layer.
engine::Clip LoseControl();  ///< His end.

}  // namespace content::hero
