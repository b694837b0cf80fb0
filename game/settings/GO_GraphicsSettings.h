#pragma once
#include "engine/core/Maths.h"
#include "engine/platform/Preferences.h"
#include "game/settings/GO_SettingsPage.h"

namespace game {

/// The page of options for how much the picture may cost.
class GO_GraphicsSettings {
public:
    static constexpr const char* PAGE_KEY = "GRAPHICS";

    static int Get_AntiAliasingIndex() { return RoundToInt(Stored("ANTI_ALIASING")); }  ///< Off, FXAA, SMAA, TAA.
    static bool Get_AmbientOcclusionEnabled() { return RoundToInt(Stored("AMBIENT_OCCLUSION")) == 1; }
    static bool Get_BloomEnabled() { return RoundToInt(Stored("BLOOM")) == 1; }
    static float Get_MotionBlurValue() { return Stored("MOTION_BLUR"); }  ///< 0..1

private:
    static float Stored(std::string_view key) {
        return Preferences::Float(GO_SettingsPage::SaveKeyOf(PAGE_KEY, key), 0);
    }
};

}  // namespace game
