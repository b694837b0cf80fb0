/*
 * Counts taps until there are enough, while one ring closes with the taps and another with the
 * time that is left. OnStarted sets the counters and calls Begin; from then on the base class
 * calls Press for each strike and Count once a frame. With a duration, CountTime fails the prompt
 * at zero; in NoDurationMode LoseTaps takes taps away instead, and only Press can end it.
 */
#include "game/hero/prompts/QTE_TapTap.h"

#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "game/foundation/time/TavroTimeManager.h"

#include <cmath>
#include <limits>

namespace game {

static constexpr float LeastCooldown = 0.01f, Smoothing = 9;  // seconds; per second

void QTE_TapTap::OnStarted() {
    _remaining = Duration;
    _untilLoss = TapRecoveryCooldown;
    if (Key) _keyScale = Key->LocalScale();
    // Must come before Begin, which gives the shared material and the first colour to whatever
    // Rings() returns by then.
    PrepareDurationRing();
    if (Cross) Cross->SetActive(false);
    if (Key) Key->SetActive(true);
    Begin("taps", NoDurationMode ? 0 : Duration);
}

void QTE_TapTap::PrepareDurationRing() {
    if (NoDurationMode) {
        if (DurationRing && DurationRing != Ring) DurationRing->Object()->SetActive(false);
        return;
    }
    // Taps and time each set a size of their own, so a DurationRing that is the Ring itself gets a
    // copy too.
    if (!DurationRing || DurationRing == Ring) {
        const int place = Ring->Object()->SiblingIndex();
        DurationRing = Instantiate(Ring, Ref<SceneObject>(Ring->Object()->Parent()));
        DurationRing->Object()->Name = "time left";
        DurationRing->Object()->SetSiblingIndex(place);
    }
    DurationRing->Object()->SetActive(true);
    DurationRing->Object()->SetLocalScale(RingStart);
}

void QTE_TapTap::OnDestroyed() {
    ReleaseTime();
    QuickTimePrompt::OnDestroyed();
}

void QTE_TapTap::Count() {
    const float seconds = Time::UnscaledDelta();
    if (NoDurationMode)
        LoseTaps(seconds);
    else
        CountTime(seconds);
    // CountTime may just have ended the prompt; ShowRing would then paint over the colours of the
    // outcome.
    if (IsWaiting()) ShowRing(seconds);
}

void QTE_TapTap::LoseTaps(float seconds) {
    if (_taps == 0 || TavroTimeManager::isPaused()) return;
    _untilLoss -= seconds;
    if (_untilLoss > 0) return;
    --_taps;
    _untilLoss = std::max(TapRecoveryCooldown, LeastCooldown);
}

void QTE_TapTap::CountTime(float seconds) {
    if (!TavroTimeManager::isPaused()) _remaining -= seconds;
    const float left = Clamp01(_remaining / std::max(Duration, std::numeric_limits<float>::min()));
    _durationScale = Lerp(_durationScale, RingStart * left, Clamp01(Smoothing * seconds));
    DurationRing->Object()->SetLocalScale(_durationScale);
    DurationRing->Color = RingColor(_durationScale);
    if (_remaining <= 0) End(false);
}

void QTE_TapTap::ShowRing(float seconds) {
    const float open = 1 - Share();
    _ringScale = Lerp(_ringScale, RingStart * open, Clamp01(Smoothing * seconds));
    // Runs from 0 to 2 and is folded back at 1: a beat of 1.5 counts as 0.5, which gives a pulse
    // of exactly 1.
    const float beat = float(std::fmod(Time::RealNow() * double(RingPulseSpeed), 2.));
    const float pulse = Lerp(1 - RingPulseAmount, 1 + RingPulseAmount, beat > 1 ? 2 - beat : beat);
    Ring->Object()->SetLocalScale(pulse * _ringScale);
    Ring->Color = RingColor(_ringScale);
    Base->Color = Calm;
    // With a Duration of 2 and an AlertDuration of 3 the time is always short enough, so the ring
    // decides: red starts once it has shrunk to the size of the base.
    if (NoDurationMode || _remaining >= AlertDuration || _durationScale > 1) return;
    if (Key) Key->SetActive(true);
    Alert(1 - Clamp01(_durationScale));
}

void QTE_TapTap::Press() {
    _taps = std::min(_taps + 1, Needed());
    _untilLoss = std::max(TapRecoveryCooldown, LeastCooldown);
    StartRoutine(_bounce, Bounce());
    if (_taps < Needed() || !End(true)) return;
    // Otherwise the bounce would go on scaling the key after the outcome.
    _bounce.Stop();
    if (Key) Key->SetLocalScale(_keyScale);
}

Routine QTE_TapTap::Bounce() {
    constexpr float Pressed = 0.82f, Length = 0.08f;
    if (!Key) co_return;
    for (float time = 0; time < Length; time += Time::UnscaledDelta()) {
        Key->SetLocalScale(_keyScale * Lerp(Pressed, 1, time / Length));
        co_await NextFrame();
    }
    Key->SetLocalScale(_keyScale);
}

}  // namespace game
