/*
 * Switches the camera's `DepthOfField` on for a sequence and passes on its focus. Values wait
 * behind `_dirty` until `LateUpdateMe`, while `EnableDOF` and `DisableDOF` act on the effect at
 * once. A fade first brings the focal length down to `RestingFocalLength`, then switches the
 * effect off. A wish made while the player has it off is kept in `_requested`.
 */
#include "game/cinematics/CamDOF.h"

#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/effects/DepthOfField.h"
#include "engine/scene/SceneObject.h"
#include "game/settings/GO_GraphicsSettings.h"

namespace game {

constexpr float RestingFocalLength = 1;  // all is sharp

void CamDOF::OnCreated() {
    if (IsSurplus()) return Destroy(Object());
    _depthOfField = Object()->Get<DepthOfField>();
    _available = GO_GraphicsSettings::Get_DepthOfFieldEnabled();
    if (_depthOfField) SwitchOffDOF();
}

void CamDOF::SetValues(float focusDistance, float aperture, float focalLength) {
    FocusDistance = focusDistance;
    Aperture = aperture;
    FocalLength = focalLength;
    _dirty = true;
}

void CamDOF::SetAvailable(bool available) {
    _available = available;
    if (!available)
        FadeOutAndDisableDOF();
    else if (_requested)
        EnableDOF();
}

void CamDOF::EnableDOF() {
    _requested = true;
    if (!_available || !_depthOfField) return;
    _fade.Stop();
    _depthOfField->SetEnabled(true);
    // Set here already, because the last switch-off left the resting value in the effect.
    _depthOfField->FocalLength = FocalLength;
    _dirty = true;
}

void CamDOF::DisableDOF() {
    _requested = false;
    if (!_depthOfField) return;
    _fade.Stop();
    SwitchOffDOF();
}

void CamDOF::FadeOutAndDisableDOF() {
    _requested = false;
    if (!_depthOfField) return;
    _fade.Stop();
    if (IsActiveAndEnabled() && FadeOutDuration > 0)
        StartRoutine(_fade, DOFFadeOut());
    else
        SwitchOffDOF();
}

// Expects `_depthOfField` to be there: whoever calls it has checked.
void CamDOF::SwitchOffDOF() {
    _depthOfField->SetEnabled(false);
    _depthOfField->FocalLength = RestingFocalLength;
}

/// After the directors, so that a cut and its focus come in the same picture.
void CamDOF::LateUpdateMe() {
    if (!_dirty || !_depthOfField) return;
    _depthOfField->FocusDistance = FocusDistance;
    _depthOfField->Aperture = Aperture;
    // A running fade owns the focal length; distance and aperture may still change under it.
    if (!_fade) _depthOfField->FocalLength = FocalLength;
    _dirty = false;
}

Routine CamDOF::DOFFadeOut() {
    const float start = _depthOfField->FocalLength;
    for (float elapsed = 0; elapsed < FadeOutDuration;) {
        elapsed += Time::UnscaledDelta();
        // From 300 with a duration of 0.5: after a quarter of a second, Lerp(300, 1, 0.5) gives
        // 150.5.
        _depthOfField->FocalLength = Lerp(start, RestingFocalLength, Clamp01(elapsed / FadeOutDuration));
        co_await NextFrame();
    }
    SwitchOffDOF();
}

}  // namespace game
