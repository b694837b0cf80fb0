/*
 * Makes the sounds of the roof films out of synthesised parts. Each function wraps a lambda that
 * layers thumps, stones, noise or tones at given times and levels, and hands it to Once or Looped
 * under a key of its own. They share no state and can be called in whatever order; the last one
 * performs a written piece of music instead of layering signals.
 */
#include "content/sounds/music/Band.h"
#include "content/sounds/synth/Elements.h"
#include "content/sounds/synth/Sources.h"
#include "content/story/chapter1/roof/Blow.h"

namespace content::blow {

using namespace synth;

/// Once, from inside.
Recipe Heartbeat() {
    return Once(
        "film/heartbeat", Kind::Blows, 1,
        [] {
        return Signal(1.4)
            .Add(Thump(74, 38, 0.30).LowPass(190), 0, 1)
            .Add(Thump(66, 34, 0.36).LowPass(150), 0.24, 0.75)
            .Room(1.2, 1.2, 0.18, 700);
        },
        4);
}

/// Something hard runs over somebody soft.
Recipe StoneGrows() {
    return Once(
        "film/stone-grows", Kind::Foes, 1,
        [] {
        Signal runs = Dust(1.3, {{0, 30}, {0.5, 240}, {1.1, 60}, {1.3, 4}}, 1.4).BandPass(2600, 0.6).Full();
        // Fourteen splinters climb from 1900 to 5280, the last at 1.025, so the closing stone at
        // 1.16 falls after them.
        for (int i = 0; i < 14; ++i) runs.Add(Splinter(1900 + 260 * i), 0.05 + 0.075 * i, 0.22);
        return runs.Add(Stone(0.7), 1.16, 0.7).Room(0.6, 0.9, 0.2);
        },
        0);
}

Recipe StoneCracks(int number) {
    // The number is part of the key, so each size is a sound of its own. For 2 it is Stone(0.9)
    // with 11 chips, the last at 0.38.
    return Once("film/stone-cracks-" + std::to_string(number), Kind::Rubble, 1, [number] {
        Signal crack = Stone(0.5 + 0.2 * number);
        for (int i = 0; i < 5 + 3 * number; ++i) crack.Add(Stone(0.12), 0.03 + 0.035 * i, 0.5);
        return crack.Add(Splinter(2300), 0.01, 0.3);
    });
}

/// Bone, stone, and then all the air between here and the horizon.
Recipe TheBlow() {
    return Once(
        "film/the-blow", Kind::Booms, 1,
        [] {
        Signal blow = Thump(150, 24, 1.5).Drive(2.2).Full();
        blow.Add(Tap(0.004), 0, 0.9).Add(Stone(1), 0, 0.9).Add(Stone(0.8), 0.03, 0.7);
        blow.Add(Noise(0.5).LowPass({{0, 5200}, {0.5, 300}}).Decay(0.45, 0.001).Full(), 0, 0.7);
        return Stereo(blow, blow).Add(Hall(Stereo(blow), 4, 3.5, 1500, 0.16), 0, 0.35);
        },
        8);
}

// The two tones lie 7 apart, so they beat seven times a second.
Recipe Ringing() {
    return Once(
        "film/ringing", Kind::Air, 1, [] { return (Sine(4, 3140) + Sine(4, 3147) * 0.6).Fade(0.02, 3.4) * 0.25; }, -6);
}

/// Nobody is up here.
Recipe WindAbove() {
    return Looped(
        "film/wind-above", Kind::Wind,
        [] {
        // Noise of 7 and a tail of 0.3 make the 7.3 that Wander spans; Loop and Sway take the 7.
        // Change them together.
        return BothSides([] {
            return Noise(7).Tail(0.3).BandPass(Wander(7.3, 0.5, 420, 0.5), 0.8).Loop(7).Full() * Sway(7, 0.4, 0.4);
        });
        },
        -7);
}

/// One breath in, then everything that he is.
Recipe Vantrel() {
    const auto write = [] {
        using namespace music;
        // Five chords for five bars. The held tracks follow from them, but the melodies are
        // written out and have to be changed by hand.
        const Harmony all = Chords("D | D | Bm | G | D");
        // clang-format off
        return music::Piece{.Tempo = 76, .Bars = 5, .Chords = all, .Tracks = {
            {&Horns, Melody("<.85 !D4:1.5 A4:.5 !A4:2 | A4:1 D5:1 !F#5:2 | F#5:1 E5:1 D5:2 | B4:2 D5:2 | <.6 A4:4 |"), 2, 0, 0.7, true},
            {&Strings, Melody("<.7 D5:1.5 A5:.5 !A5:2 | A5:4 | F#5:2 B5:2 | G5:4 | F#5:4 |"), 0, 0.1, 0.7, true},
            {&Trombones, Held(all, 2, 38, 54, 0.7), -3, -0.2, 0.6},
            {&Cello, Held(all, 1, 26, 40, 0.8), 0, 0, 0.6},
            {&Choir, Held(all, 3, 57, 76, 0.6), -4, 0, 0.8, true},
            {&GreatDrum, AtBars({1, 3}, 3), 0},
            {&Cymbal, AtBars({1}, 2), -6, 0.2}}};
        // clang-format on
    };
    return Once(
        "film/vantrel", Kind::Music, 1, [write] { return music::Perform(write(), false); }, 2);
}

}  // namespace content::blow
