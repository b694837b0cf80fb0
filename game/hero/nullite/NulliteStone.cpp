/*
 * Registers the stone with the manager while it is enabled, lets its crystal rise with a sound,
 * and reports its end once. The manager measures against the position and squared radius that
 * UpdateValues stores, not the live ones. Death in combat and destruction of the prop both lead to
 * TellOfEnd, whose flag lets the event through a single time.
 */
#include "game/hero/nullite/NulliteStone.h"

#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "game/destruction/PropDestruction.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/nullite/NulliteManager.h"
#include "game/session/GameManager.h"

namespace game {

static constexpr float Depth = 6;  // metres that it comes from below

void NulliteStone::OnEnabled() {
    if (NulliteManager::Instance()) NulliteManager::Instance()->RegisterStone(this);
}
void NulliteStone::OnDisabled() {
    if (NulliteManager::Instance()) NulliteManager::Instance()->UnregisterStone(this);
}

void NulliteStone::UpdateValues() {
    _sqrRadius = radius * radius;
    _cachedPosition = Object()->Position();
}

void NulliteStone::OnStarted() {
    UpdateValues();
    if (const auto target = Object()->Get<VyrnCombatTarget>()) target->OnDead.Add(this, &NulliteStone::HandleDead);
    if (const auto prop = Object()->Get<PropDestruction>())  // explosions don't ask for its health
        prop->onDestroy.Add(this, [this](Vec3, Quat) { TellOfEnd(); });
    if (Crystal) StartRoutine(RiseCrystal());
}

Routine NulliteStone::RiseCrystal() {
    const auto place = [this](float share) {
        // Share 0 puts the crystal 6 metres down, 0.5 puts it 3 metres down, and 1 brings it to
        // local height 0.
        Crystal->SetLocalPosition(SetY(Crystal->LocalPosition(), -Depth * (1 - SmoothStep(0, 1, share))));
    };
    place(0);
    const Ref<AudioSource> sound = Object()->Get<AudioSource>();
    // The fade can't be longer than the rise. With 1 second and 0.35, the volume stays full until
    // 0.65 seconds and then sinks to 0.
    const float volume = sound ? sound->Volume : 0, fade = std::min(audioFadeOutDuration, crystalAnimationDuration);
    if (sound) {
        sound->Play();
        if (const auto clip = sound->Clip()) sound->SetClipTime(Random::Range(0.f, clip->Length()));
    }
    for (float time = 0; time < crystalAnimationDuration; co_await NextFrame()) {
        time += Time::Delta();
        place(Clamp01(time / crystalAnimationDuration));
        if (sound && fade > 0) sound->Volume = volume * Clamp01((crystalAnimationDuration - time) / fade);
    }
    place(1);
    if (!sound) co_return;
    sound->Stop();
    // Restored after the stop, so that the source keeps its own volume for the next sound.
    sound->Volume = volume;
}

void NulliteStone::HandleDead() {
    if (*_destroyed) return;
    // Told before the prop breaks; when the prop then reports its own destruction, the flag is
    // already set.
    TellOfEnd();
    if (const auto prop = Object()->Get<PropDestruction>())
        prop->DestroyPropInstant(GameManager::Instance()->VyrnPosition());
}

void NulliteStone::TellOfEnd() {
    if (!std::exchange(*_destroyed, true)) OnStoneDestroyed(this);
}

}  // namespace game
