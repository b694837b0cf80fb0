#pragma once
#include "game/city/TavroWaypoint.h"

namespace game {

/// Drives a car, truck or bike along a path of the streets.
class AIVehicleController : public DispatchedBehaviour {
public:
    /// `currentIndex`: the point to head for.
    void SetWaypoint(const Ref<TavroWaypoint>& waypoint, int currentIndex) {}
};

}  // namespace game
