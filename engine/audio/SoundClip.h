#pragma once
// What a source can play: a clip, or a container that gives another clip each time.
#include "engine/scene/Resources.h"

#include <cstdint>
#include <span>
#include <vector>

namespace engine {

class SoundClip;
struct MixerGroup;
struct SoundUpload;

/// Sampled sound as it is kept: 16 bits, channels interleaved.
struct Samples {
    int Frequency = 44100;  ///< Frames a second.
    int Channels = 1;
    size_t Frames = 0;  ///< One value for each channel makes a frame.
    std::shared_ptr<const int16_t[]> Values;
};

class Sound : public DataAsset {
public:
    /// The clip for this time of playing; none when there is nothing to play.
    virtual std::shared_ptr<SoundClip> Next() = 0;
};

/// One recorded or computed sound. Its samples can be read, for moving mouths and the like.
class SoundClip final : public Sound, public std::enable_shared_from_this<SoundClip> {
public:
    SoundClip(std::string name, Samples samples);
    /// A clip that is still to be read or made: `load` runs once, beside the game, when the clip is first wanted.
    SoundClip(std::string name, std::function<Samples()> load);
    ~SoundClip() override;

    bool IsLoaded() const;  ///< Never begins to load it.
    void Load();            ///< Begins to load it; returns at once.

    // These wait for a clip that is not loaded yet.
    int Frequency() const;
    int Channels() const;
    size_t SampleCount() const;  ///< For each channel.
    float Length() const;        ///< Seconds.
    /// Values −1..1, channels interleaved, from a frame on; what lies behind the end is 0. False: nothing to read.
    bool Read(std::span<float> values, size_t fromFrame) const;

    std::shared_ptr<SoundClip> Next() override { return shared_from_this(); }

    MixerGroup* Group = nullptr;  ///< Its loudness and rights among other sounds, unless its source has one.

private:
    friend struct Voices;
    bool IsReady();  ///< To be played, heard or not. If it is not, it will be soon.
    std::shared_ptr<SoundUpload> Upload() const;

    struct Content;
    std::shared_ptr<Content> _content;
};

/// Variants of one sound. Which one plays is left to chance, but none plays twice in a row.
class SoundContainer final : public Sound {
public:
    std::shared_ptr<SoundClip> Next() override;

    std::vector<std::shared_ptr<SoundClip>> Clips;

private:
    int _last = -1;
};

}  // namespace engine
