/*
 * Passes requests for shakes, pulses and shock waves from static functions to the objects of the
 * running scene that carry them out. Each call finds its target anew through the GameManager and
 * holds no state of its own. A missing target ends the request quietly, but a pulse that the
 * caller steers is still handed out, so he need not check for one. Camera and blur pulses go by
 * way of the CamControl, radial blur by way of the hero's visuals.
 */
#include "game/view/CameraFeel.h"

#include "game/foundation/assets/AssetLookups.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/hero/body/Vyrn_Visuals.h"
#include "game/session/GameManager.h"
#include "game/view/CamControl.h"
#include "game/view/effects/MobileBlurEffects.h"
#include "game/view/effects/ScreenShockwaveManager.h"
#include "game/view/shake/ShakeEventHolder.h"

namespace game {

// Looked up on each call and not kept, so no reference outlives the scene it came from.
static Ref<CamControl> CameraOfScene() {
    const Ref<GameManager> game = GameManager::Instance();
    return game ? game->CameraController : nullptr;
}

// ---- shakes ----

static Ref<ShakeTransform> ShakeOfScene() {
    const Ref<CamControl> camera = CameraOfScene();
    return camera ? camera->CameraShake : nullptr;
}

// Null comes back when there is no shake rig or no data, so a caller who keeps the event must
// check it, unlike the steered pulses below.
CameraFeel::ShakeEvent CameraFeel::CameraShake(std::shared_ptr<const ShakeTransformEventData> data) {
    const Ref<ShakeTransform> shake = ShakeOfScene();
    return shake && data ? shake->AddShakeEvent(std::move(data)) : nullptr;
}

CameraFeel::ShakeEvent CameraFeel::CameraShake(std::shared_ptr<const ShakeTransformEventData> data, Vec3 position,
                                               float radius) {
    const Ref<ShakeTransform> shake = ShakeOfScene();
    return shake && data ? shake->AddShakeEvent(std::move(data), position, radius) : nullptr;
}

// Goes through the overload that takes data, so a name that yields none gives a null event and no
// shake.
CameraFeel::ShakeEvent CameraFeel::CameraShake(std::string_view name) {
    return CameraShake(ShakeEventHolder::GetEvent(name));
}

CameraFeel::ShakeEvent CameraFeel::CameraShake(std::string_view category, std::string_view container, int index) {
    return CameraShake(ShakeLookup::GetShake(category, container, index));
}

CameraFeel::ShakeLoop CameraFeel::CameraShakeLoop(std::shared_ptr<const ShakeTransformLoopData> data) {
    const Ref<ShakeTransform> shake = ShakeOfScene();
    return shake && data ? shake->AddShakeLoop(std::move(data)) : nullptr;
}

// ---- pulses ----

namespace {

using Pulses = ValuePulseModifier;

/// Where pulses of one kind go; none when the scene lacks what would show them.
Pulses* OfCamera(Pulses CamControl::*modifier) {
    // The member pointer picks which of the camera's modifiers is meant, so one function serves
    // vignette, brightness and distance. The result points into the component itself and is meant
    // for use at once, not for keeping.
    const Ref<CamControl> camera = CameraOfScene();
    return camera ? &(*camera.*modifier) : nullptr;
}

Pulses* OfBlur() {
    const Ref<CamControl> camera = CameraOfScene();
    const Ref<MobileBlurEffects> blur = camera ? camera->BlurEffects() : nullptr;
    return blur ? &blur->Modifier : nullptr;
}

// Hangs on the hero's visuals and not on the camera, so it needs no CamControl in the scene.
Pulses* OfRadialBlur() {
    const Ref<GameManager> game = GameManager::Instance();
    return game && game->VyrnVisuals ? &game->VyrnVisuals->RadialBlueModifier : nullptr;
}

// The arguments choose the AddEvent overload: amplitude, seconds and name, or the same with a
// curve before the name. With no target they are simply dropped.
template <class... What>
void Pulse(Pulses* on, What... what) {
    if (on) on->AddEvent(std::move(what)...);
}

/// One for the caller to steer, also where nobody sees it.
CameraFeel::PulseEvent Steered(Pulses* on, std::string name) {
    // Without a target the event is made here and belongs to no modifier: the caller can set its
    // values as usual, and they reach no picture.
    return on ? on->AddEvent(std::move(name)) : std::make_shared<Pulses::PulseEvent>(std::move(name));
}

}  // namespace

CameraFeel::PulseEvent CameraFeel::CamDistanceModifier(std::string name) {
    return Steered(OfCamera(&CamControl::distanceModifier), std::move(name));
}

// Does not go through Pulse, because the camera's fovModifier is of another type than the
// ValuePulseModifier that the helpers above work on.
void CameraFeel::FOVModifier(float amplitude, float duration, std::string name) {
    if (const Ref<CamControl> camera = CameraOfScene())
        camera->fovModifier.AddEvent(amplitude, duration, std::move(name));
}

void CameraFeel::VignetteModifier(float amplitude, float duration, std::string name) {
    Pulse(OfCamera(&CamControl::vignetteModifier), amplitude, duration, std::move(name));
}
void CameraFeel::VignetteModifier(float amplitude, float duration, Curve curve, std::string name) {
    Pulse(OfCamera(&CamControl::vignetteModifier), amplitude, duration, std::move(curve), std::move(name));
}
CameraFeel::PulseEvent CameraFeel::VignetteModifier(std::string name) {
    return Steered(OfCamera(&CamControl::vignetteModifier), std::move(name));
}

void CameraFeel::BrightnessModifier(float amplitude, float duration, std::string name) {
    Pulse(OfCamera(&CamControl::brightnessModifier), amplitude, duration, std::move(name));
}
void CameraFeel::BrightnessModifier(float amplitude, float duration, Curve curve, std::string name) {
    Pulse(OfCamera(&CamControl::brightnessModifier), amplitude, duration, std::move(curve), std::move(name));
}
CameraFeel::PulseEvent CameraFeel::BrightnessModifier(std::string name) {
    return Steered(OfCamera(&CamControl::brightnessModifier), std::move(name));
}

void CameraFeel::BlurModifier(float amplitude, float duration, std::string name) {
    Pulse(OfBlur(), amplitude, duration, std::move(name));
}
void CameraFeel::BlurModifier(float amplitude, float duration, Curve curve, std::string name) {
    Pulse(OfBlur(), amplitude, duration, std::move(curve), std::move(name));
}
CameraFeel::PulseEvent CameraFeel::BlurModifier(std::string name) { return Steered(OfBlur(), std::move(name)); }

void CameraFeel::RadialBlurModifier(float weight, float duration, std::string name) {
    Pulse(OfRadialBlur(), weight, duration, std::move(name));
}
void CameraFeel::RadialBlurModifier(float weight, float duration, Curve curve, std::string name) {
    Pulse(OfRadialBlur(), weight, duration, std::move(curve), std::move(name));
}

void CameraFeel::SetBlur(bool value) {
    const Ref<CamControl> camera = CameraOfScene();
    // The flag means fading, the opposite of the argument: true keeps the blur, false lets it go.
    if (camera && camera->BlurEffects()) camera->BlurEffects()->FadeBlur = !value;
}

void CameraFeel::ShockWave(Vec3 from, float speed, bool onlyWave) {
    const Ref<GameManager> game = GameManager::Instance();
    const Ref<ScreenShockwaveManager> waves = game ? game->shockwaveManager : nullptr;
    // Without the wave manager there is no flash or blur either, since their strengths are read
    // from it.
    if (!waves) return;
    waves->SpawnShockwave(from, speed);
    if (onlyWave) return;
    constexpr const char* Name = "shockwave";
    // A faster wave has shorter pulses: at speed 2 the blur lasts 0.5 s and the flash three
    // quarters of that, 0.375 s. A strength of zero or less adds no pulse.
    const float duration = 1 / speed;
    if (waves->AdditiveBrightness > 0) BrightnessModifier(waves->AdditiveBrightness, 0.75f * duration, Name);
    if (waves->AdditiveBlur > 0) BlurModifier(waves->AdditiveBlur, duration, GameConstants::SmoothUCurve, Name);
}

}  // namespace game
