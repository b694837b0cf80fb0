// What the hero does: he walks, flies, strikes and lands.
#include "content/sounds/Recipe.h"
#include "content/sounds/synth/Elements.h"

using namespace content::synth;

namespace content {

// ---- feet ----

/// The heel, the sole a moment later, and what lies on the ground.
static Signal StepOnStone(double weight) {
    // One factor tunes the three low resonances together, as another shoe would: 98 lands between
    // 88 and 108. The two high ones stay fixed.
    const double shoe = Between(0.9, 1.1);
    const Signal heel = Noise(0.009)  // a shorter one would click like a pen
                            .Shape({{0, 0}, {0.003, 1}, {0.009, 0.05}})
                            .Tail(0.16)
                            .Ring({{98 * shoe, 0.45, 0.1},
                                   {240 * shoe, 0.6, 0.09},
                                   {620 * shoe, 0.45, 0.06},
                                   {1500, 0.45, 0.02},
                                   {3100, 0.35, 0.013}})
                            .Full();
    const Signal sole = Noise(0.05).Shape({{0, 0}, {0.008, 1}, {0.05, 0.01}}).BandPass(Spread(900, 1500), 0.7).Full();
    const Signal grit =
        Dust(0.2, 700).BandPass(Spread(3500, 5000), 0.8).Shape({{0, 0.4}, {0.08, 1}, {0.2, 0.01}}).Full();
    // The weight goes in before Drive, so a light step is also less distorted, not just quieter.
    // Sole and grit are added afterwards and keep their level at any weight. The sole follows the
    // heel by 65 to 85 ms.
    return (heel * weight).Drive(3).Add(sole, Between(0.065, 0.085), 0.35).Add(grit, 0, 0.1);
}

static Signal StepOnEarth() {
    const Signal heel = Noise(0.09).Shape({{0, 0}, {0.006, 1}, {0.09, 0.003}}).LowPass(Spread(260, 380), 1.2).Full();
    // Two swells, at 0.03 and again at 0.13, let the grass brush twice within one step.
    const Signal grass = Dust(0.26, 3500)
                             .BandPass(Spread(2600, 4200), 0.6)
                             .Shape({{0, 0.1}, {0.03, 1}, {0.09, 0.25}, {0.13, 0.7}, {0.26, 0.01}})
                             .Full();
    return heel + grass * 0.3;
}

static Signal StepOnSand() {
    // The same double swell as on grass, but slower and with a stronger second peak: 0.8 at 0.2
    // seconds.
    const Signal grains = Dust(0.34, 9000, 4)
                              .BandPass(Spread(1500, 2200), 0.5)
                              .Shape({{0, 0.02}, {0.05, 1}, {0.12, 0.3}, {0.2, 0.8}, {0.34, 0.005}})
                              .Full();
    const Signal press = Noise(0.2).LowPass(420).Shape({{0, 0}, {0.04, 1}, {0.2, 0.01}}).Full();
    return grains + press * 0.45;
}

// The band sinks from high to low as the slide loses speed, so high comes first in the line
// although it is the second parameter. The grains depend on high alone: 1500 puts them at 2250.
static Signal Slide(double low, double high, double grit) {
    const Signal sole = Noise(0.7)
                            .Pink()
                            .BandPass({{0, high}, {0.7, low}}, 0.6)
                            .Shape({{0, 0}, {0.04, 1}, {0.4, 0.5}, {0.7, 0.003}})
                            .Full();
    const Signal grains = Dust(0.7, 1500).BandPass(high * 1.5, 0.7).Shape({{0, 0}, {0.05, 1}, {0.7, 0.01}}).Full();
    return sole + grains * grit;
}

// ---- cape and air ----

/// One beat of cloth: air is pressed out, then the hem snaps.
static Signal Flap(double size) {
    // A larger cloth sounds lower, since size divides the frequencies. The last point stays at
    // 150, so the line keeps falling only while 420 / size is above that, up to a size of 2.8.
    // Zero would divide by zero.
    const Signal air = Noise(0.16)
                           .LowPass({{0, 900 / size}, {0.05, 420 / size}, {0.16, 150}}, 0.9)
                           .Shape({{0, 0}, {0.02, 1}, {0.16, 0.003}})
                           .Full();
    const Signal snap =
        Noise(0.035).BandPass(Spread(2000, 3400) / size, 0.6).Shape({{0, 0}, {0.003, 1}, {0.035, 0.01}}).Full();
    // Adding to an empty signal is what delays the snap; at 22 ms it comes just after the air has
    // peaked at 20.
    return air + Signal().Add(snap, 0.022, Between(0.25, 0.6));
}

static Signal CapeUp() { return (Whoosh(0.38, 260, 1000, 0.6) * 0.7).Add(Flap(0.8), 0.2, 0.8); }
// Each flap is larger and weaker than the one before, so the cape settles lower and quieter.
static Signal CapeDown() { return Flap(1).Add(Flap(1.3), 0.11, 0.55).Add(Flap(1.6), 0.25, 0.25); }

static Signal CapeInTheWind() {
    constexpr double Length = 6;
    Signal flaps;
    // The last flap may start just before 6 seconds and run past the end. Loop is therefore
    // applied once all flaps are in, not to each of them.
    for (double at = 0; at < Length; at += Between(0.09, 0.2)) flaps.Add(Flap(Between(0.7, 1.5)), at, Between(0.25, 1));
    const Signal cloth =
        Noise(Length).Pink().Shape(Sway(Length, 13, 0.7)).Tail(0.1).BandPass(750, 0.5).Loop(Length).Full();
    return flaps.Loop(Length).Full() + cloth * 0.3;
}

/// A hump that wanders, a faint whistle on it, and buffets that are felt more than heard.
static Signal Wind() {
    constexpr double Length = 9;
    // Drawn once and used by several layers: air, whistle and buffets swell in the same gusts, and
    // the whistle stays on the hump of the air because both follow the same pitch. Separate draws
    // would pull them apart.
    const Signal gusts = Sway(Length, 1.3, 0.3) * Sway(Length, 5, 0.15), pitch = Wander(Length, 0.8, 620, 0.35);
    const Signal air = Noise(Length).Pink().Shape(gusts).Tail(0.2).HighPass(170).LowPass(pitch, 0.8).LowPass(4200);
    const Signal whistle = Noise(Length).Shape(gusts).Tail(0.2).BandPass(pitch, 7);
    // Squared gusts make the buffets drop away faster in a lull: a gust of 0.5 leaves them at
    // 0.25.
    const Signal buffets = Noise(Length).Shape(gusts * gusts).Tail(0.2).LowPass(140, 0.5);
    return (air + whistle * 0.1 + buffets * 0.5).Loop(Length);
}

static Signal SonicBoom() {
    Signal boom(3.6);
    for (const double at : {0., 0.085}) {  // off the head and off the feet: always two bangs
        boom.Add(Noise(0.09).Shape({{0, 1}, {0.09, 0.01}}).LowPass(6000).Full(), at, 1.2);
        boom.Add(Thump(95, 30, 0.8), at, 0.9).Add(Thump(320, 110, 0.16), at, 0.6);
    }
    // The calls change boom itself, so their results need not be assigned. Drive comes once bangs
    // and rumble are together, which distorts them as one blast; the echoes then repeat the
    // distorted sound.
    boom.Add(Noise(1.6).LowPass({{0, 3500}, {0.2, 1300}, {1.6, 110}}).Decay(1.3).Full(), 0.01, 1.4).Drive(2);
    boom.Echo(0.33, 0.34, 1400).Echo(0.61, 0.24, 800).Echo(0.97, 0.16, 500);  // the city answers
    // Cut comes after the room, which bounds its ringing, and Fade comes last so that the end
    // which is kept goes down to silence.
    return boom.Room(3, 2.6, 0.16, 1800).Cut(3.6).Fade(0, 1);
}

static Signal TurboStart() {
    // The three layers of the burst start here, just before the whoosh of 0.32 seconds ends, so no
    // gap opens between them.
    constexpr double Ignition = 0.3;
    Signal start = Whoosh(0.32, 300, 2600, 0.95) * 0.5;
    start.Add(Thump(120, 34, 0.9), Ignition);
    start.Add(Noise(1.9)
                  .Pink()
                  .LowPass({{0, 7000}, {0.3, 2400}, {1.9, 260}}, 0.9)
                  .Shape({{0, 0}, {0.012, 1}, {0.5, 0.5}, {1.9, 0.01}})
                  .Full(),
              Ignition, 0.8);
    // The engine overshoots and settles: 65 up to 150 in a quarter of a second, then down to 82.
    start.Add(Saw(1.5, {{0, 65}, {0.25, 150}, {1.5, 82}}).LowPass({{0, 2500}, {1.5, 200}}, 1.5).Decay(1.6, 0.02).Full(),
              Ignition, 0.35);
    // The longest layer ends at 0.3 + 1.9 = 2.2 seconds; cutting at 2.6 leaves 0.4 for echo and
    // room to die away.
    return start.Drive(1.7).Echo(0.27, 0.2, 1200).Room(2, 1.5, 0.1, 2500).Cut(2.6).Fade(0, 0.5);
}

static Signal Turbo() {
    constexpr double Length = 4;
    // Roar and growl share one flutter, so they shake as one engine.
    const Signal flutter = Sway(Length, 14, 0.3);
    const Signal roar = Noise(Length)
                            .Pink()
                            .Shape(flutter)
                            .Tail(0.2)
                            .LowPass(1500, 0.8)
                            .Boost(190, 9, 1.2)
                            .Boost(900, 4)
                            .HighPass(45)
                            .Loop(Length)
                            .Full();
    // Over 4 seconds the saws make 220 and 221 cycles, so they drift through exactly one beat per
    // loop and meet again at the seam. A new Length needs new frequencies.
    const Signal growl =
        (Saw(Length, 55) + Saw(Length, 55.25, 0.3)).Shape(flutter).Tail(0.1).LowPass(420, 1.5).Loop(Length).Full();
    return (roar + growl * 0.35).Drive(1.6);
}

// ---- blows ----

static Signal Punch() {
    const Signal body = Noise(0.13).LowPass(Spread(240, 330), 1.3).Shape({{0, 0}, {0.004, 1}, {0.13, 0.01}}).Full();
    const Signal cloth = Noise(0.11).LowPass({{0, 4200}, {0.11, 600}}).Decay(0.11).Full();
    const Signal skin = Noise(0.06).BandPass(Spread(1300, 2300), 0.6).Decay(0.06).Full();
    // The levels are set before Drive, so they decide how much each layer is distorted as well as
    // how loud it is. The boost follows it and lifts the result without driving it harder.
    return (Thump(Between(170, 210), Between(60, 72), 0.18) * 0.5)
        .Add(body, 0, 0.6)
        .Add(cloth, 0, 1.1)
        .Add(skin, 0.002, 1.4)
        .Drive(4)
        .Boost(1700, 9, 0.4)  // what small speakers have of it
        .Room(0.5, 0.4, 0.2);
}

static Signal ChargedPunch() {
    // The blow lands here: the whoosh lasts 0.12 seconds and so just reaches it, and the layers of
    // the hit are all placed by it.
    constexpr double Impact = 0.11;
    Signal punch = Whoosh(0.12, 300, 1800, 0.95) * 0.35;
    // A complete plain punch, with its own drive and room, sits inside the charged one, so changes
    // to Punch are heard here too.
    punch.Add(Thump(130, 32, 0.75), Impact, 1.1).Add(Punch(), Impact, 0.9).Add(Thump(300, 110, 0.2), Impact, 0.5);
    punch.Add(Noise(0.7).LowPass({{0, 7000}, {0.14, 2200}, {0.7, 140}}).Decay(0.7).Full(), Impact, 1.3).Drive(2.6);
    // The stones come after Drive and stay undistorted. The later one falls the quieter it is,
    // down to nothing at the end.
    punch.Add(Scatter(22, 0.2, 1.1, 1.6, [](double late) { return Stone(Between(0.05, 0.45)) * (0.22 * (1 - late)); }));
    return punch.Echo(0.21, 0.22, 1500).Room(1.6, 1.1, 0.14, 3000).Cut(1.9).Fade(0, 0.5);
}

static Signal ChargeStart() {
    const Signal tone = Sine(0.7, {{0, 70}, {0.7, 220}}).Shape({{0, 0}, {0.5, 0.5}, {0.7, 0.02}});
    // Pitch and filter open together, 110 to 330 and 250 to 3200, so the buzz gets brighter as
    // well as higher.
    const Signal buzz = Saw(0.7, {{0, 110}, {0.7, 330}})
                            .LowPass({{0, 250}, {0.7, 3200}}, 2.5)
                            .Shape({{0, 0}, {0.6, 1}, {0.7, 0.02}})
                            .Full();
    const Signal sparks = Dust(0.7, {{0, 20}, {0.7, 400}}).BandPass(4800).Shape({{0, 0.1}, {0.7, 1}}).Full();
    return tone + buzz * 0.8 + sparks * 0.25;
}

static Signal ChargeHeld() {
    constexpr double Length = 2;
    // In 2 seconds these make 220, 221 and 330 cycles, so they close at the seam. The first two
    // differ by half a cycle per second, which gives one slow swell per loop.
    const Signal fifth = Saw(Length, 110) + Saw(Length, 110.5, 0.4) + Saw(Length, 165, 0.2) * 0.6;
    // Shape changes the signal it is called on and fifth is const, so it works on a copy.
    const Signal buzz =
        Signal(fifth).Shape(Beat(Length, 7, 0.35)).Tail(0.1).LowPass(1500, 3).HighPass(100).Loop(Length).Full();
    const Signal sparks = Dust(Length, 160, 3).Tail(0.1).Ring(Body(8, 2500, 8000, 0.02)).Loop(Length).Full();
    // The sine is not looped; it fits because 55 * 2 is a whole number of cycles.
    return buzz + Sine(Length, 55) * 0.25 + sparks * 0.3;
}

static Signal ChargeFull() {
    // The second bell, at 880, is about a fifth above this one and follows 40 ms later.
    Signal bell = Bent(1.2, 587.3, 2.76, {{0, 5}, {0.3, 0.6}, {1.2, 0.1}}).Decay(1.2, 0.003);
    bell.Add(Bent(1.2, 880, 1.5, {{0, 3}, {1.2, 0.1}}).Decay(1, 0.003), 0.04, 0.6);
    return bell.Add(Whoosh(0.35, 600, 5000, 0.6), 0, 0.4).Add(Thump(110, 60, 0.4), 0, 0.7).Room(1, 0.9, 0.15);
}

// ---- ground and water ----

/// `weight` 0 is a hop, 1 breaks the street.
static Signal Landing(double weight) {
    // The weight sets length, depth and loudness at once: 0.15 makes the noise last 0.45 seconds,
    // 1 makes it last 1.3.
    const double length = 0.3 + weight;
    Signal landing = Thump(100, 40 - 6 * weight, 0.2 + 0.4 * weight);
    // Two calls rather than one sound used twice: each foot draws its own shoe and timing, and the
    // second lands 50 ms later.
    landing.Add(StepOnStone(1), 0, 0.9).Add(StepOnStone(1), 0.05, 0.7);
    landing.Add(Noise(length).LowPass({{0, 3000}, {0.08, 700}, {length, 90}}).Decay(0.25 + 0.7 * weight).Full(), 0,
                0.5 + 0.4 * weight);
    // A soft landing, such as 0.15, ends here, with no stones, echo or room. The weights 0.5, 0.7
    // and 1 go on.
    if (weight < 0.4) return landing.Drive(1.3);
    // Stones that break loose with the hit: 25 at weight 0.5, 50 at 1. They are in before Drive
    // and are distorted with it; the smaller ones that rain down from 0.2 seconds on are added
    // after it.
    landing.Add(
        Scatter(int(50 * weight), 0.01, 0.16, 1, [](double) { return Stone(Between(0.2, 0.7)) * Between(0.2, 0.6); }));
    landing.Drive(1.8);
    landing.Add(Scatter(int(40 * weight), 0.2, 1.5, 1.7,
                        [](double late) { return Stone(Between(0, 0.4)) * (0.28 * (1 - late)); }));
    return landing.Echo(0.24, 0.2, 1200).Room(1.5, 1.2, 0.12, 2500).Cut(2.2).Fade(0, 0.6);
}

// A landing of 0.5 is past the soft limit, so its stones and echoes are part of the take-off.
static Signal TakeOff() { return TurboStart().LowPass(2600) + Landing(0.5) * 0.5; }

/// He is dragged along something that breaks.
static Signal Grinding(double low) {
    constexpr double Length = 3;
    // The resonances span low to 14 times low: 130 reaches 1820 and 220 reaches 3080, so the
    // parameter sets the whole colour of what breaks.
    const Signal drag = Noise(Length)
                            .Pink()
                            .Shape(Sway(Length, 18, 0.5))
                            .Tail(0.3)
                            .Ring(Body(14, low, low * 14, 0.05))
                            .Loop(Length)
                            .Full();
    // Stones that start close to the end ring on past it, so this layer is looped as a whole too.
    const Signal bits = Scatter(110, 0, Length, 1, [](double) { return Stone(Between(0.05, 0.5)) * Between(0.1, 0.7); })
                            .Loop(Length)
                            .Full();
    return drag + bits * 0.7;
}

static Signal Splash(double size) {
    // The envelope has a fixed point at 0.25, so the length must stay above it: sizes above 0.28.
    // The recipes use 0.8 and 1.3, which give 0.72 and 1.17 seconds.
    const double length = 0.9 * size;
    const Signal water = Noise(length)
                             .BandPass({{0, 700}, {0.08, 2600}, {length, 1300}}, 0.4)
                             .Shape({{0, 0}, {0.03, 1}, {0.25, 0.3}, {length, 0.0005}})
                             .Full();
    // Larger splashes throw more drops for longer: 48 at size 0.8, 78 at 1.3. Late drops keep 0.3
    // of their loudness, so they thin out without vanishing.
    const Signal drops = Scatter(int(60 * size), 0.08, 1.3 * size, 1.3,
                                 [](double late) { return Bubble(Spread(500, 2600)) * (0.3 * (1 - 0.7 * late)); });
    return Thump(140 / size, 50, 0.25 * size) * 0.7 + water + drops;
}

/// He brushes through the crown of a tree.
static Signal Rustle() {
    const Signal brush = Noise(0.55)
                             .BandPass({{0, 1600}, {0.1, 3800}, {0.55, 2200}}, 0.5)
                             .Shape({{0, 0}, {0.05, 1}, {0.2, 0.4}, {0.55, 0.0005}})
                             .Full();
    // Each leaf is its own grain of noise with its own pitch, and late ones fade to nothing.
    const Signal leaves = Scatter(40, 0.01, 0.5, 1.3, [](double late) {
        return Noise(0.03).BandPass(Spread(2500, 7000), 1.5).Decay(0.02).Full() * (0.4 * (1 - late));
    });
    return brush + leaves;
}

std::vector<Recipe> HeroSounds() {
    return {
        Once("hero/step-stone", Kind::Steps, 6, [] { return StepOnStone(1); }),
        Once("hero/step-earth", Kind::Steps, 5, StepOnEarth),
        Once("hero/step-sand", Kind::Steps, 5, StepOnSand),
        Once("people/step", Kind::Steps, 6, [] { return StepOnStone(0.55).HighPass(130); }),
        Once(
            "hero/slide", Kind::Steps, 3,
            [](int ground) {  // stone, earth, sand
        // Here the number picks a ground instead of another take of the same sound, so its order
        // must hold. Anything other than 0 or 1 sounds like sand.
        return ground == 0 ? Slide(500, 1500, 0.3) : ground == 1 ? Slide(220, 700, 0.15) : Slide(900, 2400, 0.6);
            }),

        Once("hero/cape-up", Kind::Cloth, 3, CapeUp, 3),
        Once("hero/cape-down", Kind::Cloth, 3, CapeDown, 3),
        Looped("hero/cape-loop", Kind::Cloth, CapeInTheWind, 5),
        Once(
            "hero/woosh", Kind::Cloth, 4, [] { return Whoosh(Between(0.22, 0.3), 280, Spread(1500, 2400), 0.6); }, 3),

        Looped("hero/wind", Kind::Wind, [] { return BothSides(Wind); }),
        Once("hero/take-off", Kind::Blows, 1, TakeOff),
        Once("hero/sonic-boom", Kind::Booms, 1, SonicBoom),
        Once("hero/turbo-start", Kind::Blows, 1, TurboStart),
        Looped(
            "hero/turbo-loop", Kind::Wind, [] { return BothSides(Turbo); }, 2),

        Once("hero/punch", Kind::Blows, 5, Punch, 3),
        Once("hero/punch-charged", Kind::Blows, 2, ChargedPunch, 2),
        Once("hero/charge-start", Kind::Blows, 1, ChargeStart, 3),
        Looped("hero/charge-loop", Kind::BeamLoops, ChargeHeld, 5),
        Once("hero/charge-full", Kind::Blows, 1, ChargeFull),

        Once("hero/land-soft", Kind::Blows, 2, [] { return Landing(0.15); }),
        Once("hero/land-hero", Kind::Blows, 1, [] { return Landing(0.7); }),
        Once("hero/land-crash", Kind::Booms, 1, [] { return Landing(1); }),
        Looped("hero/ground-crack-loop", Kind::Rubble, [] { return Grinding(130); }),
        Looped("hero/wall-crack-loop", Kind::Rubble, [] { return Grinding(220); }),
        Once("hero/leaves", Kind::Cloth, 3, Rustle, 4),
        Once("hero/splash", Kind::Blows, 2, [](int variant) { return Splash(variant == 0 ? 0.8 : 1.3); }),
        };
}

}  // namespace content
