#pragma once
// Who is heard. Every sound that plays is a playback with a time of its own; in each frame those that matter most get
// one of the few voices that are mixed, and all others only count on. Only engine/audio includes this.
#include "engine/audio/AudioSource.h"
#include "engine/audio/SoundDevice.h"

namespace engine {

struct Voices {
    using Playback = AudioSource::Playback;

    static void Add(AudioSource& source);  ///< It has begun to play.
    static void Remove(AudioSource& source);
    static void Silence(Playback& playback);  ///< Takes its voice, if it has one.
    static void SilenceAll();
    static std::span<AudioSource* const> Active() { return _active; }

    static void Update(float seconds);

private:
    /// A playback that would be heard if there were voices for all.
    struct Candidate {
        Playback* What;
        MixerGroup* Group;
        VoiceSettings Settings;
        float Rank;
    };

    static void Gather(float seconds);
    static VoiceSettings Hear(AudioSource& source, float seconds);
    static void Consider(const AudioSource& source, Playback& playback, VoiceSettings settings);
    static void Choose();

    static void GoOn(float seconds);
    static bool GoOn(const AudioSource& source, Playback& playback, float seconds);
    static void StartNextRound(AudioSource& source);

    static inline std::vector<AudioSource*> _active;
    static inline std::vector<Candidate> _candidates;
};

}  // namespace engine
