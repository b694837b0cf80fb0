#pragma once
#include "game/hero/HeroAbility.h"

namespace game {

/// The hero on foot: walking, running, falling, landing, and taking off.
class Vyrn_Locomotion : public HeroAbility {
public:
    float WalkSpeed = 2.6f, RunSpeed = 6;  ///< m/s at `Y` 1; he runs at `Y` 2.
    float CrashLandFriction = 34;          ///< m/s that a skid loses per second.

    void UpdateState(VyrnState::State state);
    void SetCutsceneMode(bool on) override;

    void RotateForwardToCamera(float duration);  ///< Seconds; 0: at once.
    void RegisterHeroLand();                     ///< On one knee, out of a deep fall or a dive.
    void LandSoftly();                           ///< The same with somebody in his arms, who feels nothing.
    void RegisterCrashLand(float speed);         ///< Skids on at that speed, m/s.

private:
    /// What the player wants of his legs.
    struct Wish {
        Vec3 Way{0};  // level; of length 1 or 0
        bool Moves = false, Runs = false;
    };

    Wish ReadStick();
    void StopSprint();
    bool WantsToHover() const;
    void TakeOffToHover();
    bool IsBusy() const;  // his legs must not move
    void BoostIfWanted();
    void Skid(Vec3 way);
    void SkidOn();
    void Touchdown();
    void GiveAtKnees();
    void Fall();
    float PaceOf(const Wish& wish) const;  // m/s
    float IsAhead(Vec3 way) const;         // 1, or 0: it lies behind him
    Vec3 RoundThings(Vec3 way, float speed) const;
    void Turn(Vec3 way);
    void ShowWalking(const Wish& wish);
    void Rest();

    float _verticalSpeed = 0;  // m/s
    float _sprintTime = 0;     // seconds that he has run without a break
    float _airTime = 0;        // seconds
    bool _wasGrounded = true;
    float _skidSpeed = 0, _skidBegan = 0;  // m/s: now, and at first
    bool _isThrownOn = false;              // out of a skid
    RoutineHandle _rotateRoutine;
};

}  // namespace game
