/*
 * Colours the picture through one material, fed from a working copy of the profile's settings plus
 * the player's options and a pulse. With auto exposure on, Draw first lets Adapt measure the
 * source and blend the result into a one-pixel target that outlives the frame. ApplyLook then
 * hands over the look if it has changed, and one fill writes the target. Both helpers need the
 * material that Draw makes beforehand.
 */
#include "game/view/effects/TAVROGraphicsEnhancer.h"

#include "engine/core/Time.h"
#include "engine/render/Drawing.h"

#include <algorithm>
#include <cmath>

namespace game {

namespace {

enum Pass { ColorsOfAdaptedEye, Luminance, AdaptEye, Colors };  // as in the shader

}  // namespace

// Copies the settings anew when the profile is another one or its version has changed; what the
// setters changed is lost then. Without a profile the last copy stays in use.
GESettings& TAVROGraphicsEnhancer::Current() {
    if (profile && (_settingsOf != profile || _version != profile->version)) {
        _settings = profile->settings;
        _settingsOf = profile;
        _version = profile->version;
    }
    return _settings;
}

// Forgetting the source makes Current copy again even at the same version, which drops changes
// made here.
void TAVROGraphicsEnhancer::ReloadSettings() {
    _settingsOf = nullptr;
    Current();
}

void TAVROGraphicsEnhancer::ResetInternal() {
    _internalContrast = _internalSaturation = _internalBrightness = 0;
    _internalBlackAndWhite = false;
}

float TAVROGraphicsEnhancer::FinalContrast() { return std::clamp(Current().Contrast + _internalContrast, 0.f, 2.f); }
float TAVROGraphicsEnhancer::FinalSaturation() {
    return std::clamp(Current().Saturation + _internalSaturation, -1.5f, 4.f);
}
// Has no upper limit. ApplyLook uses this value too, so each change of the pulse sends the look to
// the shader again.
float TAVROGraphicsEnhancer::FinalBrightness() {
    return std::max(Current().Brightness + _internalBrightness + _brightnessPulse, 0.f);
}

bool TAVROGraphicsEnhancer::AdaptationActive() { return *_adaptation && Current().useAutoExposureMode; }

// A new material knows nothing of the old look, so `_applied` goes with it; otherwise an unchanged
// look would not be sent again. Without its target the eye starts afresh.
void TAVROGraphicsEnhancer::OnDisabled() {
    *_adaptation = nullptr;
    *_material = nullptr;
    *_applied = std::nullopt;
}

void TAVROGraphicsEnhancer::Draw(const std::shared_ptr<RenderTarget>& source,
                                 const std::shared_ptr<RenderTarget>& target) {
    if (!*_material) *_material = Material::Create("Enhancer");
    const bool adapts = Current().useAutoExposureMode;
    if (adapts) Adapt(source);
    ApplyLook();
    static const KeywordId sameSize("SAME_SIZE");
    (*_material)->SetKeyword(sameSize, target && target->Size() == source->Size());
    Drawing::Fill(source, target, **_material, adapts ? ColorsOfAdaptedEye : Colors);
}

/// Tells the shader only what has changed.
void TAVROGraphicsEnhancer::ApplyLook() {
    constexpr float GreatestContrast = 3, GreatestSaturation = 2, Thousandth = 0.001f;
    const GESettings& s = Current();
    const Look look{s, std::clamp(s.Contrast + _internalContrast, 0.f, GreatestContrast),
                    std::clamp(s.Saturation + _internalSaturation, -1.5f, GreatestSaturation), FinalBrightness(),
                    s.blackAndWhiteFilter || _internalBlackAndWhite};
    // An empty `_applied` equals no look, so the first one goes through.
    if (*_applied == look) return;
    *_applied = look;
    ++_pushedCount;

    static const PropertyId tint("AddedColor"), contrast("Contrast"), saturation("Saturation"), gamma("Gamma"),
        exposure("PictureExposure"), vignette("Vignette");
    static const KeywordId hasVignette("VIGNETTE"), mapsTones("SOFT_END"), isGrey("BLACK_AND_WHITE"), hasGamma("GAMMA");
    Material& material = **_material;
    material.Set(tint, Vec3(s.R, s.G, s.B) * Thousandth);
    material.Set(contrast, look.Contrast);
    material.Set(saturation, look.Saturation);
    material.Set(gamma, std::max(s.Gamma, 1e-4f));
    material.Set(exposure, s.OveralExposure * look.Brightness);
    material.Set(vignette, s.vignetteIntensity);
    material.SetKeyword(hasVignette, s.vignetteIntensity != 0);
    material.SetKeyword(mapsTones, s.toneMapping == GEToneMapping::ACES);
    material.SetKeyword(isGrey, look.IsBlackAndWhite);
    material.SetKeyword(hasGamma, s.Gamma != 1);
}

/// Measures how bright the picture is, and lets the eye follow. It is slow: a look now and then is enough.
void TAVROGraphicsEnhancer::Adapt(const std::shared_ptr<RenderTarget>& source) {
    constexpr float Least = 0.001f, PerSecond = 0.75f, LongestFrame = 0.1f, Interval = 0.05f;
    constexpr int Side = 8;  // as in the shader
    GESettings& s = Current();
    Material& material = **_material;
    const bool isFresh = !*_adaptation;
    if (isFresh) {
        *_adaptation = RenderTarget::Create(1, 1, TextureFormat::Rg16F, RenderTarget::DepthKind::None);
        Drawing::SetTarget(*_adaptation);
        Drawing::Clear(Black, false);  // blending would keep whatever is in there
    }
    static const PropertyId rate("AdaptionRate"), range("ExposureRange"), seen("SeenLuminance");
    s.adaptionSpeed = std::max(s.adaptionSpeed, Least);
    s.middleGrey = std::max(s.middleGrey, Least);
    // Unscaled time lets the eye follow in slow motion too, and the cap keeps one long frame from
    // making it jump.
    _sinceLook += std::clamp(Time::UnscaledDelta(), 0.f, LongestFrame);
    if (isFresh || _sinceLook >= Interval) {
        const RenderTarget::Temporary smaller(Side, Side, TextureFormat::Rg16F);
        Drawing::Fill(source, smaller.Shared(), material, Luminance);
        // Exponential, so that the pace does not hang on the frame rate: speed 2 after 0.1 s gives
        // 1 - exp(-0.15), about 0.14. A fresh target takes the measured value whole.
        material.Set(rate, isFresh ? 1 : 1 - std::exp(-s.adaptionSpeed * PerSecond * _sinceLook));
        Drawing::Fill(smaller.Shared(), *_adaptation, material, AdaptEye);
        _sinceLook = 0;
    }
    // Weight 0 pins both limits to 1, weight 1 leaves them as set: 0.5 and 3 at half weight become
    // 0.75 and 2.
    const Vec2 clamped = Vec2(1) + (s.clampExposure - Vec2(1)) * _adaptiveWeight;
    material.Set(range, Vec4(clamped, s.middleGrey, s.white * s.white));
    material.Set(seen, std::shared_ptr<const Texture>(*_adaptation));
}

}  // namespace game
