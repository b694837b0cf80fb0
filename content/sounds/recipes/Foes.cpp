// Enemies: weapons, monsters, machines.
#include "content/sounds/Recipe.h"
#include "content/sounds/synth/Elements.h"

using namespace content::synth;

namespace content {

// ---- guns and missiles ----

static Signal Gunshot(double weight) {
    // The low-pass line of the gas ends at 0.2, the length of its noise; change both together.
    const Signal crack = Noise(0.004).Full(), gas = Noise(0.2).LowPass({{0, 9000}, {0.2, 600}}).Decay(0.17).Full();
    // The weight only lengthens the thump: variant 0 passes 0 and gives 0.12 seconds, variant 3
    // passes 0.9 and gives 0.21. The three echoes get weaker and duller the later they come.
    return (crack + gas * 1.3 + Thump(210, 75, 0.12 + 0.1 * weight) * 0.8)
        .Drive(3.5)
        .Echo(0.14, 0.3, 1600)
        .Echo(0.29, 0.2, 1000)
        .Echo(0.47, 0.12, 700)
        .Room(2, 0.9, 0.12, 2500)
        .Cut(1.3)
        .Fade(0, 0.4);
}

static Signal Ricochet() {
    // The end is drawn as a share of the start, so the pitch falls whatever is drawn: from 3000 it
    // ends between 900 and 1500.
    const double length = Between(0.35, 0.6), from = Spread(2600, 4200), to = from * Between(0.3, 0.5);
    // The band keeps to 1.05 times the pitch of the saw at both ends, so it follows the tone down
    // instead of letting it slide out.
    return Saw(length, {{0, from}, {length, to}})
               .BandPass({{0, from * 1.05}, {length, to * 1.05}}, 3)
               .Shape({{0, 0.2}, {0.03, 1}, {length, 0.003}})
               .Full() +
           Stone(Between(0.1, 0.3));
}

static Signal MissileStart() { return (Whoosh(0.8, 300, 2400, 0.15) + Thump(130, 50, 0.3) * 0.8).Drive(1.6); }

static Signal MissileFlies() {
    constexpr double Length = 3;
    // The noise, its flutter and the loop share one Length, and Loop comes after the filters so
    // that the seam is made from the filtered sound.
    return Noise(Length)
        .Pink()
        .Shape(Sway(Length, 20, 0.3))
        .Tail(0.1)
        .BandPass(700, 0.45)
        .Boost(2400, 5, 2)
        .Loop(Length)
        .Full()
        .Drive(1.6);
}

/// What he hears when one is after him: the shorter the pause between two, the nearer it is.
static Signal MissileNears() {
    constexpr double Length = 0.11;
    // The upper tone is a fifth above the lower, 2220 / 1480 = 1.5. The envelope starts and ends
    // at 0, so that the short beep has no click at its edges.
    return (Sine(Length, 1480) + Sine(Length, 2220) * 0.4)
        .Shape({{0, 0}, {0.004, 1}, {0.05, 0.8}, {Length, 0}})
        .Drive(1.3);
}

// ---- giants of stone ----

/// A large chest: a low rough buzz, a mouth that opens and closes.
static Signal Roar(double pitch) {
    // Open, at 0.57 seconds, is where the pitch and the first two resonances of the mouth peak
    // together. Size scales the resonances but not the pitch: 720 becomes 576.
    constexpr double Length = 1.9, Open = Length * 0.3, Size = 0.8;
    const auto voice = [](double from) { return Saw(Length, {{0, from}, {Open, from * 1.6}, {Length, from * 0.8}}); };
    // The second voice is slightly short of a fifth, so the two rub. At pitch 62 the third
    // harmonic of one starts at 186 and the second of the other at 184.76, a beat of about 1.2 per
    // second.
    const Signal buzz = (voice(pitch) + voice(pitch * 1.49) * 0.6 + Noise(Length) * 0.7).Shape(Sway(Length, 32, 0.6));
    const Mouth mouth{.First = {{0, 280 * Size}, {Open, 720 * Size}, {Length, 300 * Size}},
                      .Second = {{0, 700 * Size}, {Open, 1250 * Size}, {Length, 650 * Size}},
                      .Third = 2300 * Size,
                      .Width = 1.8};
    // An octave below the starting pitch and level throughout. It joins after the throat, so the
    // mouth does not shape it.
    const Signal chest = Saw(Length, pitch / 2).Shape(Sway(Length, 20, 0.5)).LowPass(160);
    return (Throat(buzz, mouth) + chest * 0.7)
        .Shape({{0, 0}, {Length * 0.15, 1}, {Length * 0.6, 0.8}, {Length, 0.01}})
        .Full()
        .Drive(2)
        .Room(2.2, 1.3, 0.1, 2500);
}

static Signal GiantStep() {
    // Most of the brightness goes in the first tenth of a second, from 4500 to 1100; the rest
    // sinks slowly to 90.
    const Signal ground = Noise(0.6).LowPass({{0, 4500}, {0.1, 1100}, {0.6, 90}}).Decay(0.5).Full();
    const Signal stones = Scatter(30, 0, 0.3, 1.3, [](double) { return Stone(Between(0.3, 0.9)) * Between(0.3, 0.9); });
    return (Thump(75, 27, 0.8) + Thump(230, 85, 0.22) * 0.8 + ground + stones * 0.6).Drive(2).Room(2, 1, 0.1, 1500);
}

// Used on its own and as a layer of other sounds, with lengths from 0.3 to 1.3 seconds, so
// everything in it scales with the length.
static Signal StoneMoves(double seconds) {
    const Signal grinding = Noise(seconds).Pink().Shape(Sway(seconds, 22, 0.8)).Ring(Body(22, 170, 3200, 0.05)).Full();
    // About 26 knocks a second at any length: 0.3 seconds gives 7, 1.1 gives 28. Below 1/26 of a
    // second the count becomes 0.
    const Signal knocks =
        Scatter(int(26 * seconds), 0, seconds, 1, [](double) { return Stone(Between(0.2, 0.8)) * Between(0.2, 0.9); });
    return (grinding + knocks * 0.9).Shape({{0, 0.02}, {seconds * 0.3, 1}, {seconds, 0.01}});
}

// The whoosh enters at 0.15, after the grinding has passed its peak at 0.09.
static Signal StoneThrown() { return StoneMoves(0.3).Add(Whoosh(0.7, 140, 700, 0.4), 0.15); }

static Signal ArmourBreaksOff() {
    return Plate(210, 1, 0.0015)
        .Add(Plate(330, 0.6, 0.001), 0.04, 0.8)
        .Add(StoneMoves(0.8), 0, 0.8)
        .Add(Thump(120, 45, 0.4), 0, 0.6)
        .Drive(2);
}

static Signal BlastCharge() {
    constexpr double Length = 1.6;
    // Air and tone share this swell, which peaks at 1.5 and collapses in the last tenth. The
    // sparks do not use it; they grow by getting denser, from 10 to 500.
    const Line rise{{0, 0.02}, {1.5, 1}, {Length, 0.01}};
    const Signal air = Noise(Length).Pink().BandPass({{0, 180}, {Length, 2600}}, 1.6).Shape(rise).Full();
    const Signal tone = Saw(Length, {{0, 41}, {Length, 164}}).LowPass({{0, 200}, {Length, 2200}}, 2).Shape(rise).Full();
    const Signal sparks = Dust(Length, {{0, 10}, {Length, 500}}).Ring(Body(10, 900, 6000, 0.015)).Full();
    return air + tone * 0.7 + sparks * 0.4;
}

// ---- bats ----

static Signal BatCry() {
    Signal cry;
    double at = 0;
    // The cast drops the fraction, so 0.5 gives 3 chirps and 3.9 gives 6.
    for (int chirps = 3 + int(Between(0, 4)); chirps > 0; --chirps) {
        const Signal chirp =
            Bent(0.04, {{0, Between(5200, 7200)}, {0.04, 2600}}, 0.5, 1.5).Shape({{0, 0}, {0.005, 1}, {0.04, 0.02}});
        cry.Add(chirp, at, Between(0.5, 1));
        // The step may be shorter than a chirp, which lasts 0.04, so neighbours can overlap.
        at += Between(0.035, 0.07);
    }
    return cry;
}

static Signal BatShot() {
    return Bent(0.3, {{0, 900}, {0.3, 3100}}, 1.33, 2).Decay(0.3, 0.003) + Whoosh(0.25, 700, 2600, 0.3) * 0.6;
}

static Signal BatBursts() {
    // Noise and thump wait 0.03 seconds, so the start of the cry is heard before the burst.
    return BatCry()
        .Add(Noise(0.35).LowPass({{0, 5000}, {0.35, 300}}).Decay(0.3).Full(), 0.03)
        .Add(Thump(140, 60, 0.2), 0.03, 0.8);
}

static Signal Swarm() {
    constexpr double Length = 5;
    Signal wings;
    for (int bat = 0; bat < 14; ++bat) {
        // Each bat beats at its own rate, fitted to whole cycles in the loop so that no stroke is
        // cut at the seam.
        const Line beats = Line(Between(9, 15)).InWholeCycles(Length);
        // One stroke is a hump over the first 0.4 of the cycle, then silence. It peaks at phase
        // 0.2 with 0.2 * 0.2 * 25 = 1.
        const Signal strokes = Cycle(
            Length, beats, [](float phase) { return phase < 0.4f ? phase * (0.4f - phase) * 25 : 0; }, Chance());
        wings.Add(Noise(Length).Shape(strokes).Tail(0.1).LowPass(Spread(350, 1100)), 0, 0.4);
    }
    // Squaring the chance makes most cries quiet and a few loud: 0.5 becomes 0.25.
    const Signal cries =
        Scatter(70, 0, Length, 1, [](double) { return BatCry() * std::pow(Chance(), 2); }).Loop(Length).Full();
    return wings.Loop(Length).Full() + cries * 0.4;
}

// ---- strangers ----

static Signal AlienIdle() {
    const double length = Between(0.5, 0.8), pitch = Spread(130, 210);
    const Signal buzz = Pulse(length, Wander(length, 14, pitch, 0.4), 0.3) * Beat(length, Between(38, 60), 0.8);
    // The first two resonances wander independently of each other, so the vowel keeps changing and
    // no two takes say the same.
    return Throat(buzz, {.First = Wander(length, 8, 600, 0.7),
                         .Second = Wander(length, 8, 1700, 0.5),
                         .Third = 3300,
                         .Width = 1.5})
        .Shape({{0, 0}, {0.06, 1}, {length, 0.01}})
        .Full();
}

static Signal AlienShot() {
    // One factor moves all three points of the glide, so its intervals stay the same and only the
    // register differs between shots.
    const double pitch = Between(0.88, 1.14);
    const Signal tone =
        Bent(0.42, {{0, 1900 * pitch}, {0.06, 640 * pitch}, {0.42, 210 * pitch}}, 2.02, {{0, 4}, {0.42, 0.4}})
            .Decay(0.42, 0.002);
    return (tone + Noise(0.12).BandPass(2800, 0.8).Decay(0.1).Full() * 0.35).Drive(1.5);
}

static Signal ShieldHit() {
    const double pitch = Between(0.9, 1.12);
    const Signal tone = Bent(0.7, {{0, 330 * pitch}, {0.7, 290 * pitch}}, 1.41, {{0, 3}, {0.7, 0.2}}).Decay(0.7, 0.004);
    return tone + Noise(0.15).BandPass(1800).Decay(0.12).Full() * 0.4;
}

/// Two fifths that rub against each other: the stone hurts the hero.
static Signal NulliteGlows() {
    constexpr double Length = 4;
    // The sum never goes through Loop, so each tone must fit a whole number of cycles into 4
    // seconds: 146.75 gives 587, 155.5 gives 622. Keep frequencies to multiples of 0.25 or the
    // seam clicks.
    const Signal fifths =
        Sine(Length, 146.75) + Sine(Length, 155.5) * 0.9 + Sine(Length, 220) * 0.5 + Sine(Length, 233) * 0.5;
    const Signal crystals = Dust(Length, 22, 2).Tail(0.6).Ring(Body(16, 1800, 7000, 0.35, 0.3)).Loop(Length).Full();
    // An octave above the upper pair, under the same rule of whole cycles.
    const Signal above = Sine(Length, 440) + Sine(Length, 466) * 0.9;
    return Signal(fifths).Full() + crystals * 0.7 + above * 0.25;
}

static Signal NulliteRises() {
    // Later splinters are higher, from 1500 at the start towards 6000, which makes the sound
    // climb.
    const Signal crystals =
        Scatter(30, 0.1, 1.1, 1, [](double late) { return Splinter(1500 + 4500 * late) * Between(0.2, 0.6); });
    return StoneMoves(1.3) + crystals * 0.6;
}

std::vector<Recipe> FoeSounds() {
    // Functions that draw their own variety are passed directly; the lambdas turn the variant
    // number into a parameter. Roar gets 62, 55 and 48 for variants 0 to 2, each deeper than the
    // last.
    return {
        Once("weapons/gunshot", Kind::Guns, 4, [](int variant) { return Gunshot(0.3 * variant); }),
        Once("foe/ricochet", Kind::Cloth, 3, Ricochet, 8),
        Once("foe/missile-start", Kind::Foes, 1, MissileStart),
        Looped("foe/missile-loop", Kind::BeamLoops, MissileFlies),
        Once("foe/missile-near", Kind::Clicks, 1, MissileNears),

        Once(
            "foe/roar", Kind::Booms, 3, [](int variant) { return Roar(62 - 7 * variant); }, -2),
        Once("foe/giant-step", Kind::Booms, 3, GiantStep, -2),
        Once("foe/stone-move", Kind::Rubble, 3, [] { return StoneMoves(1.1); }),
        Once("foe/stone-throw", Kind::Foes, 2, StoneThrown),
        Once("foe/part-off", Kind::Booms, 2, ArmourBreaksOff),
        Once("foe/blast-charge", Kind::Foes, 1, BlastCharge),

        Once("foe/bat", Kind::Foes, 5, BatCry),
        Once("foe/bat-shot", Kind::Foes, 2, BatShot),
        Once("foe/bat-burst", Kind::Foes, 2, BatBursts),
        Looped("foe/swarm-loop", Kind::BeamLoops, Swarm),

        Once("foe/alien", Kind::Foes, 4, AlienIdle),
        Once("foe/alien-shot", Kind::Foes, 3, AlienShot),
        Once("foe/shield", Kind::Foes, 2, ShieldHit),
        Looped("foe/nullite-loop", Kind::BeamLoops, NulliteGlows, -4),
        Once("foe/nullite-rise", Kind::Rubble, 1, NulliteRises),
    };
}

}  // namespace content
