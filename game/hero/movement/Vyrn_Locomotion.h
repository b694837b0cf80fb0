#pragma once
#include "game/hero/VyrnState.h"

namespace game {

/// The hero on foot: walking, running, falling, landing, and taking off.
class Vyrn_Locomotion : public Part {
public:
    float WalkSpeed = 2.6f, RunSpeed = 6;  ///< m/s at `Y` 1; he runs at `Y` 2.
    float CrashLandFriction = 34;          ///< m/s that a skid loses per second.

    void Initialize(Ref<VyrnController> controller) {}
    void UpdateState(VyrnState::State state) {}
    void SetCutsceneMode(bool on) {}

    void RotateForwardToCamera(float duration) {}  ///< Seconds; 0: at once.
    void RegisterHeroLand() {}                     ///< On one knee, out of a deep fall or a dive.
    void RegisterCrashLand(float speed) {}         ///< Skids on at that speed, m/s.
};

}  // namespace game
