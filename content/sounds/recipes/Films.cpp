// What only sequences sound like.
#include "content/sounds/Recipe.h"
#include "content/sounds/music/Band.h"
#include "content/sounds/synth/Elements.h"

namespace content {
namespace {

// ---- "One minute" ----

synth::Signal Watch() {
    synth::Signal ticks(1);
    for (const double at : {0.0, 0.25, 0.5, 0.75})
        ticks.Add(synth::Tap(0.003).HighPass(at == 0 || at == 0.5 ? 2200 : 3000), at, 0.7);
    return ticks.Loop(1);
}
synth::Signal WatchStops() { return synth::Tap(0.004).Add(synth::Tap(0.003), 0.055, 0.6).Tail(0.1); }

/// Grief's fifth, sinking; then nothing for as long as she waits.
music::Piece Alone() {
    using namespace music;
    const Harmony all = Chords("Bm | G | Em | F#sus");
    // clang-format off
    return {.Tempo = 60, .Bars = 4, .Chords = all, .Tracks = {
        {&Cello, Melody("<.4 _:1 F#3:1.5 B2:.5 B2:1 | D3:1.5 G2:.5 G2:2 | B2:1 E3:3 | F#3:4 |"), 0, -0.1, 0.7},
        {&Piano, Melody("<.3 F#4:4 | D4:4 | B4:2 G4:2 | F#4:4 |"), -5, 0.2, 0.7},
        {&Carpet, Held(all, 3, 38, 60, 0.3), -9, 0, 0.6, true}}};
    // clang-format on
}
/// The same fifth turned upward, and at last it is his.
music::Piece Back() {
    using namespace music;
    const Harmony all = Chords("D | Bm | G | A7sus | D | Bm | G | A7sus | D | D");
    // clang-format off
    return {.Tempo = 66, .Bars = 10, .Chords = all, .Tracks = {
        {&Strings, Melody("<.35 _:4 | D4:1.5 A4:.5 A4:2 | B4:1.5 F#4:.5 F#4:2 | E4:4 | <.5 D4:1.5 A4:.5 A4:2 | B4:1.5 F#5:.5 F#5:2 | G5:1 F#5:.5 E5:.5 D5:2 | E5:4 | <.8 D5:1.5 A5:.5 !A5:2 | F#5:4 |"), 0, 0, 0.7, true},
        {&Horns, FromBar(7, Melody("<.6 A3:1 D4:1 E4:1 A4:1 | !D4:1.5 A4:.5 !A4:2 | D5:4 |")), 2, 0, 0.6, true},
        {&Cello, Held(all, 1, 36, 52, 0.5), -3, -0.2, 0.6},
        {&Carpet, Held(all, 3, 50, 70, 0.4), -8, 0, 0.6, true},
        {&Harp, FromBar(4, music::Figure(Chords("D | Bm | G | A7sus | D | D"), "2:.5 3 4 5 6 5 4 3", 50, 0.35)), -9, 0.4, 0.6},
        {&CymbalRoll, AtBars({8}, 2, 2), -10, -0.2},
        {&GreatDrum, AtBars({8}, 3), -5}}};
    // clang-format on
}

}  // namespace

std::vector<Recipe> FilmSounds() {
    const auto plays = [](music::Piece (*write)()) { return [write] { return music::Perform(write(), false); }; };
    return {
        Looped("film/watch", Kind::Clicks, Watch, -3),
        Once("film/watch-stops", Kind::Clicks, 1, WatchStops, 4),
        Once("film/alone", Kind::Music, 1, plays(Alone), -3),
        Once("film/back", Kind::Music, 1, plays(Back)),
    };
}

}  // namespace content
