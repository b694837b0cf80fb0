#pragma once
#include "game/foundation/assets/LayerDatabase.h"
#include "game/hero/HeroAbility.h"

namespace game {

/// The hero in the air: floating wherever the stick points, and flying where the player looks.
class Vyrn_Flight : public HeroAbility {
public:
    LayerSelector FlightHitMask{"FlightWalls"};  ///< Walls that he slides along.
    float HoverSpeed = 14;                       ///< m/s
    Vec2 HoverPush{30, 60};                      ///< m/s² with which he gets going, and stops.
    Vec2 FlightSpeed{20, 60};                    ///< m/s at the start and at full throttle; turbo doubles them.
    float FlightAcceleration = 0.9f;             ///< Throttle per second.
    float FlightRotation = 5;                    ///< How closely he follows the view, per second.

    void UpdateState(VyrnState::State state);
    void SetCutsceneMode(bool on) override;

    void ForceHover();                                            ///< Stops in the air.
    void SuddenFlightAcceleration() { _throttle = 1; }            ///< Full throttle at once.
    float WantedSpeed() const { return _wantedSpeed; }            ///< m/s that he makes where nothing is in his way.
    void DontSuddenTurnFor(float seconds);                        ///< He turns about without a somersault.
    void AutoHoverLevatate(float lift) { _autoLevitate = lift; }  ///< Rises by itself for a moment.

private:
    /// How he flies in this frame.
    struct Course {
        Vec3 Way{0};      // where he is led; no longer than 1
        Vec2 Aside{0};    // the same as he sees it: right and up
        float Speed = 0;  // m/s
        bool Flies = false, Brakes = false;
    };

    void HoverStep();
    Vec3 HoverWay(Vec2 stick);
    float FaceHovering(Vec3 way);
    void ShowHovering(Vec3 way, float lean);

    void FlightStep();
    void Steer(Course& course);
    void TurnAboutIfBehind(Vec3 way);
    void Coast(Course& course);
    void ShowFlying(const Course& course, bool turbo);
    void SkimSea(float speed);
    void LandIfTouching(const Course& course, float dive);

    void ScratchWalls();
    bool TouchesWall(bool right);
    void KeepInTunnel();
    bool BurstsOutOfHouse() const;
    float Descent(float range) const;
    void TurnTowards(Quat rotation, float factor);

    float _throttle = 0;            // 0..1
    float _wantedSpeed = 0;         // m/s
    float _hoverRamp = 1;           // 0..1: out of flight he begins to hover gently
    float _autoLevitate = 0;        // upward; it wears off by 1 a second
    Vec3 _hovers{0};                // m/s
    double _noSuddenTurnUntil = 0;  // game time
    double _burstsOutUntil = 0;     // game time
    Hit _sideHit;
    bool _wallWasRight = false;
    bool _dives = false, _plunges = false;  // towards the sea, and into it
    bool _turboSpent = false;               // all his energy went into it
};

}  // namespace game
