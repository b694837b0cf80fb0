/*
 * Moves and tints the parts of an on-screen stick from the state that `SetValue` is handed.
 * Position, lean and tint approach their targets a little with each call, so it has to be called
 * every frame, while the hints for locking switch at once. All of it runs on unscaled time and
 * goes on while the game is paused.
 */
#include "game/foundation/control/JoysticBaseShader.h"

#include "engine/core/Time.h"
#include "engine/render/Material.h"
#include "engine/ui/Image.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/helpers/CanvasGroupExtensions.h"

namespace game {

constexpr float AtOnce = 20;    // from this smoothness on
constexpr float AtRest = 0.1f;  // of an axis, squared
static const PropertyId StickOffset = "StickOffset";

// A smoothness of 5 and a frame of 0.02 s cover a tenth of the remaining way. The clamp keeps a
// long frame from overshooting the target.
static Vec2 Towards(Vec2 from, Vec2 to, float smooth) {
    return smooth >= AtOnce ? to : glm::mix(from, to, Clamp01(smooth * Time::UnscaledDelta()));
}

/// Each stick has a material of its own.
void JoysticBaseShader::Prepare() {
    // Runs with each `SetValue` until an image is found, then does nothing more.
    if (_image || !JoystickBase) return;
    _image = JoystickBase->Object()->Get<Image>();
    if (_image && _image->Material) _material = _image->Material = _image->Material->Copy();
}

void JoysticBaseShader::SetValue(Vec2 basePosition, Vec2 axis, bool released, bool locked, bool highlightLock,
                                 std::string_view autoRunButtonName) {
    Prepare();
    if (Fader && FadeOnRelease)
        LerpTo(*Fader, released ? 0 : 1, FadeSpeed * Time::UnscaledDelta());
    else if (Fader)
        Fader->Alpha = 1;
    if (JoystickBase)
        JoystickBase->SetAnchoredPosition(Towards(JoystickBase->AnchoredPosition(), basePosition, BaseSmooth));

    if (glm::dot(axis, axis) > 1) axis = glm::normalize(axis);
    // Maps the axis into the shader's square: at rest (0.5, 0.5), and fully right with a `range`
    // of 1 (1, 0.5).
    _stick = Towards(_stick, axis * 0.5f * range + Center, StickSmooth);
    if (*_material) _material->Set(StickOffset, _stick);
    if (LockImage) ShowLock(axis, locked, highlightLock, autoRunButtonName);
}

void JoysticBaseShader::ShowLock(Vec2 axis, bool locked, bool highlightLock, std::string_view autoRunButtonName) {
    LockImage->Color = highlightLock ? LockColor : UnlockColor;
    if (_image)
        _image->Color =
            Lerp(_image->Color, White.WithAlpha(locked ? 0 : 1), Clamp01(StickSmooth * Time::UnscaledDelta()));
    // Below 0.1 squared, a push of about 0.32, the stick counts as resting and both hints are
    // hidden.
    const bool rests = glm::dot(axis, axis) < AtRest && !FadeOnRelease;
    if (UnlockedGroup) UnlockedGroup->Alpha = !rests && locked ? 1 : 0;
    if (!LockedGroup) return;
    LockedGroup->Alpha = !rests && !locked ? 1 : 0;
    // For the boost stick this replaces the alpha just set: the hint shows even at rest, unless
    // the stick is locked or boost is taken away.
    if (autoRunButtonName != BoostButton) return;
    const Ref<InputManager> input = InputManager::Existing();
    LockedGroup->Alpha = locked || (input && !input->BoostAvailable()) ? 0 : 1;
}

}  // namespace game
