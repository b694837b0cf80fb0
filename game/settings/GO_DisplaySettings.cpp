/*
 * Builds the display page and turns its options into camera effects, a render scale and a frame
 * limit. Static readers work from the stored values and need no page. A colour preset writes
 * brightness, contrast and saturation together, and changing one of these by hand switches the
 * preset to custom; a shared flag keeps the two directions from setting each other off. Loading
 * and reverting run the base page first and then fit resolution and upscaler to the machine.
 */
#include "game/settings/GO_DisplaySettings.h"

#include "engine/core/Maths.h"
#include "engine/core/Text.h"
#include "engine/platform/FrameRate.h"
#include "engine/platform/Preferences.h"
#include "engine/render/Quality.h"
#include "engine/render/Rendering.h"
#include "game/settings/GameOptionLabels.h"
#include "game/view/effects/CameraEffectsManager.h"

#include <algorithm>

namespace game {

namespace {

/// In the order of `OptionChoiceLists::DisplayPreset`; a picture that the player has mixed himself has no row.
struct Colours {
    float Brightness, Contrast, Saturation;
};
constexpr Colours Presets[] = {{0.5f, 0.3f, 0.8f}, {0.7f, 0.2f, 0.8f}, {0.6f, 0.2f, 1.5f}, {0.5f, 0.5f, 0.7f}};

// The last entry, at FRAME_RATE_AUTO, is 0 and means the display's own rate. The clamp in
// FrameRateAt relies on that constant being the last index.
constexpr int FrameRates[] = {30, 45, 60, 0};
int FrameRateAt(int index) { return FrameRates[std::clamp(index, 0, GO_DisplaySettings::FRAME_RATE_AUTO)]; }

/// Hands a value on if the scene has a camera for it.
template <auto Operation, class T>
Delegate<void(T)> ToCamera() {
    // The camera effects are looked up at each call and not kept, so the delegate holds nothing
    // that could go stale.
    return [](T value) {
        if (const Ref<CameraEffectsManager> effects = CameraEffectsManager::Instance())
            (effects.Raw()->*Operation)(value);
    };
}

}  // namespace

// ---- what others read ----

int GO_DisplaySettings::Get_UpscalerValue() { return RoundToInt(Read(PAGE_KEY, UPSCALER)); }
int GO_DisplaySettings::Get_FrameRateIndex() {
    return std::clamp(RoundToInt(Read(PAGE_KEY, FRAME_RATE)), 0, FRAME_RATE_AUTO);
}
int GO_DisplaySettings::Get_FrameRateValue() { return FrameRateAt(Get_FrameRateIndex()); }
int GO_DisplaySettings::Get_ResolutionValue() {
    return std::clamp(RoundToInt(Read(PAGE_KEY, RESOLUTION)), MIN_RESOLUTION, MAX_RESOLUTION);
}
int GO_DisplaySettings::TargetFrameRate() { return FrameRateAt(GetIndex(FRAME_RATE)); }

void GO_DisplaySettings::ApplyResolution(float percent) {
    // Percent becomes a factor: 65 gives 0.65, while 20 is first raised to 30 and gives 0.3.
    engine::Quality::Current.RenderScale = float(std::clamp(RoundToInt(percent), MIN_RESOLUTION, MAX_RESOLUTION)) / 100;
}
void GO_DisplaySettings::ApplyFrameRate(int index) { engine::FrameRate::Limit = FrameRateAt(index); }

// ---- the page ----

void GO_DisplaySettings::BuildOptions() {
    using Effects = CameraEffectsManager;
    AddChoice(PRESET, Preset, OptionChoiceLists::DisplayPreset).OnUserChanged = {
        this, [this](GO_Option& preset) { ApplyPreset(preset.Index()); }};
    AddColour(BRIGHTNESS, Brightness, ToCamera<&Effects::SetBrightness, float>());
    AddColour(CONTRAST, Contrast, ToCamera<&Effects::SetContrast, float>());
    AddColour(SATURATION, Saturation, ToCamera<&Effects::SetSaturation, float>());
    AddSeparator();
    AddSlider(SHARPNESS, Sharpness, ToCamera<&Effects::SetSharpness, float>());
    AddSeparator();
    AddSlider(RESOLUTION, Resolution, &ApplyResolution, 1, GO_Option::Percent, GO_Option::WholeNumber);
    AddChoice(UPSCALER, Upscaler, OptionChoiceLists::Upscaler, ToCamera<&Effects::SetUpscaler, int>());
    AddChoice(FRAME_RATE, FrameRate, OptionChoiceLists::FrameRate, &ApplyFrameRate).ValueTextOverride =
        [](GO_Option& rate) {
        const std::shared_ptr<GameOptionLabels> labels = GameOptionLabels::Data();
        // Index 1 shows 45; auto yields 0, which counts as false, and falls through to the word
        // for it.
        if (const int frames = FrameRateAt(rate.Index())) return Concat(frames);
        return labels ? labels->GetText(OptionChoice::Auto) : GameOptionLabels::DefaultTextOf(OptionChoice::Auto);
    };
}

void GO_DisplaySettings::AddColour(const OptionKey& option, std::shared_ptr<GO_OptionText> text,
                                   Delegate<void(float)> apply) {
    AddSlider(option, std::move(text), std::move(apply)).OnUserChanged = {this, [this](GO_Option&) { MarkCustom(); }};
}

void GO_DisplaySettings::ApplyPreset(int index) {
    // Custom is 4 and the table has four rows, so choosing it returns here and keeps the colours
    // as they are.
    if (index < 0 || index >= int(std::size(Presets))) return;
    const Colours& colours = Presets[index];
    // While this is set MarkCustom does nothing; otherwise the first colour written could turn the
    // chosen preset into custom.
    _isApplyingPreset = true;
    Find(BRIGHTNESS)->SetValue(colours.Brightness, false, true);
    Find(CONTRAST)->SetValue(colours.Contrast, false, true);
    Find(SATURATION)->SetValue(colours.Saturation, false, true);
    _isApplyingPreset = false;
}

void GO_DisplaySettings::MarkCustom() {
    if (!_isApplyingPreset && GetIndex(PRESET) != PRESET_CUSTOM) Find(PRESET)->SetIndex(PRESET_CUSTOM, false, true);
}

void GO_DisplaySettings::Load() {
    GO_SettingsPage::Load();
    // A stored resolution, whatever its value, counts as already chosen and stops the fitting.
    if (!Preferences::Has(SaveKeyOf(PAGE_KEY, RESOLUTION))) FitMachine();
}

void GO_DisplaySettings::RevertToDefault() {
    GO_SettingsPage::RevertToDefault();
    // The base puts back the fixed defaults, so the fitting has to follow it, and applying comes
    // last to cover both.
    FitMachine();
    ApplyChanges();
}

/// Whoever has a graphics card begins with all pixels and smooth edges.
void GO_DisplaySettings::FitMachine() {
    constexpr int NativeAA = 1;
    // Software rendering keeps the defaults, 65 percent and UPSCALER_BALANCED.
    if (engine::Rendering::IsSoftware()) return;
    Find(RESOLUTION)->SetValue(MAX_RESOLUTION);
    Find(UPSCALER)->SetIndex(NativeAA);
}

}  // namespace game
