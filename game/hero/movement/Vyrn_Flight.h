#pragma once
#include "game/foundation/assets/LayerDatabase.h"
#include "game/hero/VyrnState.h"

namespace game {

/// The hero in the air: floating wherever the stick points, and flying where the player looks.
class Vyrn_Flight : public Part {
public:
    LayerSelector FlightHitMask{"FlightWalls"};  ///< Walls that he slides along.
    float HoverSpeed = 14;                       ///< m/s
    Vec2 FlightSpeed{20, 60};                    ///< m/s at the start and at full throttle; turbo doubles them.
    float FlightAcceleration = 0.9f;             ///< Throttle per second.
    float FlightRotation = 5;                    ///< How closely he follows the view, per second.
    Vec2 FlightCheckDistanceRadius{2.5f, 0.5f};  ///< Metres ahead in which he meets things.
    LayerSelector FlightCheckMask{"FlightFront"};

    void Initialize(Ref<VyrnController> controller) {}
    void UpdateState(VyrnState::State state) {}
    void SetCutsceneMode(bool on) {}

    void ForceHover() {}                ///< Stops in the air.
    void SuddenFlightAcceleration() {}  ///< Full throttle at once.
    void DontSuddenTurnFor(float seconds) {}
    void AutoHoverLevatate(float lift) {}  ///< Rises by itself for a moment.
};

}  // namespace game
