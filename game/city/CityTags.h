#pragma once
#include "engine/core/Enum.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/StaticRendererType.h"

namespace game {

/// What content marks for the city to take in when the game begins. Everything else in the scene stays as it is.
struct CityTags {
    /// A prop of that kind: its place, turn and scale are kept, the object itself goes.
    static constexpr Name Of(StaticRendererType kind) { return Name(EnumName(kind)); }

    static constexpr Name Building = GameConstants::BUILDING_TAG;
    static constexpr Name TrafficPoint = "TrafficPoint";  ///< Where a car may be parked.
    static constexpr Name BirdPoint = "BirdPoint";        ///< Where birds may sit.
    static constexpr Name RoofObject = "RoofObject";      ///< Goes where the building below it goes.
    static constexpr Name DataObject = "DataObject";      ///< Only there while its chunk is seen from close by.
};

}  // namespace game
