#include "engine/audio/AudioOutput.h"

#include "engine/audio/Device.h"
#include "engine/audio/Voices.h"

namespace engine {

bool AudioOutput::Open() { return Device::Open(); }
bool AudioOutput::OpenSilent(const std::filesystem::path& recording) { return Device::OpenSilent(recording); }
void AudioOutput::Close() {
    Voices::SilenceAll();
    Device::Close();
}

/// Looks now and then whether the loudspeakers are still there, and for others if not.
static void KeepConnected(float seconds) {
    constexpr float Interval = 5;
    static float since = 0;
    static bool isLost = false;
    if ((since += seconds) < Interval) return;
    since = 0;
    isLost = isLost || Device::IsLost();
    if (!isLost) return;
    Voices::SilenceAll();
    isLost = !Device::Open();
}

void AudioOutput::Update(float seconds) {
    KeepConnected(seconds);
    Voices::Update(seconds);
}

std::span<const float> AudioOutput::LastFrame() { return Device::LastFrame(); }

}  // namespace engine
