/*
 * Fills the page with four sliders, three of which call GameplayHUD and one the InputManager when
 * their value is applied.
 */
#include "game/settings/GO_ControlSettings.h"

#include "game/foundation/control/InputManager.h"
#include "game/hud/GameplayHUD.h"

namespace game {

void GO_ControlSettings::BuildOptions() {
    // The factor 100 is for the shown text: a stored 0.85 reads as 85 percent.
    AddSlider(
        HUD_SIZE, HudSize, [](float) { GameplayHUD::ApplyHudSize(); }, 100, GO_Option::Percent, GO_Option::WholeNumber);
    AddSlider(
        CONTROL_SIZE, ControlSize, [](float) { GameplayHUD::ApplyControlSize(); }, 1, GO_Option::Times);
    AddSlider(
        CONTROLS_OPACITY, ControlsOpacity, [](float) { GameplayHUD::ApplyControlsOpacity(); }, 100, GO_Option::Percent,
        GO_Option::WholeNumber);
    AddSlider(SENSITIVITY, Sensitivity, &InputManager::SetLookSensitivity, 1, GO_Option::Times, GO_Option::OneDecimal);
}

}  // namespace game
