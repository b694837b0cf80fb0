#pragma once
#include "engine/core/Fresh.h"
#include "engine/render/ImageEffect.h"
#include "engine/render/Material.h"
#include "engine/scene/Component.h"
#include "game/view/effects/GESettings.h"

#include <optional>

namespace game {

/// Gives the picture its colours: exposure, tones, contrast, vignette. The last effect of the game's camera. Without a
/// profile it leaves them to the engine.
class TAVROGraphicsEnhancer : public Component, public ImageEffect {
public:
    std::shared_ptr<GraphicsEnhancerProfile> profile;

    /// The profile's settings, which may be changed here for the while that the profile stays as it is.
    GESettings& Current();
    void SetBrightness(float value) { Current().Brightness = value; }
    void SetContrast(float value) { Current().Contrast = value; }
    void SetSaturation(float value) { Current().Saturation = value; }
    void SetVignetteIntensity(float intensity) { Current().vignetteIntensity = intensity; }
    void SetBlackAndWhiteFilter(bool on) { Current().blackAndWhiteFilter = on; }
    void SetBrightnessPulse(float pulse) { _brightnessPulse = pulse; }
    void ReloadSettings();

    // What the player's options add, −1..1.
    float InternalContrast() const { return _internalContrast; }
    float InternalSaturation() const { return _internalSaturation; }
    float InternalBrightness() const { return _internalBrightness; }
    bool InternalBlackAndWhite() const { return _internalBlackAndWhite; }
    void SetInternalContrast(float value) { _internalContrast = glm::clamp(value, -1.f, 1.f); }
    void SetInternalSaturation(float value) { _internalSaturation = glm::clamp(value, -1.f, 1.f); }
    void SetInternalBrightness(float value) { _internalBrightness = glm::clamp(value, -1.f, 1.f); }
    void SetInternalBlackAndWhite(bool on) { _internalBlackAndWhite = on; }
    void ResetInternal();

    /// How much the eye gets used to bright and dark, 0..1.
    float InternalAdaptiveExposureWeight() const { return _adaptiveWeight; }
    void SetInternalAdaptiveExposureWeight(float weight) { _adaptiveWeight = Clamp01(weight); }

    // With everything that is added to them.
    float FinalContrast();
    float FinalSaturation();
    float FinalBrightness();

    bool AdaptationActive();
    /// One pixel: how bright the picture is to the eye. Halves; the first one counts.
    const std::shared_ptr<RenderTarget>& AdaptationTarget() const { return *_adaptation; }
    int PushedCount() const { return _pushedCount; }  ///< How often the colours have changed.

    int Place() const override { return Order::Colors; }
    bool IsIdle() const override { return !profile; }
    bool MapsTones() const override { return bool(profile); }
    void Draw(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) override;

private:
    /// What the shader was told last.
    struct Look {
        GESettings Settings;
        float Contrast = 0, Saturation = 0, Brightness = 0;
        bool IsBlackAndWhite = false;
        bool operator==(const Look&) const = default;
    };

    void OnEnabled() override { ReloadSettings(); }
    void OnDisabled() override;
    void ApplyLook();
    void Adapt(const std::shared_ptr<RenderTarget>& source);

    GESettings _settings;
    std::shared_ptr<GraphicsEnhancerProfile> _settingsOf;
    int _version = -1;

    float _internalContrast = 0, _internalSaturation = 0, _internalBrightness = 0, _brightnessPulse = 0;
    bool _internalBlackAndWhite = false;
    float _adaptiveWeight = 1;
    float _sinceLook = 0;  // seconds

    Fresh<std::shared_ptr<Material>> _material;
    Fresh<std::shared_ptr<RenderTarget>> _adaptation;
    Fresh<std::optional<Look>> _applied;
    int _pushedCount = 0;
};

}  // namespace game
