// What comes out of the hero's eyes and mouth. Each beam starts, holds as long as he likes, and stops.
#include "content/sounds/Recipe.h"
#include "content/sounds/synth/Elements.h"

using namespace content::synth;

namespace content {

// ---- heat: a buzzing fifth and sizzle ----

static Signal HeatStart() {
    // The pitch drops from 2400 to 196 and the second envelope from 6 to 1, so a bright zap
    // settles into a plain tone. 196 is also the pitch of the pulse in HeatHeld and the one
    // HeatStop slides down from; change it in all three or the joints become audible.
    Signal start = Bent(0.4, {{0, 2400}, {0.05, 700}, {0.4, 196}}, 1.41, {{0, 6}, {0.4, 1}}).Decay(0.5, 0.002);
    start.Add(Thump(170, 60, 0.25), 0, 0.9)
        .Add(Noise(0.35).HighPass({{0, 5000}, {0.35, 1500}}).Decay(0.3).Full(), 0, 0.45);
    return start.Drive(1.6);
}

static Signal HeatHeld() {
    // Each pitch must complete whole cycles in Length, or the loop clicks: 98 * 3 = 294, 147 * 3 =
    // 441, and 98.667 * 3 is 296 to within a hair. The two low saws beat against each other twice
    // per pass.
    constexpr double Length = 3;
    const Signal fifth =
        Saw(Length, 98) + Saw(Length, 98.667, 0.3) + Saw(Length, 147, 0.6) + Pulse(Length, 196, 0.3) * 0.4;
    // The chain changes the signal it is called on, so the const fifth is copied first. Tail comes
    // before the filters and Loop after them, which leaves their ringing somewhere to go.
    const Signal core =
        Signal(fifth).Tail(0.1).LowPass(Wander(Length, 3, 1500, 0.45), 2.4).HighPass(90).Loop(Length).Full();
    // The noise pulses 98 times a second, with the lowest saw, so sizzle and buzz sound like one
    // source.
    const Signal sizzle = Noise(Length).Shape(Beat(Length, 98, 0.7)).Tail(0.1).BandPass(5200, 0.6).Loop(Length).Full();
    return (core * 0.9 + sizzle * 0.38).Drive(1.5);
}

static Signal HeatStop() {
    // Pitch and filter close together, 196 to 45 and 3000 to 120.
    const Signal tone = Saw(0.5, {{0, 196}, {0.5, 45}}).LowPass({{0, 3000}, {0.5, 120}}, 2).Decay(0.55).Full();
    return tone + Noise(0.45).HighPass(3500).Decay(0.35).Full() * 0.3;
}

// ---- air: a breath, with the mouth that it comes from ----

static Signal BreathStart() {
    // The breath out begins 10 ms before the breath in has ended, when that is almost silent, so
    // no gap opens between them. The thump shares this offset and must move with it.
    constexpr double Out = 0.27;
    const Signal in =
        Noise(0.28).BandPass({{0, 900}, {0.28, 2100}}, 1.2).Shape({{0, 0}, {0.2, 1}, {0.28, 0.02}}).Full();
    const Signal out = Noise(0.7)
                           .Pink()
                           .BandPass({{0, 2600}, {0.12, 1100}, {0.7, 700}}, 0.5)
                           .Shape({{0, 0}, {0.03, 1}, {0.7, 0.08}})
                           .Full();
    return (in * 0.35).Add(out, Out).Add(Thump(110, 55, 0.3), Out, 0.7);
}

static Signal BreathHeld() {
    constexpr double Length = 4;
    // The two boosts, at 560 and 1250, are the mouth; without them this is plain wind.
    return Noise(Length)
        .Pink()
        .Shape(Sway(Length, 9, 0.28))
        .Tail(0.1)
        .LowPass(3800)
        .Boost(560, 7, 2)
        .Boost(1250, 6, 2.5)
        .HighPass(110)
        .Loop(Length);
}

static Signal BreathStop() { return Noise(0.5).Pink().BandPass({{0, 1000}, {0.5, 350}}, 0.6).Decay(0.5).Full(); }

// ---- fire: roar and crackle ----

static Signal FireStart() {
    const Signal flame =
        Noise(1).Pink().LowPass({{0, 300}, {0.12, 3800}, {1, 700}}).Shape({{0, 0}, {0.1, 1}, {1, 0.05}}).Full();
    // The + lines both signals up at zero. Adding the thump to an empty signal first is what
    // delays it by 0.05.
    return (flame + Signal().Add(Thump(90, 45, 0.5), 0.05)).Drive(1.6);
}

static Signal FireHeld() {
    constexpr double Length = 5;
    // Roar and hiss share this one curve and so flare up together; the crackle keeps its own time.
    const Signal licks = Sway(Length, 11, 0.5) * Sway(Length, 2, 0.25);
    const Signal roar = Noise(Length).Brown(90).Shape(licks).Tail(0.1).HighPass(50).LowPass(1600).Loop(Length).Full();
    const Signal hiss = Noise(Length).Shape(licks).Tail(0.1).BandPass(2600, 0.4).Loop(Length).Full();
    const Signal crackle = Dust(Length, 34, 3).Tail(0.1).Ring(Body(12, 900, 7000, 0.012)).Loop(Length).Full();
    return roar + hiss * 0.16 + crackle * 0.4;
}

static Signal FireStop() { return Noise(0.8).Brown(90).LowPass({{0, 2500}, {0.8, 200}}).Decay(0.8).Full(); }

// ---- frost: splinters over a glassy chord ----

static Signal FreezeStart() {
    const Signal air = Noise(0.6).HighPass({{0, 1500}, {0.6, 7000}}).Shape({{0, 0}, {0.05, 1}, {0.6, 0.02}}).Full();
    // Later splinters are higher, 5500 for one halfway through, in step with the rising air and
    // glass.
    const Signal ice = Scatter(26, 0, 0.55, 1, [](double late) { return Splinter(3000 + 5000 * late); });
    const Signal glass = Bent(0.6, {{0, 440}, {0.6, 1320}}, 3.5, 1.2).Shape({{0, 0}, {0.1, 1}, {0.6, 0.01}});
    return air * 0.5 + ice * 0.35 + glass * 0.3;
}

static Signal FreezeHeld() {
    constexpr double Length = 4;
    const Signal air = Noise(Length).Shape(Sway(Length, 6, 0.2)).Tail(0.1).BandPass(6200, 0.5).Loop(Length).Full();
    // The tail is longer than the 0.1 of the air because these bodies ring for much longer.
    const Signal crystals = Dust(Length, 45, 2).Tail(0.5).Ring(Body(24, 2600, 9500, 0.22, 0.3)).Loop(Length).Full();
    // No Loop is needed here: every pitch fits 4 seconds in whole cycles, 329.5 * 4 = 1318 and
    // 880.25 * 4 = 3521. The top pair beats three times per pass.
    const Signal chord = Sine(Length, 220) + Sine(Length, 329.5) * 0.8 + Sine(Length, 494) * 0.6 +
                         Sine(Length, 880.25) * 0.25 + Sine(Length, 879.5) * 0.25;
    return air * 0.42 + crystals * 0.55 + Signal(chord).Full() * 0.4;
}

static Signal FreezeStop() {
    // Unlike at the start, pitches are drawn at random and only the loudness follows the time,
    // down to 0.3 for the last.
    return Scatter(14, 0, 0.5, 1.5, [](double late) { return Splinter(Spread(2500, 8000)) * (1 - 0.7 * late); });
}

std::vector<Recipe> BeamSounds() {
    return {
        Once("beam/heat-start", Kind::Beams, 1, HeatStart),      Looped("beam/heat-loop", Kind::BeamLoops, HeatHeld),
        Once("beam/heat-stop", Kind::Beams, 1, HeatStop),        Once("beam/air-start", Kind::Beams, 1, BreathStart),
        Looped("beam/air-loop", Kind::BeamLoops, BreathHeld),    Once("beam/air-stop", Kind::Beams, 1, BreathStop),
        Once("beam/fire-start", Kind::Beams, 1, FireStart),      Looped("beam/fire-loop", Kind::BeamLoops, FireHeld),
        Once("beam/fire-stop", Kind::Beams, 1, FireStop),        Once("beam/freeze-start", Kind::Beams, 1, FreezeStart),
        Looped("beam/freeze-loop", Kind::BeamLoops, FreezeHeld), Once("beam/freeze-stop", Kind::Beams, 1, FreezeStop),
    };
}

}  // namespace content
