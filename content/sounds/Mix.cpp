#include "content/sounds/Mix.h"

#include "content/sounds/synth/Chance.h"
#include "engine/audio/AudioMixer.h"

#include <algorithm>
#include <cassert>

namespace content {

using synth::Measure;

// clang-format off
constexpr KindMix Mix[] = {
    // kind           group       loudness                prio. at once
    {Kind::Steps,     "Steps",     -29, Measure::Loudest, 3,  8},
    {Kind::Cloth,     "Cloth",     -30, Measure::Loudest, 4,  4},
    {Kind::Wind,      "Wind",      -22, Measure::Whole,   8,  3},
    {Kind::Blows,     "Blows",     -17, Measure::Loudest, 8,  6},
    {Kind::Booms,     "Booms",     -16, Measure::Loudest, 9,  4},
    {Kind::Beams,     "Beams",     -20, Measure::Loudest, 8,  3},
    {Kind::BeamLoops, "BeamLoops", -22, Measure::Whole,   8,  3},
    {Kind::Rubble,    "Rubble",    -18, Measure::Loudest, 6,  8},
    {Kind::Engines,   "Engines",   -26, Measure::Whole,   2, 10},
    {Kind::Horns,     "Horns",     -21, Measure::Loudest, 5,  4},
    {Kind::Air,       "Air",       -33, Measure::Whole,   4, 10},
    {Kind::Fires,     "Fires",     -33, Measure::Whole,   4,  5},
    {Kind::Far,       "Far",       -24, Measure::Loudest, 3, 10},
    {Kind::Foes,      "Foes",      -18, Measure::Loudest, 7,  6},
    {Kind::Guns,      "Guns",      -19, Measure::Loudest, 7,  3},
    {Kind::Clicks,    "Clicks",    -27, Measure::Loudest, 9,  4},
    {Kind::Rewards,   "Rewards",   -20, Measure::Loudest, 9,  3},
    {Kind::Music,     "Music",     -18, Measure::Whole,   10, 4},
    {Kind::Speech,    "Speech",    -17, Measure::Whole,   9,  4},
};
// clang-format on

const KindMix& MixOf(Kind kind) {
    const KindMix& mix = Mix[size_t(kind)];
    assert(mix.Of == kind);
    return mix;
}

void SetUpMixer() {
    engine::AudioMixer& mixer = *engine::AudioMixer::Main();
    for (const KindMix& kind : Mix) {
        engine::MixerGroup& group = mixer.Group(kind.Group);
        group.Priority = kind.Priority;
        group.MaxVoices = kind.AtOnce;
        group.IsEffect = kind.Of != Kind::Music && kind.Of != Kind::Speech;
    }
    // Words are understood also in a pursuit, and a cry for help while a tower falls.
    for (const Kind kind : {Kind::Music, Kind::Engines, Kind::Wind, Kind::Rubble})
        mixer.MakeRoom(MixOf(kind).Group, "Speech", -6);
    for (const Kind kind : {Kind::Air, Kind::Fires, Kind::Far}) mixer.MakeRoom(MixOf(kind).Group, "Speech", -9);
    mixer.MakeRoom("Booms", "Speech", -8);
    // What hits is felt more when the music holds its breath.
    mixer.MakeRoom("Music", "Booms", -3, 0.3f);
    mixer.MakeRoom("Music", "Blows", -3, 0.15f);
}

/// Silence at the end costs memory, and a voice that another sound could have.
static void CutSilence(synth::Stereo& sound) {
    constexpr double Heard = 0.001;  // of the highest peak
    const std::vector<float>& values = sound.Left.Values;
    const float peak = std::fabs(*std::ranges::max_element(values, {}, [](float value) { return std::fabs(value); }));
    size_t end = values.size();
    while (end > 1 && std::fabs(values[end - 1]) < peak * Heard) --end;
    sound.Each([end](synth::Signal& side) {
        if (side.Size() > 0) side.Values.resize(end);
        side.HighPass(45).Fade(0.0005, 0.02);
    });
}

synth::Stereo Finished(const Recipe& recipe, int variant) {
    synth::SeedDice(recipe.Name + char('1' + variant));
    synth::Stereo sound = recipe.Make(variant);
    if (recipe.Loops)  // what nobody hears would only take the room of what is heard
        sound.Each([](synth::Signal& side) { side.AllAround([](synth::Signal& twice) { twice.HighPass(30); }); });
    else
        CutSilence(sound);
    const KindMix& mix = MixOf(recipe.Of);
    synth::SetLoudness(sound, mix.Loudness + recipe.Louder, mix.Measured);
    return sound;
}

}  // namespace content
