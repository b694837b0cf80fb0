#pragma once
// How loud a sound is to people, and whether they notice it among others.
#include "content/sounds/synth/Signal.h"

#include <array>

namespace content::synth {

enum class Measure { Loudest, Whole };  ///< The loudest 0.4 s of a short sound; all of a loop or a piece of music.

/// In LUFS, as broadcasters measure it (EBU R 128).
double Loudness(const Stereo& sound, Measure measure);

/// Brings a sound to a loudness. Peaks that would not fit are turned down for a moment, not cut.
void SetLoudness(Stereo& sound, double loudness, Measure measure);
void Limit(Stereo& sound, double peak = 0.89);

/// The energy of a sound in each tenth of a second, in twenty bands of hearing.
class Hearing {
public:
    explicit Hearing(const Stereo& sound);

    /// In how many bands it stands above another sound between two times. Below two nobody notices it.
    int BandsAbove(const Hearing& other, double from, double to) const;

private:
    std::array<std::vector<float>, 20> _bands;
};

}  // namespace content::synth
