#pragma once
#include "game/city/TavroWaypoint.h"

namespace game {

/// Flies a plane or helicopter along a path of the air.
class AIAirController : public DispatchedBehaviour {
public:
    /// `currentIndex`: the point to head for.
    void SetWaypoint(const Ref<TavroWaypoint>& waypoint, int currentIndex) {}
};

}  // namespace game
