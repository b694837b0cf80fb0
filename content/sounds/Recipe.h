#pragma once
// What the game sounds like: a list of recipes, each with its name and its kind.
#include "content/sounds/synth/Signal.h"

#include <concepts>
#include <functional>
#include <string>
#include <vector>

namespace content {

/// Sounds of one kind are equally loud and have equal rights (`Mix.h`).
enum class Kind {
    // clang-format off
    Steps, Cloth, Wind, Blows, Booms, Beams, BeamLoops, Rubble, Engines, Horns, Air, Fires, Far, Foes, Guns, Clicks, Rewards,
    Music, Speech
    // clang-format on
};

struct Recipe {
    /// Gets the number of the variant, from 0. A recipe that doesn't care takes nothing: chance makes the difference.
    struct Maker : std::function<synth::Stereo(int)> {
        using function::function;
        template <std::invocable Make>
        Maker(Make make) : function([make](int) { return synth::Stereo(make()); }) {}
    };

    std::string Name;  ///< As a path: "hero/punch".
    Kind Of;
    int Variants;  ///< More than one are called "hero/punch-1", "-2"…
    Maker Make;
    double Louder = 0;  ///< Decibels above its kind.
    bool Loops = false;
    std::string Data = {};  ///< What else decides on it, like a spoken line: it is made anew when this changes.
};

inline Recipe Once(std::string name, Kind kind, int variants, Recipe::Maker make, double louder = 0) {
    return {std::move(name), kind, variants, std::move(make), louder};
}
inline Recipe Looped(std::string name, Kind kind, Recipe::Maker make, double louder = 0) {
    return {std::move(name), kind, 1, std::move(make), louder, true};
}

std::vector<Recipe> HeroSounds();
std::vector<Recipe> BeamSounds();
std::vector<Recipe> DestructionSounds();
std::vector<Recipe> TrafficSounds();
std::vector<Recipe> AirSounds();
std::vector<Recipe> LifeSounds();
std::vector<Recipe> ImpactSounds();
std::vector<Recipe> FoeSounds();
std::vector<Recipe> MachineSounds();
std::vector<Recipe> PeopleSounds();
std::vector<Recipe> InterfaceSounds();
std::vector<Recipe> GiftSounds();
std::vector<Recipe> MusicSounds();
std::vector<Recipe> SpeechSounds();
std::vector<Recipe> FilmSounds();

}  // namespace content
