/*
 * Turns the list of spoken lines into recipes: one clip for each line, trimmed so that it starts
 * at once, and one loop of a murmuring crowd mixed from eighteen picks of the same list. Both get
 * their voices from Say(), which makes sound from speaker, words and mood.
 */
#include "content/sounds/Recipe.h"
#include "content/sounds/speech/Lines.h"
#include "content/sounds/synth/Sources.h"

#include <algorithm>
#include <cmath>

namespace content {

using namespace speech;

/// Ninety voices at once, a third of them backwards, none of whom can be understood.
static synth::Signal Murmur() {
    constexpr double Length = 16;
    constexpr size_t Voices = 90, Different = 18;
    std::vector<synth::Signal> talk;
    const std::vector<SpokenLine>& lines = AllLines();
    for (size_t i = 0; i < Different; ++i) {
        // Spreads the picks evenly: of 360 lines it takes 0, 20, 40 and so on, not just the first
        // group's.
        const SpokenLine& line = lines[i * lines.size() / Different];
        talk.push_back(Say(line.Who, line.English()).LowPass(2600));
    }
    synth::Signal crowd;
    for (size_t i = 0; i < Voices; ++i) {
        synth::Signal one = talk[i % talk.size()];
        if (i % 3 == 0) one.Reverse();
        one.Speed(synth::Between(0.88, 1.12)).Fade(0.15, 0.2);
        crowd.Add(one, synth::Between(0, Length), synth::Between(0.2, 1));
    }
    return crowd.Room(1.6, 0.9, 0.6, 2200).Loop(Length);
}

/// The models draw breath for a fifth of a second. Whoever is bumped into answers at once.
static synth::Signal AtOnce(synth::Signal line) {
    constexpr float Quiet = 0.02f;
    constexpr size_t Before = synth::Rate / 50;
    std::vector<float>& values = line.Values;
    const auto first = std::ranges::find_if(values, [](float value) { return std::fabs(value) > Quiet; });
    const auto silent = size_t(first - values.begin());
    // Keeps 20 milliseconds before the first loud sample. If there is none, first is the end, and
    // only the last 20 milliseconds remain.
    if (silent > Before) values.erase(values.begin(), first - std::ptrdiff_t(Before));
    return line.Fade(0.01, 0);
}

std::vector<Recipe> SpeechSounds() {
    std::vector<Recipe> recipes;
    for (const SpokenLine& line : AllLines()) {
        // The captured reference outlives this loop because AllLines() keeps its list.
        Recipe recipe = Once("speech/" + line.Name, Kind::Speech, 1,
                             [&line] { return AtOnce(Say(line.Who, line.English(), line.How)); });
        recipe.Data = line.Who.Name + std::to_string(line.How.Pitch) + std::string(line.English());
        recipes.push_back(std::move(recipe));
    }
    recipes.push_back(Looped("air/murmur", Kind::Air, Murmur));
    return recipes;
}

}  // namespace content
