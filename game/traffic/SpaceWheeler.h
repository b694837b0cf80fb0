#pragma once
#include "game/city/TavroWaypoint.h"

namespace game {

/// A craft in orbit.
class SpaceWheeler : public DispatchedBehaviour {
public:
    void SetWaypoint(const Ref<TavroWaypoint>& path, int targetIndex) {}
    void StartFade(bool fadeIn) {}  ///< Out: it destroys itself at the end.
};

}  // namespace game
