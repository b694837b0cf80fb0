#pragma once
#include "game/foundation/chance/IntervalTimer.h"

namespace game {

/// How often those who fight the hero think, in seconds.
struct HeatConstants {
    static inline IntervalTimer HEAT_UPDATE{1};
    static constexpr float DRONE_INTERVAL = 1, MECH_INTERVAL = 1, PATROLSHIP_INTERVAL = 2;
};

}  // namespace game
