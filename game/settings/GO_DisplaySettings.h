#pragma once
#include "engine/core/Maths.h"
#include "engine/platform/FrameRate.h"
#include "engine/platform/Preferences.h"
#include "engine/render/Rendering.h"
#include "game/settings/GO_SettingsPage.h"

#include <algorithm>

namespace game {

/// The page of options for colours and size of the picture.
class GO_DisplaySettings {
public:
    static constexpr const char* PAGE_KEY = "DISPLAY";

    static float Get_BrightnessValue() { return Stored("BRIGHTNESS", 0.5f); }
    static float Get_ContrastValue() { return Stored("CONTRAST", 0.3f); }
    static float Get_SaturationValue() { return Stored("SATURATION", 0.8f); }
    static float Get_SharpnessValue() { return Stored("SHARPNESS", 0); }
    /// Whoever has a graphics card begins with all pixels and smooth edges.
    static int Get_UpscalerValue() { return RoundToInt(Stored("UPSCALER", Rendering::IsSoftware() ? 4 : 1)); }

    static int Get_FrameRateIndex() { return std::clamp(RoundToInt(Stored("FRAME_RATE", 1)), 0, 2); }
    static void ApplyFrameRate(int index) { FrameRate::Limit = FrameRates[std::clamp(index, 0, 2)]; }
    static void RestoreFrameRate() { ApplyFrameRate(Get_FrameRateIndex()); }

private:
    static constexpr int FrameRates[] = {30, 45, 60};

    static float Stored(std::string_view key, float fallback) {
        return Preferences::Float(GO_SettingsPage::SaveKeyOf(PAGE_KEY, key), fallback);
    }
};

}  // namespace game
