#pragma once
#include "game/hero/prompts/QuickTimePrompt.h"

namespace game {

/// A prompt on the screen: tap so many times before the time is over.
class QTE_TapTap : public QuickTimePrompt {
public:
    Ref<Image> DurationRing;            ///< Shows the time that is left. None: it makes one of its own behind the ring.
    float AlertDuration = 3;            ///< With less time than that it may turn red.
    int RequiredTaps = 3;               ///< At least one.
    bool NoDurationMode = false;        ///< There is no end; taps wear off instead,
    float TapRecoveryCooldown = 0.75f;  ///< one in so many seconds.
    float RingPulseAmount = 0.08f;      ///< Of its size.
    float RingPulseSpeed = 2;           ///< Half pulses a second.

    float Share() const { return Clamp01(float(_taps) / float(Needed())); }  ///< Of the taps that it takes.

private:
    void OnStarted() override;
    void OnDestroyed() override;
    void Count() override;
    void Press() override;
    std::vector<Ref<Image>> Rings() const override { return {Ring, DurationRing}; }

    void PrepareDurationRing();
    void CountTime(float seconds);
    void LoseTaps(float seconds);
    void ShowRing(float seconds);
    int Needed() const { return std::max(RequiredTaps, 1); }
    Routine Bounce();

    int _taps = 0;
    float _remaining = 0, _untilLoss = 0;
    float _ringScale = RingStart, _durationScale = RingStart;
    Vec3 _keyScale{1};
    RoutineHandle _bounce;
};

}  // namespace game
