/*
 * Keeps the shield at its target and plays one ripple at a time. A trigger stores the point and
 * sets the clock to 0, UpdateMe advances it until the duration is over, and Show passes both to
 * the renderer. A negative clock means that no ripple runs.
 */
#include "game/view/effects/ShieldShaderControl.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Time.h"
#include "engine/render/Renderer.h"
#include "game/view/CameraFeel.h"

namespace game {

static const PropertyId Ripple = "Ripple", RippleDuration = "RippleDuration";
static constexpr float ShortestRipple = 0.05f;  // seconds
static constexpr float FeltWithin = 100;        // metres

void ShieldShaderControl::OnCreated() {
    if (!targetRenderer) targetRenderer = Object()->Get<Renderer>();
}

void ShieldShaderControl::UpdateMe() {
    Follow();
    if (_rippleTime < 0) return;
    _rippleTime += Time::Delta();
    Show();
    if (_rippleTime < _rippleDuration) return;
    _rippleTime = NoRipple;
    if (deactivateAfterRipple) Object()->SetActive(false);
}

void ShieldShaderControl::SetTarget(Ref<Transform> followTarget, Vec3 positionOffset) {
    target = followTarget;
    localPositionOffset = positionOffset;
    // Moves there at once, so the shield isn't seen at its old place until the next update.
    Follow();
}

void ShieldShaderControl::Follow() {
    if (target) Object()->SetPosition(target->ToWorld(localPositionOffset));
}

void ShieldShaderControl::TriggerRipple(Vec3 worldPosition) {
    // Kept in the renderer's space, so the ripple stays on the same spot of the shield while it
    // moves.
    if (targetRenderer) TriggerRippleLocal(targetRenderer->Object()->ToLocal(worldPosition));
}

void ShieldShaderControl::TriggerRippleLocal(Vec3 localPosition) {
    if (!targetRenderer) return;
    _ripplePosition = localPosition;
    _rippleTime = 0;
    const std::shared_ptr<Material>& material = targetRenderer->Material();
    // Read anew at each hit. Without such a property the last duration stays, 1.25 s at first.
    if (material && material->Has(RippleDuration))
        _rippleDuration = std::max(material->GetFloat(RippleDuration), ShortestRipple);
    if (shake.Asset()) CameraFeel::CameraShake(shake.Asset(), Object()->Position(), FeltWithin);
    if (const Ref<AudioSource> sound = Object()->Get<AudioSource>()) sound->Play();
    Show();
}

void ShieldShaderControl::StopRipple() {
    _rippleTime = NoRipple;
    Show();
}

void ShieldShaderControl::Show() {
    if (!targetRenderer) return;
    // Changes the block that the renderer has instead of starting an empty one, so other
    // properties in it are kept.
    PropertyBlock block = targetRenderer->Block();
    // The point goes into x, y and z, the seconds since the hit into w; -1 there stands for no
    // ripple.
    block.Set(Ripple, Vec4(*_ripplePosition, *_rippleTime));
    targetRenderer->SetBlock(block);
}

}  // namespace game
