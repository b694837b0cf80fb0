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

void AudioOutput::Update(float seconds) {
    constexpr float TryAgainAfter = 3;
    static float sinceCheck = 0;
    if ((sinceCheck += seconds) > TryAgainAfter) {
        sinceCheck = 0;
        if (Device::IsLost()) {
            Voices::SilenceAll();
            Device::Open();
        }
    }
    Voices::Update(seconds);
}

std::span<const float> AudioOutput::LastFrame() { return Device::LastFrame(); }

}  // namespace engine
