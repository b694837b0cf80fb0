#include "content/sounds/music/Band.h"
#include "content/sounds/synth/Elements.h"
#include "content/sounds/synth/Sources.h"
#include "content/story/chapter3/statue/Statue.h"

namespace content::statue {

using namespace synth;

namespace {

/// A tongue of steel that somebody has wound up.
Signal Tongue(double frequency, double, double force) {
    Signal note = Sine(2.2, frequency).Decay(1.9, 0.002);
    note.Add(Sine(1, frequency * 2.01).Decay(0.7, 0.001), 0, 0.22)
        .Add(Sine(0.5, frequency * 5.4).Decay(0.2, 0.001), 0, 0.3 * force);
    return note.Add(Tap(0.002).HighPass(3000), 0, 0.16).Gain(force);
}
const music::Instrument MusicBox{"music box", Tongue, 60, 100};

/// What it hums while it waits. Nobody hears the end.
music::Piece Lullaby() {
    using namespace music;
    const Harmony all = Chords("D | G | D | A7");
    // clang-format off
    return {.Tempo = 80, .Bars = 4, .Chords = all, .Tracks = {
        {&MusicBox, Melody("<.6 A5:1 D6:1.5 A5:.5 F#5:1 | B5:1 D6:1 B5:2 | A5:1 F#5:1 D5:1 F#5:1 | E5:2 C#5:2 |"), 0, 0.1, 0.8},
        {&MusicBox, music::Figure(all, "2:1 4 3 4", 60, 0.3), -8, -0.2, 0.8}}};
    // clang-format on
}

}  // namespace

Recipe MusicOfTheKey() {
    return Once(
        "film/music-box", Kind::Music, 1, [] { return music::Perform(Lullaby(), false); }, -4);
}

}  // namespace content::statue
