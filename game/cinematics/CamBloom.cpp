/*
 * Keeps the bloom values that a sequence asks for and writes them to the camera's `Bloom` late in
 * the frame. Setters store values and raise `_dirty`; `LateUpdateMe` copies them over, unless a
 * fade is running, which writes to `Bloom` itself. Switching off, at once or by a fade, leads to
 * `RestoreBloomDefaults` and the values read in `OnCreated`. `_requested` and `_available` keep
 * the wish of the sequence and that of the player apart.
 */
#include "game/cinematics/CamBloom.h"

#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/effects/Bloom.h"
#include "engine/scene/SceneObject.h"
#include "game/settings/GO_GraphicsSettings.h"

namespace game {

void CamBloom::OnCreated() {
    if (IsSurplus()) return Destroy(Object());
    _bloom = Object()->Get<Bloom>();
    if (_bloom) {
        _defaultIntensity = _bloom->Intensity;
        _defaultThreshold = _bloom->Threshold;
    }
    _available = GO_GraphicsSettings::Get_BloomEnabled();
    RestoreBloomDefaults();
}

void CamBloom::OnDestroyed() {
    // A surplus copy is destroyed too, by `OnCreated`; it must not lower a flag that the real one
    // has raised.
    if (Instance() == this) IsOverriding = false;
}

void CamBloom::SetValues(float intensity, float threshold) {
    Intensity = intensity;
    Threshold = threshold;
    _dirty = true;
    IsOverriding = _available;
}

void CamBloom::SetDefault() {
    Intensity = _defaultIntensity;
    Threshold = _defaultThreshold;
    _dirty = true;
    IsOverriding = false;
}

void CamBloom::SetAvailable(bool available) {
    _available = available;
    if (!available)
        FadeOutAndDisableBloom();
    else if (_requested)
        EnableBloom();
}

void CamBloom::EnableBloom() {
    // Noted even while the player has bloom off: `SetAvailable(true)` then makes good on it.
    _requested = true;
    if (!_available || !_bloom) return;
    _fade.Stop();
    _dirty = true;
    IsOverriding = true;
}

void CamBloom::DisableBloom() {
    _requested = false;
    if (!_bloom) return;
    _fade.Stop();
    RestoreBloomDefaults();
}

void CamBloom::FadeOutAndDisableBloom() {
    _requested = false;
    if (!_bloom) return;
    _fade.Stop();
    if (IsActiveAndEnabled() && FadeOutDuration > 0)
        StartRoutine(_fade, BloomFadeOut());
    else
        RestoreBloomDefaults();
}

void CamBloom::RestoreBloomDefaults() {
    // Before the check, so that the flag falls even where there is no `Bloom`.
    IsOverriding = false;
    if (!_bloom) return;
    _bloom->Intensity = Intensity = _defaultIntensity;
    _bloom->Threshold = Threshold = _defaultThreshold;
    _dirty = false;
}

/// After the directors, so that a cut and its values come in the same picture.
void CamBloom::LateUpdateMe() {
    if (!_dirty || !_bloom || _fade) return;
    _bloom->Intensity = Intensity;
    _bloom->Threshold = Threshold;
    _dirty = false;
}

Routine CamBloom::BloomFadeOut() {
    const float intensity = _bloom->Intensity, threshold = _bloom->Threshold;
    for (float elapsed = 0; elapsed < FadeOutDuration;) {
        // Real time, so it goes on while the game is slowed. With a duration of 0.5, a quarter of
        // a second gives share 0.5: half way to the defaults.
        elapsed += Time::UnscaledDelta();
        const float share = Clamp01(elapsed / FadeOutDuration);
        _bloom->Intensity = Lerp(intensity, _defaultIntensity, share);
        _bloom->Threshold = Lerp(threshold, _defaultThreshold, share);
        co_await NextFrame();
    }
    RestoreBloomDefaults();
}

}  // namespace game
