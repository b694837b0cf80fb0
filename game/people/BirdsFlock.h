#pragma once
#include "game/city/TavroWaypoint.h"

namespace game {

/// A few birds that sit somewhere or fly along a path, and are gone when somebody comes near.
class BirdsFlock : public DispatchedBehaviour {
public:
    enum class Kind { Ground, Flying };

    void CreateInsances(Kind type) {}
    void SetWaypoint(const Ref<TavroWaypoint>& waypoint, int index) {}
    void Scare() {}
    void DestroyMe() {}
};

}  // namespace game
