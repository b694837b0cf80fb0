#pragma once
#include "engine/core/Maths.h"
#include "engine/platform/Preferences.h"
#include "game/population/CityProfiles.h"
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

    // How much life there is in the city, by the levels of two options.
    static constexpr CITY_POPULATION_PROFILE POPULATION_Profile[] = {{15, 4}, {20, 5}, {25, 6}, {35, 8}};
    static constexpr CITY_TRAFFIC_PROFILE VEHICLE_Profile[] = {
        {10, 2, 3, 4, 0}, {18, 3, 4, 7, 1}, {23, 5, 5, 10, 2}, {30, 6, 6, 12, 3}};
    static const CITY_POPULATION_PROFILE& Get_PopulationProfile() {
        return POPULATION_Profile[std::clamp(RoundToInt(Stored("POPULATION_DENSITY", 1)), 0, 3)];
    }
    static const CITY_TRAFFIC_PROFILE& Get_VehicleProfile() {
        return VEHICLE_Profile[std::clamp(RoundToInt(Stored("VEHICLE_DENSITY", 1)), 0, 3)];
    }

private:
    static float Stored(std::string_view key, float byDefault = 0) {
        return Preferences::Float(GO_SettingsPage::SaveKeyOf(PAGE_KEY, key), byDefault);
    }
};

}  // namespace game
