#pragma once
#include "engine/animation/Clip.h"

/// How people go. All speeds are in leg lengths a second (0.985 m for a man of 1.80 m), so that one clip fits every
/// body: whoever moves the figure multiplies by its `Rig::LegLength`.
namespace content::clips {

/// How somebody goes and stands. Each from 0 to 1.
struct Manner {
    float Female = 0;  ///< Sways in the hips, feet closer.
    float Heavy = 0;   ///< Feet apart, arms out, rolls from side to side.
    float Old = 0;     ///< Bent, short careful steps.
    float Brisk = 0;   ///< Long strides, almost twice as fast.
};

float WalkSpeed(const Manner& manner = {});
float WalkCycle(const Manner& manner = {});  ///< Seconds for two steps.
constexpr float RunSpeed = 5.3f, RunCycle = 0.66f;
constexpr float SprintSpeed = 10.5f, SprintCycle = 0.52f;  ///< The hero's: 12 m/s.

/// Two steps in one unit of `phase`; the right heel comes down at 0, the left one at 0.5.
engine::Controls Walking(float phase, const Manner& manner = {});
/// `speed` and `cycle` as above: feet stay where they touch the ground.
engine::Controls Running(float phase, float speed = RunSpeed, float cycle = RunCycle);

engine::Clip Walk(const Manner& manner = {});
engine::Clip Run();
engine::Clip Sprint();

}  // namespace content::clips
