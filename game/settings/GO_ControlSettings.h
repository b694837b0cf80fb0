#pragma once
#include "game/Game.h"

namespace game {

/// The page of options for the controls.
class GO_ControlSettings {
public:
    static float Get_SensitivityValue() { return 1; }      ///< Of looking around; 1 until the player has changed it.
    static float Get_ControlsOpacityValue() { return 1; }  ///< Of the buttons on the screen, 0..1.
    static float Get_ControlSizeValue() { return 1; }      ///< Their scale.
};

}  // namespace game
