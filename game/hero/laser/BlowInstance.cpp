/*
 * Plays a looping and an opening effect with their sounds while the breath is wanted, and turns
 * both where the camera looks. SetTarget and ReleaseEffect change only the wish in `_blowing`, the
 * first with the start pulses. ManualUpdate compares it with `_appliedBlowing` and calls Switch
 * when they differ, so a release taken back before the next update doesn't interrupt the effects.
 */
#include "game/hero/laser/BlowInstance.h"

#include "engine/render/Camera.h"
#include "game/hero/VyrnController.h"
#include "game/hero/body/Vyrn_Visuals.h"
#include "game/session/GameManager.h"

namespace game {

void BlowInstance::OnCreated() {
    _mainCamera = Camera::Main();
    if (!LoopVFX) return;
    _loopLocalPosition = LoopVFX->Object()->LocalPosition();
    const Ref<GameManager> game = GameManager::Instance();
    if (game && game->VyrnVisuals) LoopVFX->Object()->SetParent(game->VyrnVisuals->Object());
    if (!game || !game->VyrnController) return;
    for (const Ref<ParticleSystem>& part : LoopVFX->Object()->InChildren<ParticleSystem>())
        if (part->In == ParticleSettings::Space::Frame) part->Frame = game->VyrnController->Object();
}

// OnCreated may have hung the loop under another object, so it is destroyed here by hand.
void BlowInstance::OnDestroyed() {
    if (LoopVFX) Destroy(LoopVFX->Object());
}

void BlowInstance::SetTarget(Vec3) {
    if (!std::exchange(*_blowing, true)) PlayStartPulses();
}

void BlowInstance::ManualUpdate() {
    // The offset was read before the loop got its new parent, so its place still follows this
    // object.
    if (LoopVFX) LoopVFX->Object()->SetPosition(Object()->ToWorld(_loopLocalPosition));
    if (*_blowing != *_appliedBlowing) Switch(*_blowing);
    if (!*_blowing || !_mainCamera) return;
    const Vec3 own = Object()->EulerAngles();
    // Up and down come from the camera, the other two angles from this object.
    const Quat way = FromEuler(_mainCamera->Object()->EulerAngles().x, own.y, own.z);
    for (const Ref<ParticleSystem>& effect : {LoopVFX, StartVFX})
        if (effect) effect->Object()->SetRotation(way);
}

void BlowInstance::Switch(bool on) {
    _appliedBlowing = on;
    for (const Ref<ParticleSystem>& effect : {LoopVFX, StartVFX}) {
        if (effect && on) effect->Play();
        if (effect && !on) effect->Stop();
    }
    if (on && StartSFX) StartSFX->Play();
    if (on && LoopSFX) LoopSFX->Play();
    if (!on && LoopSFX) LoopSFX->Stop();
}

}  // namespace game
