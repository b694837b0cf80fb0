#pragma once
#include "engine/audio/AudioSource.h"

#include <span>
#include <vector>

namespace content {

/// A sound in its moment, at the volume that the game gives it.
struct Cue {
    float At;  ///< Seconds from the beginning.
    const char* Sound;
    float Volume = 1;
    float Side = 0;                        ///< −1 comes from the left; 0 is flat.
    float Until = 0;                       ///< Loops go on until then,
    float FadeIn = 0.05f, FadeOut = 0.3f;  ///< and come and go in so many seconds.
    float Pitch = 1;
    float Grows = 1;  ///< So many times louder at the end: something comes nearer or goes away.
};

/// Some seconds of the game as the player hears them.
struct Moment {
    const char* Name;
    float Seconds;
    std::vector<Cue> Cues;
};
std::span<const Moment> Moments();

/// Plays a moment through sources of its own, then falls silent.
class MomentPlayer : public engine::Component {
public:
    const Moment* What = nullptr;
    int Missing = -1;  ///< A cue that takes its place in the mix but makes no sound: to hear what it adds.

    bool IsOver() const { return _time > What->Seconds; }

private:
    void OnStarted() override;
    void OnFrame() override;

    std::vector<engine::Ref<engine::AudioSource>> _sources;
    float _time = 0;
};

}  // namespace content
