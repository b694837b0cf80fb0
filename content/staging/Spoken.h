#pragma once
// What a spoken line needs beside its sound.
#include "engine/audio/SoundClip.h"
#include "game/language/Sentence.h"

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace content::staging {

/// A line in all languages: "subtitle/film/" + `key`. Without a key, as it stands.
std::shared_ptr<game::Sentence> ToRead(std::string_view key, const std::string& line);

/// What a mouth does to a voice, fifty times a second: A, E, I, O, U and loudness.
std::vector<std::array<float, 6>> Lips(const engine::SoundClip& clip);

}  // namespace content::staging
