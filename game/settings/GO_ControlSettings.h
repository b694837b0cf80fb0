#pragma once
#include "game/Game.h"

namespace game {

/// The page of options for the controls.
class GO_ControlSettings {
public:
    static float Get_SensitivityValue() { return 1; }  ///< Of looking around; 1 until the player has changed it.
};

}  // namespace game
