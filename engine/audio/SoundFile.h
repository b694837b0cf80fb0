#pragma once
// Sounds on the disk: WAV files of 16 bits, which any player opens.
#include "engine/audio/SoundClip.h"

#include <filesystem>
#include <optional>

namespace engine {

/// The samples are read where and when they are needed. None when there is no such file or it is no such sound.
std::optional<Samples> OpenSoundFile(const std::filesystem::path& file);

/// Makes missing folders. Whoever reads meanwhile sees the whole file or none.
bool WriteSoundFile(const std::filesystem::path& file, const Samples& samples);

}  // namespace engine
