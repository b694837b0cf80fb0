/*
 * Turns option values into settings of the image effects on the same object, and steers the bloom
 * threshold by the measured brightness of the picture. OnCreated looks the effects up, OnStarted
 * pulls the options once, and a setter whose effect is missing does nothing. While bloom is on,
 * updates request a reading of the enhancer's adaptation target now and then; the reply comes
 * through a callback and stays in `_luminance` for later frames. Adaptive exposure runs apart from
 * this, as a routine that blends one weight of the enhancer.
 */
#include "game/view/effects/CameraEffectsManager.h"

#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/effects/AntiAliasing.h"
#include "engine/render/effects/Bloom.h"
#include "engine/render/effects/MotionBlur.h"
#include "engine/render/effects/Sharpen.h"
#include "engine/render/effects/Upscaler.h"
#include "game/cinematics/CamBloom.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/settings/GO_DisplaySettings.h"
#include "game/settings/GO_GraphicsSettings.h"
#include "game/view/effects/TAVROGraphicsEnhancer.h"

#include <glm/gtc/packing.hpp>

#include <array>
#include <cmath>
#include <cstring>

namespace game {

void CameraEffectsManager::OnCreated() {
    if (IsSurplus()) return Destroy(Ref<Component>(this));
    _camera = Object()->Get<Camera>();
    _antiAliasing = Object()->Get<AntiAliasing>();
    _bloom = Object()->Get<Bloom>();
    _motionBlur = Object()->Get<MotionBlur>();
    _sharpness = Object()->Get<Sharpen>();
    _upscaler = Object()->Get<Upscaler>();
    _graphicsEnhancer = Object()->Get<TAVROGraphicsEnhancer>();
}

void CameraEffectsManager::OnStarted() { PullFromOptions(); }

// ---- options ----

void CameraEffectsManager::SetAntiAliasing(int index) {
    using Method = AntiAliasing::Method;
    constexpr std::array Methods{Method::None, Method::Fxaa, Method::Smaa, Method::Taa};
    if (!_antiAliasing) return;
    // An index outside the list switches it off: 2 gives SMAA, while -1 and 4 both give None.
    _antiAliasing->Kind = index >= 0 && index < int(Methods.size()) ? Methods[size_t(index)] : Method::None;
}

void CameraEffectsManager::SetBloom(bool enabled) {
    if (!_bloom) return;
    // Must come before the threshold is updated, since UpdateBloomThreshold returns at once for a
    // bloom that is off.
    _bloom->SetEnabled(enabled);
    UpdateBloomThreshold(true);
}

void CameraEffectsManager::SetMotionBlur(float value) {
    if (!_motionBlur) return;
    _motionBlur->SetEnabled(value > 0);
    // With the default range, 0.5 gives 45 + 0.5 * 225 = 157.5 degrees.
    _motionBlur->ShutterAngle = LerpValue(MotionBlurShutterRange, value);
}

void CameraEffectsManager::SetBrightness(float value) {
    if (_graphicsEnhancer) _graphicsEnhancer->SetInternalBrightness(LerpValue(BrightnessMinMax, value));
}
void CameraEffectsManager::SetContrast(float value) {
    if (_graphicsEnhancer) _graphicsEnhancer->SetInternalContrast(LerpValue(ContrastMinMax, value));
}
void CameraEffectsManager::SetSaturation(float value) {
    if (_graphicsEnhancer) _graphicsEnhancer->SetInternalSaturation(LerpValue(SaturationMinMax, value));
}

void CameraEffectsManager::SetSharpness(float value) {
    if (!_sharpness) return;
    _sharpness->SetEnabled(value > 0);
    _sharpness->Strength = LerpValue(SharpnessMinMax, value);
}

void CameraEffectsManager::SetUpscaler(int index) {
    constexpr int Off = -1, Highest = 6;
    if (!_upscaler) return;
    // Anything below 1 is off and anything above 6 counts as 6.
    _upscaler->SetQuality(index < 1 ? Off : std::min(index, Highest));
    _upscaler->SetEnabled(index >= 1);
}

void CameraEffectsManager::SetDrawDistance(float metres) { _camera->Far = metres; }

void CameraEffectsManager::PullFromOptions() {
    SetAntiAliasing(GO_GraphicsSettings::Get_AntiAliasingIndex());
    SetAmbientOcclusion(GO_GraphicsSettings::Get_AmbientOcclusionEnabled());
    SetBloom(GO_GraphicsSettings::Get_BloomEnabled());
    SetMotionBlur(GO_GraphicsSettings::Get_MotionBlurValue());
    SetBrightness(GO_DisplaySettings::Get_BrightnessValue());
    SetContrast(GO_DisplaySettings::Get_ContrastValue());
    SetSaturation(GO_DisplaySettings::Get_SaturationValue());
    SetSharpness(GO_DisplaySettings::Get_SharpnessValue());
    SetUpscaler(GO_DisplaySettings::Get_UpscalerValue());
}

// ---- what shines ----

void CameraEffectsManager::UpdateBloomThreshold(bool immediate) {
    if (!_bloom || !_bloom->IsEnabled()) return;
    if (CamBloom::IsOverriding) {
        _smoothedThreshold = _bloom->Threshold;  // goes on from what the sequence leaves
        return;
    }
    RequestLuminance();
    if (!_luminance) {
        // The threshold on the bloom stays as it is. Forgetting the smoothed one makes the next
        // known brightness apply at once instead of gliding from a stale value.
        _smoothedThreshold.reset();
        return;
    }
    float threshold = LuminanceToThreshold(*_luminance);
    // The share depends on the time passed, so the glide is equally fast at any frame rate: after
    // 0.75 s, 1 - exp(-1) or about 63% of a change is done. Without an earlier value, or with a
    // smoothing of 0, the new threshold applies directly, and the division is never by 0.
    if (!immediate && _smoothedThreshold && BloomThresholdSmoothing > 0)
        threshold =
            Lerp(*_smoothedThreshold, threshold, 1 - std::exp(-Time::UnscaledDelta() / BloomThresholdSmoothing));
    _smoothedThreshold = _bloom->Threshold = threshold;
}

float CameraEffectsManager::LuminanceToThreshold(float luminance) const {
    // Sorted, so the luminance range may be given either way round. By default 0.625 lies halfway
    // between 0.05 and 1.2 and gives a threshold of 1.1.
    const auto [low, high] = std::minmax(BloomLuminanceRange.x, BloomLuminanceRange.y);
    return LerpValue(BloomThresholdRange, InverseLerp(low, high, luminance));
}

/// The answer comes some frames later; until then the last one holds.
void CameraEffectsManager::RequestLuminance() {
    constexpr float ShortestInterval = 0.03f;
    if (!BloomFromScreenLuminance || !_graphicsEnhancer || !_graphicsEnhancer->AdaptationActive()) {
        // Drops the old reading, so that SceneLuminance reports -1 rather than a brightness that
        // no longer holds.
        _luminance.reset();
        return;
    }
    // Only one reading is under way at a time, however long the reply takes; the interval counts
    // from the request, not from the reply.
    if (_isReading || Time::UnscaledNow() < _nextReading) return;
    _nextReading = Time::UnscaledNow() + std::max(BloomLuminanceInterval, ShortestInterval);
    _isReading = true;
    Drawing::Read(_graphicsEnhancer->AdaptationTarget(),
                  [self = Ref<CameraEffectsManager>(this)](std::span<const std::byte> pixel) {
        // The manager may be gone by the time the reply arrives, hence the Ref and not a bare
        // `this`.
        if (self) self->ReadLuminance(pixel);
    });
}

void CameraEffectsManager::ReadLuminance(std::span<const std::byte> pixel) {
    // Cleared before anything can return, or a reply without usable data would block all further
    // readings.
    _isReading = false;
    _luminance.reset();
    uint16_t half;
    if (pixel.size() < sizeof half) return;
    // Copied rather than cast, because a span of bytes promises no alignment for a 16-bit number.
    std::memcpy(&half, pixel.data(), sizeof half);
    const float luminance = glm::unpackHalf1x16(half);
    if (std::isfinite(luminance) && luminance >= 0) _luminance = luminance;
}

// ---- getting used to bright and dark ----

void CameraEffectsManager::SetAdaptiveExposure(bool enable, float duration) {
    if (!Instance() || !Instance()->_graphicsEnhancer) return;
    // A blend still running would go on writing its own weight against the new one.
    Instance()->_exposureBlend.Stop();
    const float target = enable ? 1 : 0;
    if (duration > 0 && Instance()->IsActiveAndEnabled())
        Instance()->StartRoutine(Instance()->_exposureBlend, Instance()->BlendExposure(target, duration));
    else
        Instance()->_graphicsEnhancer->SetInternalAdaptiveExposureWeight(target);
}

Routine CameraEffectsManager::BlendExposure(float target, float duration) {
    // Starts from the present weight, so a blend that interrupts another goes on without a jump. A
    // duration of 0 would skip the loop and set nothing, which is why SetAdaptiveExposure writes
    // the weight itself in that case.
    const float start = _graphicsEnhancer->InternalAdaptiveExposureWeight();
    for (float elapsed = 0; elapsed < duration;) {
        elapsed += Time::UnscaledDelta();
        _graphicsEnhancer->SetInternalAdaptiveExposureWeight(Lerp(start, target, elapsed / duration));
        co_await NextFrame();
    }
}

}  // namespace game
