#pragma once
#include "engine/core/Maths.h"
#include "engine/platform/Preferences.h"
#include "game/settings/GO_SettingsPage.h"

#include <algorithm>

namespace game {

/// The page of options for how much the picture may cost.
class GO_GraphicsSettings {
public:
    static constexpr const char* PAGE_KEY = "GRAPHICS";
    static constexpr float LODUpdateIntervals[] = {0.03f, 0.02f, 0};  ///< Low, medium, high.

    static int Get_AntiAliasingIndex() { return RoundToInt(Stored("ANTI_ALIASING")); }  ///< Off, FXAA, SMAA, TAA.
    static bool Get_AmbientOcclusionEnabled() { return RoundToInt(Stored("AMBIENT_OCCLUSION")) == 1; }
    static bool Get_InteriorPopulationEnabled() { return RoundToInt(Stored("INTERIOR_POPULATION")) == 1; }
    static bool Get_BloomEnabled() { return RoundToInt(Stored("BLOOM")) == 1; }
    static float Get_MotionBlurValue() { return Stored("MOTION_BLUR"); }  ///< 0..1
    /// Seconds between two looks at the distances of all that moves.
    static float Get_LODUpdateInterval() {
        return LODUpdateIntervals[std::clamp(RoundToInt(Stored("LOD_UPDATE_RATE", 1)), 0, 2)];
    }

private:
    static float Stored(std::string_view key, float byDefault = 0) {
        return Preferences::Float(GO_SettingsPage::SaveKeyOf(PAGE_KEY, key), byDefault);
    }
};

}  // namespace game
