#pragma once
// How loud the groups of sounds are, which of them keep a voice when there are too many, and who makes room for whom.
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Sounds of one kind.
struct MixerGroup {
    std::string Name;
    float Decibels = 0;         ///< 0 leaves the sounds as they are, −80 and less silences them.
    int Priority = 5;           ///< 0..10; those of a higher one keep their voice.
    int MaxVoices = 8;          ///< As many can be heard at once, the loudest first.
};

class AudioMixer {
public:
    /// The one that is heard.
    static const std::shared_ptr<AudioMixer>& Main();

    MixerGroup& Group(std::string_view name);       ///< Made when first named; it stays where it is.
    void SetVolume(std::string_view group, float decibels) { Group(group).Decibels = decibels; }
    float Volume(std::string_view group) { return Group(group).Decibels; }

    /// One group makes room for another.
    struct Yield {
        const MixerGroup *Who, *For;
        float Decibels = -6;
        float Hold = 0;         ///< Seconds from the beginning of a sound; 0: as long as it lasts.
    };
    std::vector<Yield> Yields;

private:
    std::vector<std::unique_ptr<MixerGroup>> _groups;
};

}  // namespace engine
