#pragma once
// Where the sound goes. As long as nothing is open nobody hears anything, but all sounds take their time and end.
#include <filesystem>
#include <span>

namespace engine {

class AudioOutput {
public:
    /// To the player's loudspeakers. False when there are none.
    static bool Open();
    /// Into memory, exactly as much in each frame as the frame is long, whatever the time of day: for tests and, with
    /// a file (WAV), for recordings.
    static bool OpenSilent(const std::filesystem::path& recording = {});
    static void Close();
    static void Hold(bool on);  ///< Loudspeakers fall silent; afterwards all sounds go on where they were.

    /// One loudspeaker, or one good ear: nothing is lost on the other side.
    static inline bool Mono = false;

    /// Once a frame, after everything has moved. `seconds` is the frame's length in real time.
    static void Update(float seconds);

    /// What the last frame sounded like: left and right in turn, `Frequency` times a second. Only when opened silently.
    static std::span<const float> LastFrame();
    static constexpr int Frequency = 44100;
};

}  // namespace engine
