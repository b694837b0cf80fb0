#pragma once
// The sound library in a few words: a voice is one sound that is mixed. Only engine/audio includes this.
#include "engine/core/Maths.h"

#include <filesystem>
#include <memory>
#include <span>

namespace engine {

struct Echoes;
struct Samples;

/// The library's own copy of some samples. It is good for one opening of the device.
struct SoundUpload;

struct VoiceSettings {
    float Gain = 1;
    float Pitch = 1;
    bool Loop = false;
    bool IsPlaced = false;  ///< Otherwise flat: both sides as the clip has them.
    Vec3 Place{0};          ///< Metres from the listener: right, up, ahead.
    float Width = 0;        ///< Degrees between the channels of a placed stereo clip.

    bool operator==(const VoiceSettings&) const = default;
};

class SoundDevice {
public:
    static constexpr int MaxVoices = 32;

    static bool Open();
    static bool OpenSilent(const std::filesystem::path& recording);
    static void Close();
    static void Hold(bool on);  ///< An exact one stands still by itself.
    static int Opening();       ///< Another number each time it is opened; 0 while it is closed.
    static bool IsExact();      ///< Time goes on only in `Render`.
    static bool IsLost();       ///< The loudspeakers were unplugged.

    /// None while nothing is open. May be called beside the game.
    static std::shared_ptr<SoundUpload> Take(const Samples& samples);

    /// From a time in the clip on. Below 0 when no voice is free.
    static int Begin(const std::shared_ptr<SoundUpload>& upload, double seconds, const VoiceSettings& settings);
    static void Change(int voice, const VoiceSettings& settings);
    static double TimeOf(int voice);  ///< Seconds in the clip; below 0 when it has come to its end.
    static void End(int voice);       ///< Silent within some milliseconds, without a click.

    /// Around all placed voices.
    static void SetRoom(const Echoes& room);

    /// All changes since the last call are heard together. An exact device then mixes as much as `seconds` take.
    static void Render(float seconds);
    static std::span<const float> LastFrame();
};

}  // namespace engine
