#pragma once
// How loud the groups of sounds are, which of them keep a voice when there are too many, and who makes room for whom.
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Sounds of one kind.
struct MixerGroup {
    std::string Name;
    float Decibels = 0;    ///< 0 leaves the sounds as they are, −80 and less silences them.
    int Priority = 5;      ///< 0..10; those of a higher one keep their voice. 10 has one even while it is silent.
    int MaxVoices = 32;    ///< As many can be heard at once, the loudest first.
    bool IsEffect = true;  ///< `AudioMixer::Effects` counts for it: neither music nor speech.

    /// Kept by the mixer.
    struct {
        float Room = 1;  ///< What it leaves to the others: 1 is nothing.
        int Voices = 0;
    } Now;
};

class AudioMixer {
public:
    /// The one that is heard.
    static const std::shared_ptr<AudioMixer>& Main();

    float Effects = 1;  ///< How loud the player wants everything that is neither music nor speech, 0..1.

    MixerGroup& Group(std::string_view name);  ///< Made when first named; it stays where it is.
    void SetVolume(std::string_view group, float decibels) { Group(group).Decibels = decibels; }
    float Volume(std::string_view group) { return Group(group).Decibels; }

    /// `who` steps back while a sound of the other group is heard, or only for `hold` seconds from its beginning.
    void MakeRoom(std::string_view who, std::string_view forWhom, float decibels, float hold = 0);

    // For the engine, once a frame: what is heard, then how the groups answer to it.
    void Notice(const MixerGroup& group, double time);
    void Update(float seconds);
    static float Gain(const MixerGroup& group);

private:
    struct Courtesy {
        MixerGroup *Who, *ForWhom;
        float Gain;
        float Hold;
        bool IsDue = false;
    };
    std::vector<std::unique_ptr<MixerGroup>> _groups;
    std::vector<Courtesy> _courtesies;
};

}  // namespace engine
