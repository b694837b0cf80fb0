#pragma once
// Who is heard: the book-keeping of all sources that play. Only engine/audio includes it.
#include "engine/audio/AudioSource.h"

namespace engine {

struct Voices {
    /// Once a frame: time goes on by `seconds` for every sound that is not held.
    static void Update(float seconds);

    static void Add(AudioSource& source);
    static void Remove(AudioSource& source);

private:
    using Playback = AudioSource::Playback;
    static bool Advance(const AudioSource& source, Playback& playback, float seconds);

    static inline std::vector<AudioSource*> _active;
};

}  // namespace engine
