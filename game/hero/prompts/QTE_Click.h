#pragma once
#include "game/hero/prompts/QuickTimePrompt.h"

namespace engine {
class AudioSource;
}

namespace game {

/// A prompt on the screen: press once, when the ring has come down to the disc, and before it is gone.
class QTE_Click : public QuickTimePrompt {
public:
    bool PlayAudio = true;             ///< The sound of its own object.
    bool MatchAudioToDuration = true;  ///< It lasts as long as the prompt.
    bool ShowMissionFailedScreen = true;

    bool IsEarly() const { return _ringScale > 1; }              ///< The ring is still larger than the disc.
    bool IsMoment() const { return IsWaiting() && !IsEarly(); }  ///< A press now succeeds.

private:
    void OnCreated() override;
    void OnStarted() override;
    void Count() override;
    void Press() override;
    void Fail();
    void StopAudio();

    float _remaining = 0, _ringScale = RingStart;
};

}  // namespace game
