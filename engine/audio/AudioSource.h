#pragma once
#include "engine/audio/SoundClip.h"
#include "engine/core/Fresh.h"
#include "engine/scene/Component.h"

namespace engine {

/// Plays a sound from where its object stands, or flat. Hundreds may play: those that nobody would notice have no
/// voice, but their time goes on and they end when they should. Every field can be changed while it plays.
class AudioSource final : public Component {
public:
    std::shared_ptr<Sound> Resource;  ///< A clip or a container.
    float Volume = 1;
    float Pitch = 1;    ///< Speed: 2 is an octave higher and half as long. Its sign is ignored.
    bool Loop = false;  ///< From a container it plays one clip after the other.
    bool PlayWhenEnabled = false;

    bool Positional = false;
    float MinDistance = 1;    ///< Metres; as near as this it has its full volume,
    float MaxDistance = 500;  ///< falling in a straight line to nothing here.
    float Spread = 0;         ///< Degrees between the channels of a stereo clip that is far away.
    float DopplerLevel = 1;   ///< How much its pitch follows its speed towards the listener.

    MixerGroup* Group = nullptr;  ///< Without one: the group of the clip.
    bool IgnoreListenerPause = false;
    bool IgnoreListenerVolume = false;

    /// From the start, or from a time set since it stopped; after a pause it goes on. What still plays begins anew.
    void Play(float delay = 0);
    /// Plays a clip beside whatever the source plays, at its volume, pitch and place.
    void PlayOneShot(std::shared_ptr<SoundClip> clip, float volume = 1);
    void Pause();
    void Stop();             ///< One-shots too.
    bool IsPlaying() const;  ///< Also while it waits for its delay or is held by the listener's pause.
    static std::span<AudioSource* const> All();  ///< That play or are paused. Good until one of them is stopped.

    std::shared_ptr<SoundClip> Clip() const;  ///< What plays, or would play; none for a container at rest.
    float ClipTime() const;                   ///< Seconds from the start of the clip.
    void SetClipTime(float seconds);

private:
    friend struct Voices;

    /// One sounding of a clip.
    struct Playback {
        std::shared_ptr<SoundClip> Clip;
        double Time = 0;  ///< Seconds in the clip.
        float Delay = 0;
        float Volume = 1;
        int Voice = -1;  ///< None while it is not heard.
    };
    /// What its distance did lately.
    struct Motion {
        float Distance = -1;
        float Approach = 0;  ///< Metres a second.

        /// By how much it raises the pitch.
        float Follow(float distance, float level, float seconds);
    };
    enum class State : uint8_t { Stopped, Playing, Paused };

    void OnEnabled() override;
    void OnDisabled() override;
    bool IsHeld() const;  ///< By the listener's pause.

    Fresh<Playback> _main;
    Fresh<std::vector<Playback>> _shots;
    Fresh<State> _state;
    Fresh<const Sound*> _played = nullptr;  // what the main clip was drawn from; never followed
    Fresh<Motion> _motion;
    Fresh<float> _speed = 1;  // of its time, the Doppler effect included
};

}  // namespace engine
