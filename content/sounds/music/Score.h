#pragma once
// Music as it is written down: notes by name, chords by their symbols, and who plays them. A bar has four beats.
#include "content/sounds/synth/Signal.h"

#include <span>
#include <string_view>
#include <vector>

namespace content::music {

constexpr double BeatsInBar = 4;

struct Note {
    double At, Length;  ///< Beats.
    int Pitch;          ///< 60 is C4.
    double Force;       ///< 0..1
};
using Notes = std::vector<Note>;

Notes operator+(Notes a, const Notes& b);  ///< Both at once.
Notes FromBar(int bar, Notes notes);       ///< The same later; the first bar is 0.

/// "D4:1.5 A4:.5 !A4:2 | [D4 F#4]:2 _:2 |": a length stays until the next one, `!` is an accent, `_` a rest, `<.5` sets
/// the force from here on. A bar line must stand where a bar is full.
Notes Melody(std::string_view text, int higher = 0);

struct Chord {
    double At, Length;
    int Bass;  ///< 0 is C, 11 is B; so are the tones.
    std::vector<int> Tones;
};
using Harmony = std::vector<Chord>;

bool Belongs(const Chord& chord, int pitch);
const Chord& ChordAt(const Harmony& harmony, double beat);

/// "D | Bm7 G/B | A7sus | %": the chords of a bar share it, and % repeats the bar before.
Harmony Chords(std::string_view text);
Harmony operator+(Harmony a, const Harmony& b);  ///< One after the other.

/// Held chords whose voices move as little as they can.
Notes Held(const Harmony& harmony, int voices, int low, int high, double force = 0.5);
/// "1:.5 3 5 !4": a figure of chord tones that begins anew in each bar. 1 is the bass at or above `low`, 2 and on the
/// tones above it.
Notes Figure(const Harmony& harmony, std::string_view figure, int low, double force = 0.6);
/// Held notes struck in a rhythm of equal steps: "x..X", `X` harder. Each sounds for `length` beats.
Notes Struck(const Notes& held, std::string_view steps, double length, double force = 0.6);
/// Drums: one bar of equal steps, repeated; 1..9 is the force and a point a rest.
Notes Drummed(std::string_view steps, int fromBar, int bars);
Notes AtBars(std::initializer_list<int> bars, double length, double beatsBefore = 0);

struct Instrument {
    const char* Name;
    synth::Signal (*Play)(double frequency, double seconds, double force);
    int Low = 0, High = 0;  ///< What it can play; drums have no pitch.
};

struct Track {
    const Instrument* Player;
    Notes Written;
    double Level;            ///< Decibels against the tune, as loud as it is heard, whoever plays.
    double Side = 0;         ///< −1 is left.
    double Hall = 0.5;       ///< How much of it is heard back from the room.
    bool IsSection = false;  ///< Several players, spread from left to right.
};

constexpr int NoTune = -1;

struct Piece {
    double Tempo;  ///< Beats a minute.
    int Bars;
    Harmony Chords;
    std::vector<Track> Tracks;
    int Tune = 0;  ///< The track that carries it.

    double Seconds(double beats) const { return beats * 60 / Tempo; }
};

struct Composition {
    const char* Name;
    Piece (*Write)();
    double Louder = 0;  ///< Decibels above other music.
    bool Loops = true;
};
std::span<const Composition> Compositions();

synth::Stereo Perform(const Piece& piece, bool loops);

}  // namespace content::music
