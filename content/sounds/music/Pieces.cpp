// The pieces. One idea holds them together: the leap of a fifth, made twice, a step apart (D A, B F#). The theme states
// it, the day hums it, the chase drives it, the boss turns it upside down, grief lets it sink back.
#include "content/sounds/Recipe.h"
#include "content/sounds/music/Band.h"

#include <span>

namespace content {

using namespace music;

/// The hero: D major. An opening, the tune twice, a middle part in borrowed chords, and the tune in full splendour.
static Piece Theme() {
    // The chord lists are chained to 36 bars, which must agree with `.Bars` and with the bars the
    // tracks name: the opening fills 0 to 3, `first` begins at 4, `again` at 12, `middle` at 20
    // and `again` once more at 28. `first` and `again` differ only in their seventh bar, for the
    // two endings of the tune.
    const Harmony opening = Chords("D | C/D | G/D | A7sus"), first = Chords("D | Bm | G | A | D | C | G Gm | D"),
                  again = Chords("D | Bm | G | A | D | C | G A | D"),
                  middle = Chords("Bb | C | Dm | C | Bb | Gm | A7sus | A"),
                  all = opening + first + again + middle + again;
    // Each bar has to add up to four beats, rests included, or what follows shifts against the
    // chords; the third has 1 + .5 + .5 + 1 + 1. Near the end the Bb fits the Gm in `first`, and
    // the last A leaves the tune open.
    const Notes tune = Melody(
        "D4:1.5 A4:.5 !A4:2 | B4:1.5 F#5:.5 !F#5:2 | G5:1 F#5:.5 E5:.5 D5:1 G5:1 | E5:3 _:1 |"
        "D4:1.5 A4:.5 !A4:2 | C5:1.5 G5:.5 !G5:2 | F#5:1 E5:.5 D5:.5 D5:1 Bb4:1 | A4:3 _:1 |");
    // The second ending: its C# belongs to the A chord in `again` and leads home to D. Over the Gm
    // in `first` it would clash.
    const Notes home = Melody(
        "D4:1.5 A4:.5 !A4:2 | B4:1.5 F#5:.5 !F#5:2 | G5:1 F#5:.5 E5:.5 D5:1 G5:1 | E5:3 _:1 |"
        "D4:1.5 A4:.5 !A4:2 | C5:1.5 G5:.5 !G5:2 | G5:1 D5:.5 F#5:.5 E5:1 C#5:1 | D5:3 _:1 |");
    // Kept as text because it is read twice, for the strings and, 12 half-tones higher, for the
    // flute. The two literals are joined with nothing between them, so the first must end with its
    // own bar line.
    const char* longing =
        "<.55 F5:1.5 D5:.5 D5:2 | G5:1.5 E5:.5 E5:2 | A5:1.5 F5:.5 F5:1 D5:1 | G5:2 E5:1 C5:1 |"
        "F5:1.5 D5:.5 D5:1 F5:1 | G5:1.5 D5:.5 D5:1 G5:1 | <.7 A5:2 G5:1 E5:1 | E5:1 A4:.5 B4:.5 C#5:.5 E5:.5 A5:1 |";
    // clang-format off
    const Notes above = Melody("F#5:2 A5:1 F#5:1 | D5:2 F#5:1 B5:1 | B5:2 A5:1 B5:1 | C#6:2 B5:1 A5:1 |"
                               "F#5:2 A5:1 F#5:1 | E5:2 G5:1 C6:1 | B5:2 E5:1 G5:1 | F#5:4 |");
    // The arrangement grows by part: horns and great drum enter at 4, the snare at 12, harp and
    // flute at 20, the trumpets only at 28. `Figure(middle, …)` counts from its own bar 0, hence
    // the shift to 20, whereas figures over `all` need none.
    return {.Tempo = 120, .Bars = 36, .Chords = all, .Tracks = {
        {&Horns, FromBar(4, tune) + FromBar(12, home) + FromBar(28, home), 0, 0, 0.5, true},
        {&Trumpets, FromBar(28, home), -2, 0.2},
        {&Strings, FromBar(20, Melody(longing)), 1, 0, 0.6, true},
        {&Flute, FromBar(20, Melody(longing, 12)), -9, 0.3, 0.7},
        {&Strings, FromBar(28, above), -3, -0.3, 0.6, true},
        {&Strings, Held(all, 4, 52, 72), -9, 0, 0.6, true},
        {&ShortStrings, Figure(all, "!2:.5 4 3 4 5 4 3 4", 50, 0.5), -6, -0.35, 0.35},
        {&Trombones, Figure(all, "!1:1.5 1:1.5 1:1", 38, 0.5), -5, 0.25, 0.4},
        {&Bass, Figure(all, "1:1.5 1:1.5 1:1", 31), -5, 0, 0},
        {&Timpani, Figure(all, "!1:1 _:2 1:.5 1:.25 1:.25", 38, 0.5), -9, -0.1},
        {&Snare, Drummed("5..22.2.5..22222", 12, 24), -13, 0.1, 0.4},
        {&GreatDrum, Drummed("8.....5.7.......", 4, 32), -8, 0, 0.4},
        {&Harp, FromBar(20, Figure(middle, "2:.25 3 4 5 6 7 8 9 10 9 8 7 6 5 4 3", 50, 0.5)), -10, 0.5, 0.6},
        {&Cymbal, AtBars({4, 12, 20, 28}, 3), -13, 0.2},
        {&CymbalRoll, AtBars({4, 12, 28}, 2, 2), -8, -0.2},
    }};
    // clang-format on
}

/// G major, easy. The tune leaves half of each bar to the city.
static Piece CityByDay() {
    // Four parts of eight bars. The first has no tune; the marimba enters at 8 and returns at 24
    // over the same chords. D9sus ends both `first` and `second` and pulls back to G, also when
    // the piece starts anew.
    const Harmony first = Chords("Gmaj9 | Em9 | Cmaj9 | D9sus | Gmaj9 | Bm7 | Cmaj9 | D9sus"),
                  second = Chords("Ebmaj7 | F6 | Gmaj9 | % | Ebmaj7 | F6 | Am7 | D9sus"),
                  all = first + first + second + first;
    const char* tune =
        "G4:1.5 D5:1 _:1.5 | B4:1.5 F#5:1 _:1.5 | G5:.5 _:.5 E5:1 D5:.5 E5:1.5 | A4:2.5 _:1.5 |"
        "G4:1.5 D5:1 _:1.5 | D5:1.5 A5:1 _:1.5 | G5:1 E5:.5 D5:1 B4:1.5 | A4:3 _:1 |";
    const Notes middle = Melody(
        "<.5 G5:3 F5:.5 G5:.5 | A5:2 F5:1 C5:1 | D5:3 _:1 | _:4 |"
        "Bb5:1.5 G5:.5 G5:2 | A5:1.5 F5:.5 F5:2 | E5:1.5 C5:.5 C5:1 E5:1 | A5:3 _:1 |");
    // One voicing for two tracks: the carpet holds it, the electric piano strikes it in a pattern
    // of 16 steps, four to a beat.
    const Notes chords = Held(all, 4, 54, 72, 0.45);
    // clang-format off
    return {.Tempo = 98, .Bars = 32, .Chords = all, .Tracks = {
        {&Marimba, FromBar(8, Melody(tune)) + FromBar(24, Melody(tune)), 2, -0.2, 0.35},
        {&Flute, FromBar(16, middle), -2, 0.25, 0.6},
        {&Bells, FromBar(24, Melody(tune, 12)), -7, 0.4},
        {&ElectricPiano, Struck(chords, "X..x..X...x.x...", 0.7, 0.4), -7, 0, 0.3, true},
        {&Carpet, chords, -12, 0, 0.5, true},
        {&MutedGuitar, Struck(Held(all, 2, 62, 76), "..x...x...x..xx.", 0.2, 0.5), -10, -0.55, 0.2},
        {&Bass, Figure(all, "!1:1.25 _:.25 1:.5 _:.5 4:.5 3:.5 1:.5", 31), -2, 0, 0},
        {&Kick, Drummed("8.....5..6......", 0, 32), -6, 0, 0},
        {&Rim, Drummed("....7.......7..2", 0, 32), -9, 0.1, 0.3},
        {&Shaker, Drummed("4262426242624263", 8, 24), -15, 0.4, 0.1},
        {&HiHat, Drummed("..5...5...5...5.", 8, 24), -11, -0.3, 0.1},
    }};
    // clang-format on
}

/// B minor, slow: lights on wet streets.
static Piece CityAtNight() {
    // The parts begin at 0, 8 and 16. In the second, the slash chords make the bass walk: D, C#,
    // B, G, then E, F#, G, F#.
    const Harmony first = Chords("Bm9 | Gmaj9 | Em9 | F#m7 | Bm9 | Gmaj9 | Cmaj7 | F#7sus"),
                  second = Chords("Dmaj9 | A/C# | Bm9 | Gmaj9 | Em9 | D/F# | Gmaj9 | F#7sus"),
                  all = first + second + first;
    // The first, third and fifth bars begin with a rest, so the fifths B F# and E B enter after
    // the bass has set the chord.
    const Notes tune = Melody(
        "<.45 _:1 B4:1.5 F#5:1.5 | F#5:2 D5:2 | _:1 E5:1.5 B5:1.5 | A5:3 _:1 |"
        "_:1 B4:1.5 F#5:1.5 | A5:2 F#5:2 | E5:1.5 G5:.5 G5:2 | F#5:3 _:1 |");
    const Notes answer = Melody(
        "<.4 A4:1.5 F#5:.5 F#5:2 | E5:3 C#5:1 | D5:1.5 F#5:.5 F#5:2 | D5:4 |"
        "B4:1.5 G5:.5 G5:2 | F#5:3 D5:1 | B4:2 D5:2 | C#5:4 |");
    // The empty bars are written out because they keep the count: without them the lights would
    // crowd into four bars instead of eight.
    const Notes lights = Melody("_:3 F#6:1 | _:4 | _:3 B6:1 | _:4 | _:3 A6:1 | _:4 | _:3 D6:1 | _:4 |");
    // clang-format off
    return {.Tempo = 74, .Bars = 24, .Chords = all, .Tracks = {
        {&Vibraphone, tune + FromBar(16, tune), 0, 0.15, 0.6},
        {&Horns, FromBar(8, answer), -1, -0.2, 0.9},
        {&Carpet, Held(all, 4, 47, 66), -5, 0, 0.6, true},
        {&ElectricPiano, Figure(all, "2:.5 4 5 3 6 5 4 3", 50, 0.3), -7, -0.3, 0.5, true},
        {&Bass, Figure(all, "1:2.5 1:.5 3:1", 30, 0.45), -3, 0, 0.1},
        {&Brush, Drummed("....5.......5..2", 0, 24), -12, 0.2, 0.3},
        {&Shaker, Drummed("3.2.3.2.3.2.3.21", 0, 24), -18, -0.4, 0.2},
        {&Kick, Drummed("5.........4.....", 0, 24), -10, 0, 0.1},
        {&Bells, FromBar(8, lights), -7, 0.6, 0.9},
    }};
    // clang-format on
}

// E minor, fast. Three layers of the same 32 bars: they start together and are only faded, as the heat rises.

static const Harmony& ChaseChords() {
    // Built once, on first use, and shared by the layers; tasks that need it at the same time wait
    // for the one that builds it. Its third group of eight, bars 16 to 23, is written again for
    // the choir in `ChaseBrass` and has to stay the same there.
    static const Harmony all = Chords("Em | % | C | % | Am | % | B7sus | B") +
                               Chords("Em | % | G | % | Am | C | F | B") + Chords("C | D | Em | % | C | D | F | %") +
                               Chords("Em | % | C | % | Am | F | B7sus | B");
    return all;
}

// Tempo, length and chords are set here and not by the layers, which would drift apart if one
// differed: 128 beats at 146 last about 52.6 s in each. `ChaseBrass` passes 0, the place of the
// horns that carry its tune.
static Piece Chase(int tune, std::vector<Track> tracks) {
    return {.Tempo = 146, .Bars = 32, .Chords = ChaseChords(), .Tracks = std::move(tracks), .Tune = tune};
}

static Piece ChasePulse() {
    // Bass and strings both play eight halves of a beat, stressed as 3 + 3 + 2. The stresses must
    // stay at the same places in both figures for them to lock.
    return Chase(NoTune, {
                             {&GrowlingBass, Figure(ChaseChords(), "!1:.5 1 1 !1 1 1 !4 1", 35, 0.45), 0, 0, 0},
                             {&ShortStrings, Figure(ChaseChords(), "!2:.5 2 3 !2 2 3 !4 3", 47, 0.45), -4, -0.3, 0.3},
                             {&HiHat, Drummed("6.3.5.3.6.3.5.33", 0, 32), -13, 0.25, 0.1},
                             {&GreatDrum, Drummed("7...............", 0, 32), -7, 0, 0.4},
                         });
}

static Piece ChaseDrums() {
    // The runner plays quarters of a beat, twice as fast as the bass of the first layer. The great
    // drum leaves out the first step, which that layer already strikes.
    return Chase(
        NoTune, {
                    {&Runner, Figure(ChaseChords(), "!2:.25 4 3 5 !4 6 5 3 !2 4 3 5 !6 5 4 3", 52, 0.55), -2, 0.3, 0.3},
                    {&Kick, Drummed("9.....7...8..5..", 0, 32), -1, 0, 0.05},
                    {&Snare, Drummed("....9..3....9.35", 0, 32), -5, 0.05, 0.25},
                    {&Strings, Held(ChaseChords(), 3, 59, 76, 0.6), -7, 0, 0.5, true},
                    {&GreatDrum, Drummed("......6.....5.67", 0, 32), -8, -0.2, 0.4},
                });
}

static Piece ChaseBrass() {
    // Eight bars, played at 0 and at 24. The chords there differ in one bar, F instead of the
    // second Am, and the tune has to suit both.
    const Notes tune = Melody(
        "E4:1.5 B4:.5 !B4:2 | _:1 B4:.5 A4:.5 G4:1 B4:1 | C5:1.5 G5:.5 !G5:2 | _:1 F#5:.5 G5:.5 E5:2 |"
        "A4:1.5 E5:.5 !E5:2 | _:1 D5:.5 C5:.5 E5:2 | E5:1.5 F#5:.5 E5:2 | F#5:3 _:1 |");
    // clang-format off
    const Notes high = Melody("G5:1.5 E5:.5 !E5:2 | A5:1.5 F#5:.5 !F#5:2 | G5:1 F#5:.5 E5:.5 B4:2 | E5:4 |"
                              "G5:1.5 E5:.5 !E5:2 | A5:1.5 F#5:.5 !F#5:2 | A5:1.5 F5:.5 !F5:2 | C5:2 F5:2 |");
    // Horns and trumpets take turns: the horns rest from 8 to 23, the trumpets play from 16. The
    // choir's chord list starts at its own bar 0 and is shifted to 16 to meet its counterpart in
    // `ChaseChords`.
    return Chase(0, {
        {&Horns, tune + FromBar(24, tune), 0, 0, 0.4, true},
        {&Trumpets, FromBar(16, high), 0, 0.15, 0.4},
        {&Trombones, Struck(Held(ChaseChords(), 3, 43, 59), "X.....X.....X...", 0.6, 0.7), -3, -0.25, 0.4},
        {&Choir, FromBar(16, Held(Chords("C | D | Em | % | C | D | F | %"), 4, 55, 74, 0.6)), -6, 0, 0.7, true},
        {&Cymbal, AtBars({0, 8, 16, 24}, 3), -12, 0.3, 0.4},
        {&GreatDrum, Drummed("9..5..7.9..5..77", 0, 32), -4, 0.1, 0.4},
    });
    // clang-format on
}

/// D, dark. The leap falls: A D, Bb Eb. Below it all grinds a half-tone.
static Piece Boss() {
    const Harmony first = Chords("Dm | Eb | Dm | Eb | Gm | Dm | Eb | A"),
                  second = Chords("Bb | Gm | Eb | A | Bb | C | Eb | A"), all = first + first + second + first;
    const Notes fall = Melody(
        "!A4:1.5 D4:.5 !D4:2 | !Bb4:1.5 Eb4:.5 !Eb4:2 | !A4:1.5 F4:.5 D4:1 F4:1 | G4:3 _:1 |"
        "!D5:1.5 G4:.5 !G4:2 | !A4:1.5 D4:.5 !D4:2 | G4:1 Eb4:1 G4:1 Bb4:1 | A4:3 _:1 |",
        -12);
    const Notes plea = Melody(
        "<.6 D5:1.5 F5:.5 F5:2 | D5:1.5 G5:.5 G5:2 | Bb5:2 G5:2 | E5:3 C#5:1 |"
        "D5:1.5 F5:.5 F5:2 | E5:1.5 G5:.5 G5:2 | Bb5:2 G5:1 Eb5:1 | E5:4 |");
    const Notes grind = Melody("<.6 !D2:.5 D2 D2 !Eb2 D2 D2 !F2 Eb2 |");
    Notes low;
    for (int part = 0; part < 4; ++part) {  // the first half of each part but the third stays on D
        const int from = part * 8;
        // The third part, bars 16 to 23, stands on `second`, whose chords move away from D, so
        // there the bass follows them from its first bar on.
        const bool grinds = part != 2;
        for (int bar = from; bar < from + 4 && grinds; ++bar) low = low + FromBar(bar, grind);
        // The figure is laid out over the whole piece and then sifted: a note at beat 18.5 is in
        // bar 4, which part 0 takes, as bars 0 to 3 belong to the grind. Taking those as well
        // would double the bass there.
        for (const Note& note : Figure(all, "!1:.5 1 1 !1 1 1 !1 1", 36)) {
            const int bar = int(note.At / BeatsInBar);
            if (bar >= from + (grinds ? 4 : 0) && bar < from + 8) low.push_back(note);
        }
    }
    // clang-format off
    return {.Tempo = 92, .Bars = 32, .Chords = all, .Tracks = {
        {&Trombones, FromBar(8, fall) + FromBar(24, fall), 0, -0.1, 0.4, true},
        {&Choir, FromBar(16, plea), -1, 0, 0.8, true},
        {&GrowlingBass, low, -2, 0, 0.05},
        {&ShortStrings, low, -6, 0.3, 0.3},
        {&Strings, Held(all, 4, 55, 74, 0.6), -8, 0, 0.6, true},
        {&Choir, Held(first, 3, 50, 67, 0.4) + FromBar(24, Held(first, 3, 50, 67)), -4, 0, 0.8, true},
        {&GreatDrum, Drummed("9..6..8.9..6..57", 0, 32), -2, 0, 0.4},
        {&Snare, Drummed("........7......3", 8, 24), -8, 0.1, 0.4},
        {&Timpani, Figure(all, "!1:1.5 1:1.5 !1:1", 38, 0.7), -7, -0.2},
        {&Cymbal, AtBars({8, 16, 24}, 3), -12, 0.3},
        {&CymbalRoll, AtBars({8, 16, 24}, 2, 2), -8, -0.3},
    }};
}

/// B minor. The leap comes and sinks back.
static Piece Grief() {
    // The bass sinks step by step through the first seven bars, B A G F# E D C, and the slash
    // chords make it do so: D/F# puts F# under D. The first half stops on F#7, which wants to go
    // on; the second comes home to Bm.
    const Harmony all = Chords("Bm | F#m/A | G | D/F# | Em | Bm/D | C | F#7sus F#7") +
                        Chords("Bm | A | G | D/F# | Em | Em/G | F#7sus F#7 | Bm");
    // A level such as <.65 holds until the next one, so the second half is louder and the last two
    // bars fall back to .5.
    const Notes tune = Melody("<.5 B3:1.5 F#4:.5 F#4:2 | A4:1 F#4:1 C#4:2 | B3:1 D4:1 B4:2 | A4:3 _:1 |"
                              "G4:1.5 E4:.5 B3:2 | D4:2 F#4:2 | E4:1.5 G4:.5 E4:2 | C#4:3 _:1 |"
                              "<.65 B3:1.5 F#4:.5 B4:2 | C#5:1 A4:1 E4:2 | B4:1.5 D5:.5 B4:2 | A4:3 _:1 |"
                              "G4:1.5 F#4:.5 E4:2 | B4:1 G4:1 E4:2 | <.5 B3:2 C#4:2 | B3:4 |");
    return {.Tempo = 60, .Bars = 16, .Chords = all, .Tracks = {
        {&Cello, tune, 0, -0.1, 0.7},
        {&Piano, Figure(all, "1:.5 3 4 5 6 5 4 3", 38, 0.35), -3, 0.15},
        {&Strings, Held(all, 4, 54, 72, 0.25), -9, 0, 0.8, true},
        {&Bass, Figure(all, "1:4", 33, 0.3), -9, 0, 0.3},
    }};
    // clang-format on
}

static Piece Victory() {
    // The fifth bar repeats D for the ringing out: the melodies rest in it and the trombones' own
    // chord list stops after four bars, while the strings still hold.
    const Harmony all = Chords("D | C | G A | D | D");
    return {.Tempo = 126,
            .Bars = 5,
            .Chords = all,
            .Tracks = {
                {&Horns,
                 Melody("D4:1.5 A4:.5 !A4:1 A4:1 | C5:1.5 G5:.5 !G5:1 G5:1 | B4:1 D5:1 C#5:1 E5:1 | !F#5:4 | _:4 |"),
                 -1, 0, 0.5, true},
                {&Trumpets, Melody("_:4 | _:4 | G5:1 B5:1 A5:.5 B5:.5 C#6:1 | !D6:4 | _:4 |"), 0, 0.15},
                {&Strings, Held(all, 4, 55, 76, 0.7), -7, 0, 0.6, true},
                {&Trombones, Figure(Chords("D | C | G A | D"), "!1:1.5 1:1.5 !1:1", 38, 0.7), -4, -0.2, 0.4},
                {&Timpani,
                 Melody("<.8 D2:1 _:2 D2:.5 D2:.5 | C3:1 _:2 C3:.5 C3:.5 | G2:1 G2:1 A2:.5 A2:.5 A2:1 | !D2:4 | _:4 |"),
                 -6},
                {&Snare, Drummed("6..33.3.6..33333", 0, 3), -11, 0.1, 0.4},
                {&Cymbal, AtBars({0, 3}, 3), -9, 0.2},
                {&Bells, Melody("_:4 | _:4 | _:4 | D6:.25 F#6 A6 D7:3.25 | _:4 |"), -3, 0.4, 0.7},
            }};
}

/// D major. The theme at rest, before the day begins.
static Piece Menu() {
    // Three parts of eight bars: piano over `first`, strings over `second` at 8, horns over
    // `first` at 16. The seventh bar changes to Gm6 halfway, in time for the Bb on the tune's
    // fourth beat.
    const Harmony first = Chords("Dadd9 | Bm7 | Gmaj9 | A7sus | Dadd9 | C6 | Gmaj9 Gm6 | D"),
                  second = Chords("Bbmaj7 | C6 | Dm7 | % | Bbmaj7 | Gm9 | A7sus | A"), all = first + second + first;
    const Notes tune = Melody(
        "<.5 D4:1.5 A4:.5 A4:2 | B4:1.5 F#5:.5 F#5:2 | G5:1 F#5:.5 E5:.5 D5:1 G5:1 | E5:3 _:1 |"
        "D4:1.5 A4:.5 A4:2 | C5:1.5 G5:.5 G5:2 | F#5:1 D5:1 D5:1 Bb4:1 | A4:4 |");
    const Notes middle = Melody(
        "<.4 F5:1.5 D5:.5 D5:2 | G5:1.5 E5:.5 E5:2 | A5:3 F5:1 | _:4 |"
        "F5:1.5 D5:.5 D5:2 | A5:1.5 G5:.5 D5:2 | E5:4 | C#5:4 |");
    const Notes lights = Melody("_:2 A6:1 F#6:1 | _:4 | _:2 D6:1 B5:1 | _:4 | _:2 A6:1 D6:1 | _:4 | _:4 | _:2 D6:2 |");
    // clang-format off
    return {.Tempo = 84, .Bars = 24, .Chords = all, .Tracks = {
        {&Piano, tune, 0},
        {&Horns, FromBar(16, tune), 0, 0, 0.8, true},
        {&Strings, FromBar(8, middle), -2, 0, 0.8, true},
        {&Harp, Figure(all, "2:.5 3 4 5 7 5 4 3", 50, 0.4), -6, 0.4, 0.6},
        {&Carpet, Held(all, 5, 43, 67, 0.45), -6, 0, 0.6, true},
        {&Bass, Figure(all, "1:3 1:1", 31, 0.4), -5, 0, 0.1},
        {&Bells, FromBar(16, lights), -7, -0.4, 0.8},
    }};
}

std::span<const Composition> music::Compositions() {
    // Static, because the span and the lambdas in `MusicSounds` refer to its entries long after
    // the call. It holds functions, not notes, so nothing is composed here.
    static constexpr Composition all[] = {
        {"theme", Theme}, {"menu", Menu}, {"city-day", CityByDay}, {"city-night", CityAtNight},
        {"pursuit-1", ChasePulse, -1}, {"pursuit-2", ChaseDrums, -2}, {"pursuit-3", ChaseBrass, -2},
        {"boss", Boss}, {"grief", Grief}, {"victory", Victory, 0, false}};
    // clang-format on
    return all;
}

std::vector<Recipe> MusicSounds() {
    std::vector<Recipe> recipes;
    for (const Composition& piece : Compositions()) {
        // The piece is composed and played only when the recipe is made, not when it is listed.
        // `piece` may be caught by reference because it is an entry of the static table and not a
        // copy in the loop.
        Recipe recipe = Once(
            "music/" + std::string(piece.Name), Kind::Music, 1,
            [&piece] { return Perform(piece.Write(), piece.Loops); }, piece.Louder);
        // `Once` leaves this off. The recipe takes the same flag that `Perform` gets, so both
        // agree on whether the piece has an end.
        recipe.Loops = piece.Loops;
        recipes.push_back(std::move(recipe));
    }
    return recipes;
}

}  // namespace content
