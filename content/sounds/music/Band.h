#pragma once
// Who plays.
#include "content/sounds/music/Score.h"

namespace content::music {

// Brass, strings and winds.
extern const Instrument Horns, Trumpets, Trombones, Strings, ShortStrings, Cello, Flute, Choir;
// Struck and plucked.
extern const Instrument Piano, ElectricPiano, Vibraphone, Marimba, Bells, Harp, MutedGuitar, Bass, Timpani;
// Electronic.
extern const Instrument GrowlingBass, Runner, Carpet;
// Drums; their pitch does not matter.
extern const Instrument Kick, Snare, Brush, Rim, HiHat, Shaker, GreatDrum, Cymbal, CymbalRoll;

/// Strings that are drawn in for so long, and ring on.
synth::Signal BowedStrings(double frequency, double seconds, double force, double attack, double tail);

}  // namespace content::music
