#pragma once
#include "engine/audio/SoundClip.h"

/// A clip of so many seconds. Nothing of it is heard.
inline std::shared_ptr<engine::SoundClip> NewTone(float seconds, std::string name = "tone") {
    engine::Samples samples{.Frequency = 8000, .Frames = size_t(seconds * 8000)};
    samples.Values = std::shared_ptr<int16_t[]>(new int16_t[samples.Frames]{});
    return std::make_shared<engine::SoundClip>(std::move(name), std::move(samples));
}
