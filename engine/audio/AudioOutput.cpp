/*
 * Hands the calls on to the sound device and the voices, and once a frame also looks after
 * loudspeakers that got lost. Closing silences the voices before their device goes.
 */
#include "engine/audio/AudioOutput.h"

#include "engine/audio/SoundDevice.h"
#include "engine/audio/Voices.h"

namespace engine {

bool AudioOutput::Open() { return SoundDevice::Open(); }
bool AudioOutput::OpenSilent(const std::filesystem::path& recording) { return SoundDevice::OpenSilent(recording); }
void AudioOutput::Close() {
    Voices::SilenceAll();
    SoundDevice::Close();
}
void AudioOutput::Hold(bool on) { SoundDevice::Hold(on); }

/// Looks now and then whether the loudspeakers are still there, and for others if not.
static void KeepConnected(float seconds) {
    constexpr float Interval = 5;
    static float since = 0;
    static bool isLost = false;
    if ((since += seconds) < Interval) return;
    since = 0;
    isLost = isLost || SoundDevice::IsLost();
    if (!isLost) return;
    Voices::SilenceAll();
    // A failed opening keeps isLost set and is tried again 5 seconds later; IsLost alone would say
    // no, as it does whenever nothing is open.
    isLost = !SoundDevice::Open();
}

void AudioOutput::Update(float seconds) {
    KeepConnected(seconds);
    Voices::Update(seconds);
}

std::span<const float> AudioOutput::LastFrame() { return SoundDevice::LastFrame(); }

}  // namespace engine
