#pragma once
#include "game/Game.h"

#include <cstdint>

namespace game {

/// How much life there may be at once, by kind.
struct CITY_POPULATION_PROFILE {
    int32_t PED, BIRDS;
};
struct CITY_TRAFFIC_PROFILE {
    int32_t LAND, AIR, WATER, SPACE, RUNWAY;
};

}  // namespace game
