#pragma once
#include "engine/core/Fresh.h"
#include "game/settings/GO_SettingsPage.h"

namespace game {

/// The page of options for the colours of the picture, how finely it is drawn, and how often.
class GO_DisplaySettings : public GO_SettingsPage {
public:
    static constexpr const char* PAGE_KEY = "DISPLAY";
    static constexpr int PRESET_DEFAULT = 0, PRESET_CUSTOM = 4, UPSCALER_BALANCED = 4;
    static constexpr int DEFAULT_RESOLUTION = 65, MIN_RESOLUTION = 30, MAX_RESOLUTION = 100;  ///< Percent.
    static constexpr int FRAME_RATE_AUTO = 3;  ///< As often as the display shows a new picture.
    static constexpr OptionKey PRESET{"PRESET", PRESET_DEFAULT}, BRIGHTNESS{"BRIGHTNESS", 0.5f, 0, 2},
        CONTRAST{"CONTRAST", 0.3f, 0, 2}, SATURATION{"SATURATION", 0.8f, 0.5f, 2}, SHARPNESS{"SHARPNESS", 0, 0, 1},
        RESOLUTION{"RESOLUTION", DEFAULT_RESOLUTION, MIN_RESOLUTION, MAX_RESOLUTION, 5},
        UPSCALER{"UPSCALER", UPSCALER_BALANCED}, FRAME_RATE{"FRAME_RATE", FRAME_RATE_AUTO};

    std::shared_ptr<GO_OptionText> Preset, Brightness, Contrast, Saturation, Sharpness, Resolution, Upscaler,
        FrameRate;  ///< Set in content.

    static float Get_BrightnessValue() { return Read(PAGE_KEY, BRIGHTNESS); }
    static float Get_ContrastValue() { return Read(PAGE_KEY, CONTRAST); }
    static float Get_SaturationValue() { return Read(PAGE_KEY, SATURATION); }
    static float Get_SharpnessValue() { return Read(PAGE_KEY, SHARPNESS); }
    static int Get_UpscalerValue();
    static int Get_FrameRateIndex();
    static int Get_FrameRateValue();   ///< 0: the display's own.
    static int Get_ResolutionValue();  ///< Percent.

    static void ApplyResolution(float percent);  ///< Of the 3D picture; words stay sharp.
    static void ApplyFrameRate(int index);
    static void RestoreFrameRate() { ApplyFrameRate(Get_FrameRateIndex()); }

    int PresetIndex() { return GetIndex(PRESET); }
    float BrightnessValue() { return GetValue(BRIGHTNESS); }
    float ContrastValue() { return GetValue(CONTRAST); }
    float SaturationValue() { return GetValue(SATURATION); }
    float SharpnessValue() { return GetValue(SHARPNESS); }
    float ResolutionScale() { return GetValue(RESOLUTION) / 100; }
    int UpscalerIndex() { return GetIndex(UPSCALER); }
    int TargetFrameRate();

    std::string PageKey() const override { return PAGE_KEY; }
    void Load() override;
    void RevertToDefault() override;  ///< To what a first start chooses for this machine.

private:
    void FitMachine();
    void BuildOptions() override;
    void AddColour(const OptionKey& option, std::shared_ptr<GO_OptionText> text, Delegate<void(float)> apply);
    void ApplyPreset(int index);
    void MarkCustom();

    Fresh<bool> _isApplyingPreset{false};
};

}  // namespace game
