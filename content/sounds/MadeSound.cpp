/*
 * Turns a recipe's variant into 16-bit samples and keeps them as a WAV file between runs. Get
 * looks in the cache first; otherwise Make runs Finished and ToSamples, and Get stores the result
 * and reopens it from the file. If it can't be stored, the samples in memory are returned.
 */
#include "content/sounds/MadeSound.h"

#include "content/sounds/Mix.h"
#include "content/sounds/synth/Chance.h"
#include "engine/audio/SoundFile.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/platform/Files.h"

#include <algorithm>

namespace content {

MadeSound::MadeSound(const Recipe& recipe, int variant, size_t version)
    : _recipe(recipe),
      _variant(variant),
      _name(recipe.Variants > 1 ? recipe.Name + "-" + std::to_string(variant + 1) : recipe.Name) {
    const double loudness = MixOf(recipe.Of).Loudness + recipe.Louder;
    // The hash goes into the file's name, so new code, recipe data or loudness leads to a new
    // file, and the old one is no longer found.
    _version = version ^ std::hash<std::string>()(recipe.Data + std::to_string(loudness));
}

std::filesystem::path MadeSound::File() const {
    return engine::Files::Cache() / "sounds" / (_name + "." + std::to_string(_version) + ".wav");
}

engine::Samples MadeSound::Get() {
    // Held while the sound is made, so a second caller waits and then finds the file.
    const std::lock_guard lock(_making);
    const std::filesystem::path file = File();
    if (const std::optional<engine::Samples> kept = engine::OpenSoundFile(file)) return *kept;
    const engine::Samples made = Make();
    if (engine::Files::HasRoomToCache() && engine::WriteSoundFile(file, made))
        return engine::OpenSoundFile(file).value_or(made);  // which needs no memory
    engine::Log::Warning("sounds are made anew in each run: nothing more is kept in ", engine::Files::Cache().string());
    return made;
}

engine::Samples MadeSound::Make() const { return ToSamples(Finished(_recipe, _variant)); }

/// With dither, or what fades away would end in a buzz.
static int16_t Rounded(float value, double dither) {
    // Clamped after the dither, which could push a full peak past what 16 bits hold.
    return int16_t(std::lrint(std::clamp(value + dither, -1., 1.) * 32767));
}

engine::Samples ToSamples(const synth::Stereo& sound) {
    engine::Samples samples{.Frequency = synth::Rate, .Channels = sound.IsMono() ? 1 : 2, .Frames = sound.Left.Size()};
    const std::shared_ptr<int16_t[]> values(new int16_t[samples.Frames * size_t(samples.Channels)]);
    // Stereo values alternate, left before right.
    int16_t* next = values.get();
    for (size_t i = 0; i < samples.Frames; ++i) {
        const double dither = (synth::Chance() - synth::Chance()) / 65536;
        *next++ = Rounded(sound.Left.Values[i], dither);
        if (!sound.IsMono()) *next++ = Rounded(sound.Right.Values[i], dither);
    }
    samples.Values = values;
    return samples;
}

}  // namespace content
