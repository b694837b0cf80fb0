/*
 * Runs a timed prompt whose ring shrinks with the time left. Count fails it when the time is up,
 * and Press decides by the ring's size. Both go through End, whose result keeps the consequences
 * from following twice.
 */
#include "game/hero/prompts/QTE_Click.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Time.h"
#include "game/foundation/time/TavroTimeManager.h"
#include "game/hero/prompts/QTE_TapTap.h"
#include "game/hud/GameplayHUD.h"
#include "game/session/progress/VariablePass.h"

namespace game {

void QTE_Click::OnCreated() {
    if (Object()->Get<QTE_TapTap>()) SetEnabled(false);  // taps decide
}

void QTE_Click::OnStarted() {
    _remaining = Duration;
    Begin("click", Duration);
    const Ref<AudioSource> sound = PlayAudio ? Object()->Get<AudioSource>() : nullptr;
    if (sound && sound->Clip()) {
        // A clip of 3 seconds in a prompt of 2 plays at pitch 1.5 and so ends with it.
        if (MatchAudioToDuration && Duration > 0) sound->Pitch = sound->Clip()->Length() / Duration;
        sound->Play();
    }
    if (Key) Key->SetActive(false);
}

void QTE_Click::Count() {
    // Unscaled time, so slow motion gives no extra time, but a pause holds the count.
    if (!TavroTimeManager::isPaused()) _remaining -= Time::UnscaledDelta();
    // The ring reaches 1, where a press succeeds, when Duration / RingStart seconds are left.
    _ringScale = RingStart * Clamp01(_remaining / Duration);
    Ring->Object()->SetLocalScale(_ringScale);
    if (_remaining <= 0) {
        Fail();
        return;
    }
    Ring->Color = RingColor(_ringScale);
    if (IsEarly()) return;
    if (Key) Key->SetActive(true);
    Alert(1 - _ringScale);
}

void QTE_Click::Press() {
    if (IsEarly()) {
        Fail();
    } else if (End(true)) {
        StopAudio();
    }
}

void QTE_Click::Fail() {
    if (!End(false)) return;
    if (ShowMissionFailedScreen) {
        GameplayHUD::SetMissionFailedScreen(true);
        VariablePass::Current()->isFailedonQTE = true;
    }
    StopAudio();
}

void QTE_Click::StopAudio() {
    if (const auto sound = Object()->Get<AudioSource>()) sound->Stop();
}

}  // namespace game
