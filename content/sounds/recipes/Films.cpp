// What only sequences sound like.
#include "content/sounds/Recipe.h"
#include "content/sounds/music/Band.h"
#include "content/sounds/synth/Elements.h"

namespace content {
namespace {

// ---- her watch ----

synth::Signal Watch() {
    synth::Signal ticks(1);
    for (const double at : {0.0, 0.25, 0.5, 0.75})
        ticks.Add(synth::Tap(0.003).HighPass(at == 0 || at == 0.5 ? 2200 : 3000), at, 0.7);
    return ticks.Loop(1);
}
synth::Signal WatchStops() { return synth::Tap(0.004).Add(synth::Tap(0.003), 0.055, 0.6).Tail(0.1).HighPass(1800); }

// ---- what is afraid, and what hangs ----

/// A room in which nothing moves: hardly anything, and that is high and glassy.
synth::Signal Stillness() {
    synth::Signal air = synth::Noise(8).Tail(0.2).BandPass(260, 0.4).Loop(8).Full() * 0.35;
    return air.Add(synth::Sine(8, 1318), 0, 0.012).Add(synth::Sine(8, 1325), 0, 0.01).Add(synth::Sine(8, 55), 0, 0.12);
}
/// Two short notes like a dropped spoon.
synth::Signal Hiccup() {
    return synth::Plate(1480, 0.12, 0.002)
        .Add(synth::Plate(2090, 0.16, 0.002), 0.11, 0.8)
        .Tail(0.5)
        .Room(0.4, 0.9, 0.3);
}
/// The same from somebody as large as a house.
synth::Stereo GreatHiccup() {
    const synth::Signal spoon =
        synth::Plate(1480, 0.12, 0.002).Add(synth::Plate(2090, 0.2, 0.002), 0.12, 0.9).Speed(0.42).Tail(0.4);
    return synth::Stereo(spoon, spoon).Add(synth::Hall(synth::Stereo(spoon), 3, 3.2, 4200, 0.07), 0, 0.6);
}
/// One drop on a stone floor. After so long a silence it is loud.
synth::Signal Tock() {
    return synth::Tap(0.005)
        .Add(synth::Sine(0.09, 620).Fade(0.002, 0.08), 0.004, 0.8)
        .Tail(0.9)
        .Room(0.9, 1.4, 0.4, 5000);
}
/// Soles on a smooth floor, one after the other.
synth::Signal Slides() {
    synth::Signal soles(1.8);
    for (const double at : {0.0, 0.9})
        soles.Add(
            synth::Noise(0.8).BandPass({{0, 700}, {0.8, 1500}}, 0.7).Shape({{0, 0}, {0.25, 1}, {0.7, 0.5}, {0.8, 0}}),
            at, 0.8);
    return soles.Loop(1.8);
}
/// Feet of porcelain.
synth::Signal SmallStep(int variant) {
    return synth::Plate(1150 + 90 * variant, 0.05, 0.002)
        .Add(synth::Tap(0.003), 0, 0.8)
        .Tail(0.3)
        .HighPass(500)
        .Drive(1.5)
        .Room(0.5, 0.8, 0.2);
}
synth::Signal Clasp() {
    return synth::Tap(0.003).HighPass(1800).Add(synth::Plate(2600, 0.1, 0.001), 0.03, 0.4).Tail(0.3);
}
synth::Signal Lick() {
    return synth::Noise(0.28)
        .BandPass({{0, 900}, {0.12, 2400}, {0.28, 1300}}, 1.2)
        .Shape({{0, 0}, {0.06, 0.8}, {0.2, 0.5}, {0.28, 0}})
        .Tail(0.1);
}

/// The fifth that was his, as light as a morning.
music::Piece Morning() {
    using namespace music;
    const Harmony all = Chords("D | G | D/F# | A7sus | D | G | D | D");
    // clang-format off
    return {.Tempo = 72, .Bars = 8, .Chords = all, .Tracks = {
        {&Strings, Melody("<.5 D4:1.5 A4:.5 !A4:2 | B4:2 G4:2 | <.4 F#4:1.5 A4:.5 D5:2 | E5:4 | <.45 D4:1.5 A4:.5 A4:2 | B4:2 D5:2 | D5:4 | D5:4 |"), -2, 0, 0.7, true},
        {&Piano, Melody("<.35 D5:1 F#5:1 A5:2 | G5:2 B5:2 | A5:4 | G5:2 E5:2 | D5:1 F#5:1 A5:2 | B5:4 | A5:4 | D6:4 |"), -4, 0.2, 0.7},
        {&Carpet, Held(all, 3, 50, 70, 0.4), -8, 0, 0.6, true}}};
    // clang-format on
}

// ---- the star, and a hall with a desk ----

/// Light that gropes: glass, far away.
synth::Signal Thread() {
    synth::Signal glass(6);
    for (const double pitch : {622.0, 624.5, 933.0, 1244.0, 1865.0}) glass.Add(synth::Sine(6, pitch), 0, 60 / pitch);
    return glass.Add(synth::Noise(6).BandPass(2400, 3), 0, 0.05).Loop(6).Full() * 0.5;
}
synth::Signal Radio() {
    return synth::Noise(0.14).BandPass(2100, 0.8).Fade(0.002, 0.03).Add(synth::Tap(0.003), 0, 0.8);
}
/// A tree full of birds gets up.
synth::Signal Wings() {
    synth::Signal wings(2.2);
    for (int bird = 0; bird < 9; ++bird)
        for (int beat = 0; beat < 14; ++beat)
            wings.Add(synth::Noise(0.05).BandPass(700 + 130 * bird, 0.8).Fade(0.012, 0.03),
                      0.07 * bird + (0.078 + 0.004 * bird) * beat, 0.5 * std::exp(-0.13 * beat));
    return wings.Room(0.5, 0.8, 0.2);
}
/// Old tubes come on when they like.
synth::Signal Tubes() {
    synth::Signal tubes(1.6);
    for (const double at : {0.0, 0.30, 0.46})
        tubes.Add(synth::Plate(1900, 0.1, 0.002), at, 0.4).Add(synth::Tap(0.003), at, 0.8);
    return tubes.Add(synth::Sine(1.1, 100).Drive(3).HighPass(300).Fade(0.1, 0.8), 0.46, 0.12);
}
/// It is sorry to disturb.
synth::Signal Alarm() {
    synth::Signal gong(1.2);
    gong.Add(synth::Plate(523, 0.7, 0.004), 0, 0.8).Add(synth::Plate(415, 0.8, 0.004), 0.42, 0.8);
    return gong.Room(0.8, 1.2, 0.35).Loop(1.2);
}

/// What one hears when a hero kneels; and what he has brought.
music::Piece Poster() {
    using namespace music;
    const Harmony all = Chords("D | D | D");
    // clang-format off
    return {.Tempo = 78, .Bars = 3, .Chords = all, .Tracks = {
        {&Horns, Melody("<.55 D3:1 A3:1 D4:1 <.8 A4:1 | _:4 | _:4 |"), 2, 0, 0.6, true},
        {&Strings, Melody("<.4 D3:2 <.7 D4:2 | _:4 | _:4 |"), -2, 0, 0.7, true},
        {&Harp, Melody("_:4 | <.5 _:.5 A5:.5 F#6:3 | _:4 |"), 0, 0.2, 0.7}}};
    // clang-format on
}

}  // namespace

std::vector<Recipe> FilmSounds() {
    const auto plays = [](music::Piece (*write)()) { return [write] { return music::Perform(write(), false); }; };
    return {
        Looped("film/watch", Kind::Clicks, Watch, -3),
        Once("film/watch-stops", Kind::Clicks, 1, WatchStops, 4),
        Looped("film/stillness", Kind::Air, Stillness, -8),
        Once("film/hiccup", Kind::Clicks, 1, Hiccup, 6),
        Once("film/great-hiccup", Kind::Foes, 1, GreatHiccup, 3),
        Once("film/tock", Kind::Clicks, 1, Tock, 9),
        Looped("film/slides", Kind::Clicks, Slides, -6),
        Once("film/small-step", Kind::Clicks, 5, SmallStep, -3),
        Once("film/clasp", Kind::Clicks, 1, Clasp, 2),
        Once("film/lick", Kind::Clicks, 1, Lick, -2),
        Looped("film/thread", Kind::Air, Thread, -2),
        Once("film/radio", Kind::Clicks, 1, Radio, -6),
        Once("film/wings", Kind::Clicks, 1, Wings, -3),
        Once("film/tubes", Kind::Clicks, 1, Tubes, -2),
        Looped("film/alarm", Kind::Clicks, Alarm, -4),
        Once("film/poster", Kind::Music, 1, plays(Poster), 0),
        Once("film/morning", Kind::Music, 1, plays(Morning), -1),
    };
}

}  // namespace content
