#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// The menu that the game stops for.
class PauseMenuManager : public DispatchedBehaviour {
public:
    static void SetTimeOfDayAvailable(bool available) {}  ///< The player may choose the hour.
    static void SetPause(bool pause, bool instant) {}
    bool isInMapView = false;  ///< Its page with the map is open.
};

}  // namespace game
