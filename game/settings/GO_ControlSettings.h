#pragma once
#include "game/settings/GO_SettingsPage.h"

namespace game {

/// The page of options for the controls and the size of what lies over the game.
class GO_ControlSettings : public GO_SettingsPage {
public:
    static constexpr const char* PAGE_KEY = "CONTROLS";
    static constexpr OptionKey HUD_SIZE{"HUD_SIZE", 1, 0.3f, 1.5f, 0.05f},
        CONTROL_SIZE{"CONTROL_SIZE", 1, 0.7f, 1.5f, 0.05f}, CONTROLS_OPACITY{"CONTROLS_OPACITY", 1, 0, 1, 0.05f},
        SENSITIVITY{"SENSITIVITY", 1, 0.5f, 4, 0.1f};

    std::shared_ptr<GO_OptionText> HudSize, ControlSize, ControlsOpacity, Sensitivity;  ///< Set in content.

    static float Get_SensitivityValue() { return Read(PAGE_KEY, SENSITIVITY); }           ///< Of looking around.
    static float Get_ControlsOpacityValue() { return Read(PAGE_KEY, CONTROLS_OPACITY); }  ///< Of buttons on the screen.
    static float Get_ControlSizeValue() { return Read(PAGE_KEY, CONTROL_SIZE); }          ///< Their scale.
    static float Get_HudSizeValue() { return Read(PAGE_KEY, HUD_SIZE); }                  ///< That of everything.

    float HudSizeValue() { return GetValue(HUD_SIZE); }
    float ControlSizeValue() { return GetValue(CONTROL_SIZE); }
    float ControlsOpacityValue() { return GetValue(CONTROLS_OPACITY); }
    float SensitivityValue() { return GetValue(SENSITIVITY); }

    std::string PageKey() const override { return PAGE_KEY; }

private:
    void BuildOptions() override;
};

}  // namespace game
