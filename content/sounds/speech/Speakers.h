#pragma once
// The cast: who speaks. Three recorded voices are the larynx of all; body, pitch, pace, breath and roughness make
// different people of them. Keep two of them apart by 8 % in size or 15 % in pitch.
#include "content/sounds/synth/Signal.h"

#include <string>
#include <string_view>

namespace content::speech {

enum class Larynx { Man, Woman, Scotsman };

struct Speaker {
    const char* Name;
    Larynx Voice;
    double Size;                         ///< Of the throat: above 1 a smaller body.
    double Pitch;                        ///< Hz, on average.
    double Melody;                       ///< How far the pitch swings.
    double Pace;                         ///< Above 1 slower.
    double Breath = 0.1, Roughness = 0;  ///< 0..1
};

struct Mood {
    double Pitch = 1, Melody = 1, Speed = 1;
    double Breath = 0;  ///< So much more of it.
    double Edge = 0;    ///< Decibels; a raised voice is harder, not only louder.
};
constexpr Mood Calm, Shouting{1.3, 1.5, 1.08, 0.5, 4}, Afraid{1.45, 1.9, 1.2, 1.5, 5};

extern const Speaker Hero, YoungMan, Clerk, HeavyMan, OldMan, Woman, YoungWoman, OldWoman, Boy, Thug, Officer;

/// Two to eight words sound best; short sentences hide the machine.
synth::Signal Say(const Speaker& speaker, std::string_view text, const Mood& mood = Calm);

}  // namespace content::speech
