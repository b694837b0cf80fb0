#pragma once
#include "game/city/TavroWaypoint.h"

namespace game {

/// Steers a boat along a path of the water.
class AIBoatController : public DispatchedBehaviour {
public:
    /// `currentIndex`: the point to head for.
    void SetWaypoint(const Ref<TavroWaypoint>& waypoint, int currentIndex) {}
};

}  // namespace game
