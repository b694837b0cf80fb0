// The interface: small wood and glass, always in D E F# A B, which fits the harmony of nearly all music of the game.
#include "content/sounds/Recipe.h"
#include "content/sounds/music/Band.h"
#include "content/sounds/synth/Elements.h"

using namespace content::synth;

namespace content {

// Pitches, as music writes them: 60 is C4.
constexpr int D4 = 62, A4 = 69, D5 = 74, E5 = 76, F5Sharp = 78, A5 = 81, B5 = 83, D6 = 86, E6 = 88, F6Sharp = 90,
              A6 = 93;

// Equal temperament around A4: pitch 69 is 440 Hz and every 12 steps double it, so A5 at 81 gives
// 880. The dot in `12.` matters: whole-number division would turn the -7 of D4 into 0 and play it
// as A4.
static Signal Play(const music::Instrument& instrument, int pitch, double seconds, double force) {
    return instrument.Play(440 * std::exp2((pitch - 69) / 12.), seconds, force);
}

// Callers name just the fields they change, and designated initializers must follow the order of
// declaration, so Gap, Glass, Force has to stay as it is. A Gap of 0 starts all notes together,
// which gives ProgressFull its closing chord.
struct ChimeStyle {
    double Gap = 0;      ///< Seconds between the notes.
    double Glass = 0.4;  ///< How much of it shines above the wood.
    double Force = 0.7;
};
// Strikes each note on wood and, an octave higher, on glass. `at` moves on by Gap after every
// note: {D5, A5} with a Gap of 0.09 plays 74 with 86 at 0, then 81 with 93 at 0.09.
static Signal Chime(std::initializer_list<int> notes, const ChimeStyle& style) {
    Signal chime;
    double at = 0;
    for (const int note : notes) {
        // Force reaches both instruments, while Glass sets only the level of the bell. At 0 the
        // wood stands alone, as in PromptMissed and QuestFailed.
        chime.Add(Play(music::Marimba, note, 0.3, style.Force), at)
            .Add(Play(music::Bells, note + 12, 0.3, style.Force), at, style.Glass);
        at += style.Gap;
    }
    return chime;
}

// The second partial lies at 2.7 times the first, is weaker and gets half the time. As 2.7 is no
// whole multiple, the two do not melt into one clear note: it stays a knock.
static Signal Tick(double frequency, double time) {
    return Tap(0.0006).Tail(0.06).Ring({{frequency, 1, time}, {frequency * 2.7, 0.4, time / 2}}).Full();
}

// The dry sound keeps its full level and `wet` scales only the hall behind it. The hall gets the
// same signal for both sides, so a mono sound comes out as stereo.
static Stereo InAHall(const Signal& sound, double wet = 0.35) {
    return Stereo().Add(sound).Add(Hall({sound, sound}, 1.1, 1.1), 0, wet);
}

static Signal Glitter(int count, double from, double to, double loudness) {
    // Later splinters are dimmer: with a loudness of 0.1, one at `late` 0.5 gets 0.05, and one at
    // 1 would be silent.
    return Scatter(count, from, to, 1.4,
                   [loudness](double late) { return Splinter(Spread(3000, 8000)) * (loudness * (1 - late)); });
}

// ---- small answers ----

static Signal Pressed(double tick, int note, double glass) {
    // Cut must come before Fade: it ends the sound at 0.25, inside a note of 0.3 seconds, and the
    // fade then smooths that new edge. The other way round, the cut would take the fade away.
    return Tick(tick, 0.03).Add(Chime({note}, {.Glass = glass, .Force = 0.5}), 0, 0.5).Cut(0.25).Fade(0, 0.1);
}

static Signal SlidesIn() { return Whoosh(0.32, 700, 2600, 0.7) * 0.6; }
static Signal SlidesOut() { return Whoosh(0.32, 1500, 900, 0.3) * 0.6; }
// Opening climbs from D5 to A5 and closing falls back. Both are built on the slides, so a change
// to SlidesIn or SlidesOut is also heard here.
static Signal Opens() { return SlidesIn().Add(Chime({D5, A5}, {.Gap = 0.09, .Glass = 0.3}), 0.06, 0.6); }
static Signal Closes() { return SlidesOut().Add(Chime({A5, D5}, {.Gap = 0.09, .Glass = 0.15}), 0.02, 0.5); }

static Signal Denied() {
    // Pitches 57 and 56 are half a step apart, and the second enters at 0.11 while the first still
    // sounds, so they rub. 56 is a G sharp, outside the scale of the other menu notes on purpose
    // of the clash.
    return Play(music::Marimba, 57, 0.2, 0.9).Add(Play(music::Marimba, 56, 0.2, 0.9), 0.11).Add(Tick(400, 0.04));
}

static Signal Coins() {
    return Scatter(6, 0, 0.22, 1, [](double) {
        return Tap(0.0003).Tail(0.3).Ring(Tuned(Spread(3400, 4600), {1, 1.52, 2.3}, 0.22, 0.5)).Full() *
               Between(0.3, 0.8);
    });
}

static Signal Counting() {
    Signal ticks;
    // Ticks lie a sixteenth of a second apart, the last at 7/16. The loop of 0.5 puts the next
    // first tick at 8/16, just where a ninth would fall, so the seam is not heard. Count, spacing
    // and loop length must change together.
    for (int i = 0; i < 8; ++i) ticks.Add(Tick(900 + 60 * (i % 4), 0.03), i / 16., i % 4 == 0 ? 1 : 0.5);
    return ticks.Loop(0.5);
}

static Signal BoundaryWarning() {
    return Bent(0.6, 220, 1.5, {{0, 4}, {0.6, 0.1}}).Decay(0.6, 0.004).Add(Tick(900, 0.05), 0, 0.3);
}

// ---- prompts and countdowns ----

static Stereo PromptAppears() {
    // The tone leaps an octave in 0.12 seconds and holds while it fades. The tick at 1760 is one
    // octave above its end, so both belong to the same A.
    const Signal rise = Sine(0.5, {{0, 440}, {0.12, 880}, {0.5, 880}}).Shape({{0, 0}, {0.05, 1}, {0.5, 0.01}});
    return InAHall(rise + Tick(1760, 0.05));
}
/// While the ring comes closer: it climbs until pressing counts, and then it is urgent.
static Signal PromptRuns() {
    constexpr double Half = 1;
    // D, E, F sharp, A, B in the fourth octave. The loop below counts to 5 by itself, so its bound
    // and the divisor must follow the length of this list.
    constexpr int Steps[] = {D4, 64, 66, A4, 71};
    Signal run;
    for (int i = 0; i < 5; ++i) run.Add(Play(music::Marimba, Steps[i], 0.3, 0.5 + 0.08 * i), i * Half / 5);
    // The second half beats every 0.1 seconds, twice as fast as the climb with its 0.2. Each chime
    // is cut to 0.1, so one ends where the next begins.
    for (int i = 0; i < 10; ++i) run.Add(Chime({D5}, {.Glass = 0.5, .Force = 0.8}).Cut(0.1), Half * (1 + i / 10.), 0.8);
    return run.Cut(2 * Half).Fade(0, 0.05);
}
static Stereo PromptDone() { return InAHall(Chime({D5, A5, D6}, {.Gap = 0.05, .Glass = 0.8, .Force = 0.9})); }
static Stereo PromptMissed() {
    // F natural sinks half a step to E, without glass. The tick below waits 0.12, the Gap, to land
    // on the second note.
    const Signal fall = Chime({65, 64}, {.Gap = 0.12, .Glass = 0, .Force = 0.9});
    return InAHall(Signal(fall).Add(Thump(220, 110, 0.2), 0, 0.5).Add(Tick(620, 0.05), 0.12, 0.5));
}

static Signal CountdownBeat() { return Chime({D5}, {.Glass = 0.3, .Force = 0.9}).Add(Tick(740, 0.05), 0, 0.6); }
static Stereo CountdownOver() {
    // Force and level are separate: the trumpets are blown hard at 0.8 and only then turned down
    // to a quarter or a fifth.
    const Signal brass = Play(music::Trumpets, D5, 0.45, 0.8) * 0.25 + Play(music::Trumpets, A5, 0.45, 0.8) * 0.2;
    return InAHall(Chime({D6}, {.Glass = 0.7, .Force = 0.9}) + brass);
}

/// A gate rushes past. The game plays it higher with each one.
static Signal Gate() {
    return Signal(Whoosh(0.5, 2400, 700, 0.5) * 0.35).Add(Chime({E5}, {.Glass = 0.8, .Force = 0.9}), 0.02);
}
static Stereo LastGate() {
    const Signal home = Chime({D5, A5, D6}, {.Gap = 0.04, .Glass = 0.9, .Force = 1});
    return InAHall(Signal(Whoosh(0.9, 3200, 500, 0.6) * 0.5).Add(home, 0.02) + Glitter(16, 0.1, 0.9, 0.1));
}

// ---- news and rewards ----

static Stereo Bought() {
    const Signal coins = Scatter(9, 0.12, 0.5, 1, [](double) { return Splinter(Spread(3500, 7000)) * 0.12; });
    return InAHall(Chime({D5, F5Sharp, A5, D6}, {.Gap = 0.055, .Glass = 0.6}) + coins);
}

static Stereo ProgressFull() {
    // The four notes start at 0, 0.1, 0.2 and 0.3; the chord follows at 0.45, half a step of the
    // run later than a fifth note would.
    return InAHall(Chime({D5, A5, B5, F6Sharp}, {.Gap = 0.1, .Glass = 0.7, .Force = 0.9})
                       .Add(Chime({A5, D6, F6Sharp}, {.Glass = 0.6}), 0.45));
}

/// Two low horns and a light that turns.
static Stereo HeatRises() {
    Signal heat;
    for (const double at : {0., 0.32}) {
        heat.Add(Play(music::Trombones, 40, 0.22, 1), at).Add(Play(music::Trombones, 47, 0.22, 1), at, 0.8);
        heat.Add(Thump(110, 45, 0.4), at, 0.6);
    }
    // Pitch and loudness turn together: up an octave from 590 to 1180 at the middle, where it is
    // loudest, and back.
    const Signal light =
        Pulse(1, {{0, 590}, {0.5, 1180}, {1, 590}}, 0.4).LowPass(2600).Shape({{0, 0.02}, {0.5, 1}, {1, 0.01}});
    return InAHall(heat.Add(light, 0.1, 0.12));
}

/// A telephone in the next room: it rings twice.
static Stereo Rings() {
    Signal rings;
    for (const double at : {0., 0.55})
        rings.Add(Chime({D6, F6Sharp, D6, F6Sharp, D6, F6Sharp}, {.Gap = 0.055, .Glass = 0.7, .Force = 0.8}), at);
    return InAHall(rings);
}

static Stereo QuestDone() {
    const Signal chime = Chime({D5, A5, B5, F6Sharp}, {.Gap = 0.12, .Glass = 0.5, .Force = 0.9});
    return InAHall(
        Signal(chime).Add(Play(music::Horns, D4, 0.9, 0.5), 0, 0.3).Add(Play(music::Horns, A4, 0.8, 0.5), 0.12, 0.3));
}

static Stereo QuestFailed() {
    // E5 - 12 is E4. The line sinks through B flat, which is foreign to the scale, and lands on a
    // low A at 0.51.
    const Signal chime = Chime({A4, E5 - 12, 58, 57}, {.Gap = 0.17, .Glass = 0});
    // BowedStrings takes hertz, where Play takes a pitch number: 147 is the D below D4.
    return InAHall(Signal(chime).Add(music::BowedStrings(147, 1, 0.4, 0.1, 0.5), 0.1, 0.5));
}

/// The leap of the theme sinks back.
static Stereo HeroDies() {
    // Each note enters shortly before the last one ends, at 1.15 within 1.2 and at 2.45 within
    // 2.55, so the line is never broken.
    Signal cello = Play(music::Cello, 59, 1.2, 0.6)
                       .Add(Play(music::Cello, 54, 1.4, 0.5), 1.15)
                       .Add(Play(music::Cello, 47, 2.2, 0.5), 2.45);
    // 62 is in hertz here, a very low B an octave under the last cello note, and not D4.
    return InAHall(cello.Add(music::BowedStrings(62, 4.4, 0.3, 0.8, 1), 0, 0.6).Add(Thump(60, 32, 1.2), 0, 0.8), 0.6);
}

/// The leap twice, and home.
static Stereo ChapterBegins() {
    // Horn, bells, strings, timpani and cymbal all arrive at this moment. It has to stay behind
    // the fourth call, which starts at 1.
    constexpr double Home = 1.5;
    struct Call {
        int Pitch;
        double At, Length;
    };
    Signal chapter;
    // Both leaps are fifths of seven steps, D4 to A4 and B4 to F sharp 5. The first element must
    // name Call, since the compiler cannot find the type of the list from bare braces.
    for (const Call& call :
         {Call{D4, 0, 0.22}, {A4, 0.25, 0.5}, {71, 0.75, 0.22}, {F5Sharp, 1, 0.5}, {D5, Home, 1.8}}) {
        chapter.Add(Play(music::Horns, call.Pitch, call.Length, 0.85), call.At);
        chapter.Add(Play(music::Bells, call.Pitch + 12, 1, 0.6), call.At, 0.4);
    }
    for (const double chord : {147., 220., 294., 370., 440.})
        chapter.Add(music::BowedStrings(chord, 1.8, 0.6, 0.06, 0.6), Home, 0.45);
    return InAHall(
        chapter.Add(Play(music::Timpani, 38, 1, 0.9), Home, 0.9).Add(Play(music::Cymbal, 60, 2, 0.6), Home, 0.5), 0.6);
}

static Stereo Won() {
    return InAHall(Chime({D5, F5Sharp, A5, D6, F6Sharp, A6}, {.Gap = 0.07, .Glass = 0.7, .Force = 0.9}) +
                   Glitter(30, 0.3, 1.5, 0.16));
}

/// A breath let out, and the notes of the chase in a bright key; each variant is a little higher.
static Stereo Escaped(int variant) {
    // Whole tones in ratios: 1.122 is two half steps up and 1.335 is five. Nothing checks
    // `variant`, so this table needs an entry for each variant that "menu/escaped" asks for, which
    // is 3.
    constexpr double Up[] = {1, 1.122, 1.335};
    return InAHall(Signal(Whoosh(0.9, 1500, 260, 0.5))
                       .Add(Chime({E5, B5, F5Sharp, A5}, {.Gap = 0.13, .Glass = 0.5}), 0.25, 0.9)
                       .Speed(Up[variant]));
}

static Stereo GameStarts() {
    const Signal wind = Whoosh(1.4, 200, 2600, 0.8);
    return InAHall(
        Signal(wind).Add(Chime({D5, A5, D6}, {.Gap = 0.1, .Glass = 0.6}), 1, 0.7).Add(Thump(90, 36, 0.9), 1.05, 0.9),
        0.5);
}

// Makers may return Signal or Stereo, and may take the variant number or leave it out. Escaped is
// the only one here that takes it; Coins is made in two variants too, which differ by its random
// draws alone.
std::vector<Recipe> InterfaceSounds() {
    return {
        Once(
            "menu/click", Kind::Clicks, 1, [] { return Pressed(1480, A5, 0.2); }, -3),
        Once(
            "menu/back", Kind::Clicks, 1, [] { return Pressed(980, D5, 0.1); }, -3),
        Once(
            "menu/tick", Kind::Clicks, 1, [] { return Tick(2100, 0.02); }, -6),
        Once(
            "menu/toggle-on", Kind::Clicks, 1,
            [] {
        return Chime({D5, A5}, {.Gap = 0.07, .Glass = 0.25});
            }),
        Once(
            "menu/toggle-off", Kind::Clicks, 1,
            [] {
        return Chime({A5, D5}, {.Gap = 0.07, .Glass = 0.15});
        // clang-format off
             }),
        Once("menu/open", Kind::Clicks, 1, Opens),
        Once("menu/close", Kind::Clicks, 1, Closes),
        Once("menu/slide-in", Kind::Clicks, 1, SlidesIn),
        Once("menu/slide-out", Kind::Clicks, 1, SlidesOut),
        Once("menu/wheel", Kind::Clicks, 1, [] { return Tick(1250, 0.025) + Noise(0.004).HighPass(3000) * 0.3; }, -6),
        Once("menu/popup", Kind::Clicks, 1,
             [] {
                 return Bubble(420).Add(Chime({D5, D6}, {.Gap = 0.07}), 0.02, 0.7);
             }),
        Once("menu/note", Kind::Clicks, 1,
             [] {
                 return Chime({A5, B5}, {.Gap = 0.11, .Glass = 0.3});
             }),
        Once("menu/marker-set", Kind::Clicks, 1,
             [] {
                 return Chime({B5, E6}, {.Gap = 0.06, .Glass = 0.5});
             }),
        // clang-format on
        Once("menu/marker-reached", Kind::Clicks, 1, [] { return Chime({E6}, {.Glass = 0.6}).Cut(0.4).Fade(0, 0.1); }),
        Once("menu/denied", Kind::Clicks, 1, Denied), Once("menu/credits", Kind::Clicks, 2, Coins),
        Once(
            "menu/reputation-up", Kind::Clicks, 1,
            [] {
        // Up and down are mirror images: the same three notes in reverse, with far less glass on
        // the way down.
        return Chime({A4, D5, F5Sharp}, {.Gap = 0.09, .Glass = 0.35});
            }),
        Once(
            "menu/reputation-down", Kind::Clicks, 1,
            [] {
        return Chime({F5Sharp, D5, A4}, {.Gap = 0.1, .Glass = 0.05});
            }),
        Looped("menu/progress-loop", Kind::Clicks, Counting), Once("menu/boundary", Kind::Clicks, 1, BoundaryWarning),

        Once("menu/prompt", Kind::Rewards, 1, PromptAppears), Once("menu/prompt-done", Kind::Rewards, 1, PromptDone),
        Once("menu/prompt-missed", Kind::Rewards, 1, PromptMissed),
        Once("menu/prompt-runs", Kind::Rewards, 1, PromptRuns), Once("menu/countdown", Kind::Rewards, 1, CountdownBeat),
        Once("menu/countdown-end", Kind::Rewards, 1, CountdownOver), Once("menu/gate", Kind::Rewards, 1, Gate),
        Once("menu/last-gate", Kind::Rewards, 1, LastGate), Once("menu/progress-full", Kind::Rewards, 1, ProgressFull),
        Once("menu/heat", Kind::Rewards, 1, HeatRises), Once("menu/call", Kind::Rewards, 1, Rings),
        Once("menu/escaped", Kind::Rewards, 3, Escaped), Once("menu/buy", Kind::Rewards, 1, Bought),
        Once(
            "menu/collect", Kind::Rewards, 1,
            [] {
        return InAHall(Chime({A5, D6, E6, A6}, {.Gap = 0.045, .Glass = 0.9}));
            }),
        Once("menu/win", Kind::Rewards, 1, Won), Once("menu/quest-done", Kind::Rewards, 1, QuestDone),
        Once("menu/quest-failed", Kind::Rewards, 1, QuestFailed), Once("menu/dead", Kind::Rewards, 1, HeroDies),
        Once("menu/chapter", Kind::Rewards, 1, ChapterBegins), Once("menu/start", Kind::Rewards, 1, GameStarts),
        };
}

}  // namespace content
