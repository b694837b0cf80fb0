#pragma once
#include "content/sounds/Recipe.h"
#include "engine/audio/SoundClip.h"

#include <filesystem>
#include <mutex>

namespace content {

/// One variant of a recipe, and its place in the cache.
class MadeSound {
public:
    /// `version` is another one whenever the code that makes it has changed.
    MadeSound(const Recipe& recipe, int variant, size_t version);

    const std::string& Name() const { return _name; }
    Kind Of() const { return _recipe.Of; }

    std::filesystem::path File() const;  ///< In the cache.

    /// From the cache; whoever wants it first makes it, and others wait. May be called beside the game.
    engine::Samples Get();

private:
    engine::Samples Make() const;

    const Recipe _recipe;
    const int _variant;
    std::string _name;
    size_t _version;
    std::mutex _making;
};

engine::Samples ToSamples(const synth::Stereo& sound);

}  // namespace content
