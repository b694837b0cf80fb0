// What breaks: walls, towers, glass, metal, wood, cars; and what explodes or burns. Large events are many small ones.
#include "content/sounds/Recipe.h"
#include "content/sounds/synth/Elements.h"

using namespace content::synth;

namespace content {

// ---- glass and stone ----

/// The strike, a dense fan of splinters, and all of them once more as they reach the ground.
static Signal Glass(double size) {
    // A larger pane has more splinters, reaches lower and breaks for longer: size 1 gives 90 from
    // 2000 up over 0.28 s, size 0.8 gives 72 from 2500 up. Two limits are divided by size, so it
    // must be above zero.
    const Signal strike = Noise(0.02).HighPass(1800).Decay(0.02).Full();
    const Signal pane = Noise(0.003).Tail(0.3).Ring(Body(20, 900 / size, 6000, 0.12)).Full();
    const Signal burst = Scatter(int(90 * size), 0.002, 0.28 * size, 2, [size](double late) {
        return Splinter(Spread(2000 / size, 9500)) * (Between(0.15, 0.6) * (1 - 0.6 * late));
    });
    // The fall starts at 0.32 whatever the size, just after the burst of a pane of size 1 has
    // spent its 0.28 s. A much larger pane would still be bursting by then.
    const Signal fallen = Scatter(int(70 * size), 0.32, 0.55 + 0.8 * size, 1.3, [](double late) {
        return Splinter(Spread(2600, 9000)) * (Between(0.05, 0.4) * (1 - late));
    });
    return strike * 0.8 + pane * 0.7 + burst + fallen;
}

/// A stone that lands and bounces: each hop is shorter and quieter.
static Signal FallingStone(double size, double loudness) {
    Signal stone;
    // With a first hop of 0.2 the stone strikes at 0, 0.2, 0.324 and about 0.4. A loudness of 0.3
    // gives three strikes, 0.3, 0.15 and 0.075, since the next would be under 0.04. A stone that
    // starts at 0.04 or less yields an empty signal.
    double at = 0, hop = Between(0.1, 0.28);
    for (int bounce = 0; bounce < 4 && loudness > 0.04; ++bounce) {
        stone.Add(Stone(size), at, loudness);
        at += hop;
        hop *= 0.62;
        loudness *= 0.5;
    }
    return stone;
}

static Signal Debris(double seconds, int count, double largest) {
    // Stones start to fall only in the first three quarters of the time; the rest is left for
    // their bounces, which can go on for about half a second.
    return Scatter(count, 0, seconds * 0.75, 1.5, [largest](double late) {
        // The power favours small stones: a draw of 0.5 gives 0.29 of the largest.
        const double size = largest * std::pow(Chance(), 1.8);
        return FallingStone(size, Between(0.3, 1) * (1 - 0.6 * late));
    });
}

static Signal Dusty(double seconds) {
    // The peak is fixed at 0.3, so seconds must be longer than that for the envelope to stay in
    // order.
    return Noise(seconds).BandPass(2800, 0.4).Shape({{0, 0}, {0.3, 1}, {seconds, 0.01}}).Full();
}

static Signal Wall() {
    Signal wall = Thump(120, 38, 0.6);
    wall.Add(Noise(0.9).LowPass({{0, 7000}, {0.07, 1800}, {0.9, 130}}).Decay(0.8).Full(), 0, 0.9);
    // Drive works on all that the wall holds so far, which welds thump, noise and stones into one
    // blow. Debris and dust are added after it and stay clear.
    wall.Add(Scatter(70, 0, 0.25, 1.3, [](double) { return Stone(Between(0.3, 1)) * Between(0.2, 0.8); }), 0, 0.55)
        .Drive(2);
    wall.Add(Debris(2, 90, 0.85), 0.18, 0.4).Add(Dusty(2), 0.05, 0.07);
    // Echo and room lengthen the sound, so the cut follows them, and the fade follows the cut to
    // bring the new end down to silence.
    return wall.Echo(0.19, 0.2, 1500).Room(1.8, 1.3, 0.13, 2600).Cut(2.9).Fade(0, 0.6);
}

/// The wall, muffled, and what stood in the room behind it.
static Signal RoomOfAHouse() {
    // Only the wall is muffled. What is added below keeps its high notes and so seems nearer.
    Signal room = Wall().LowPass(3500);
    room.Add(Glass(1), 0.06, 0.3);
    for (int thing = 0; thing < 5; ++thing)
        room.Add(Plate(Spread(180, 500), Between(0.2, 0.5), 0.003), Between(0.05, 0.8), Between(0.1, 0.25));
    return room.Add(Debris(2.2, 60, 0.6), 0.3, 0.3).Fade(0, 0.5);
}

// ---- a tower falls; the start plays once, the loop as long as it takes, the end with the dust ----

/// Steel under load sticks and slips, and complains.
static Signal Groan(double seconds, double frequency) {
    // The noise passes for 12 hundredths of each cycle and is nearly shut for the rest. At 88 that
    // is a scrape of 1.4 ms about every 11 ms, whose rate wanders as the steel gives. The bodies
    // it strikes are tuned from the same frequency, about 150 to 1936 here.
    const Signal slips =
        Cycle(seconds, Wander(seconds, 3, frequency, 0.35), [](float phase) { return phase < 0.12f ? 1.f : 0.03f; });
    return Noise(seconds)
        .Shape(slips)
        .Ring(Body(16, frequency * 1.7, frequency * 22, 0.18, 0.4))
        .Shape({{0, 0.01}, {seconds * 0.35, 1}, {seconds, 0.01}})
        .Full();
}

/// One storey meets the next.
static Signal Storey(double weight) {
    Signal storey = Thump(90, 33, 0.7);
    storey.Add(Noise(0.6).LowPass({{0, 4500}, {0.1, 900}, {0.6, 120}}).Decay(0.6).Full(), 0, 0.8);
    storey.Add(Scatter(18, 0, 0.2, 1, [](double) { return Stone(Between(0.4, 1)) * Between(0.2, 0.7); }), 0, 0.5);
    // Weight is loudness alone; a light storey is no higher in pitch than a heavy one.
    return storey * weight;
}

static Signal Tumbling(double seconds, bool isLoop) {
    // Low and middle share the curve. The middle takes it squared and so sinks deeper in the
    // lulls: where the low is at 0.5, the middle is at 0.25.
    const Signal churn = Sway(seconds, 7, 0.45) * Sway(seconds, 1.6, 0.3);
    const Signal low = Noise(seconds).Brown(50).Shape(churn).Tail(0.2).LowPass(900).Loop(seconds).Full();
    const Signal middle = Noise(seconds).Pink().Shape(churn * churn).Tail(0.2).BandPass(620, 0.45).Loop(seconds).Full();
    // The root favours large stones, the reverse of Debris. Stones struck near the end ring on
    // past it, and for a loop that overhang has to be folded back to the start.
    Signal blocks = Scatter(int(seconds * 42), 0, seconds, 1,
                            [](double) { return Stone(std::sqrt(Between(0.05, 1))) * Between(0.1, 0.9); });
    if (isLoop) blocks.Loop(seconds);
    return (low + middle * 0.55 + blocks.Full() * 0.75).Drive(1.7);
}

static Signal CollapseStart() {
    // The order is columns, groans, storeys, with the tumbling from 1 s up to the full 5.2.
    Signal fall(5.2);
    for (const double at : {0., 0.07, 0.24, 0.31, 0.52, 0.9}) {  // the columns snap
        fall.Add(Noise(0.05).LowPass(5200).Decay(0.05).Full(), at, Between(0.5, 0.9));
        fall.Add(Thump(170, 60, 0.22), at, 0.7).Add(Stone(0.9), at, 0.6);
    }
    fall.Add(Groan(2.1, 62), 0.25, 0.35).Add(Groan(1.6, 95), 0.9, 0.22);
    // The gap shrinks by 0.82 each time until it is held at 0.24: storeys land at 1.15, 1.77,
    // 2.28, 2.70 and so on, the ninth at about 4.04. That is just before the tumbling starts to
    // sink at 4.2, so a change to count or gap needs a look at that envelope.
    double at = 1.15, gap = 0.62;
    for (int storey = 0; storey < 9; ++storey) {  // ever faster
        fall.Add(Storey(Between(0.7, 1)), at, 0.8).Add(Glass(Between(0.6, 1)), at + 0.03, 0.16);
        at += gap;
        gap = std::max(0.24, gap * 0.82);
    }
    fall.Add(Tumbling(4.2, false).Shape({{0, 0.03}, {1.4, 0.8}, {3.2, 0.8}, {4.2, 0.02}}), 1, 0.8);
    return fall.Drive(1.3).Echo(0.36, 0.25, 900).Room(3, 2, 0.14, 2000).Cut(5.8).Fade(0, 1.2);
}

static Signal CollapseGoesOn() {
    constexpr double Length = 6;
    Signal storeys;
    // The gaps span the same range as in CollapseStart, 0.62 down to 0.24, which makes 10 to 25
    // storeys per pass. The last may ring beyond Length; Loop below takes care of that.
    for (double at = 0; at < Length; at += Between(0.24, 0.62)) storeys.Add(Storey(Between(0.35, 0.9)), at);
    return (Tumbling(Length, true) + storeys.Loop(Length).Full() * 0.7).Drive(1.2);
}

static Signal CollapseEnd() {
    // The band climbs while the dust thins out, so the heavy part seems to settle first.
    const Signal dust =
        Noise(4.5).BandPass({{0, 900}, {4.5, 3200}}, 0.4).Shape({{0, 0.3}, {0.4, 1}, {4.5, 0.01}}).Full();
    return Storey(1)
        .Add(Debris(4, 160, 1), 0.1, 0.6)
        .Add(dust, 0, 0.22)
        .Echo(0.4, 0.2, 900)
        .Room(2.5, 1.8, 0.15, 2000)
        .Cut(5)
        .Fade(0, 1.5);
}

// ---- metal and wood ----

/// Sheet metal folds in many steps, then parts fall off. `force` 0 is a dent, 1 a wreck.
static Signal Crash(double force) {
    // Force sets length, density and distortion together: 0.1 folds for about 0.2 s with 6 plates
    // a fold, 1 for 0.87 s with 19. The first fold comes at 0, so even the softest dent has one.
    const double length = 0.12 + 0.75 * force;
    Signal folds;
    for (double at = 0; at < length; at += Between(0.05, 0.22)) {
        const double loudness = Between(0.5, 1) * (1 - 0.55 * at / length);
        folds.Add(Noise(0.16).LowPass({{0, 5200}, {0.16, 500}}).Decay(0.16).Full(), at, loudness);
        const Signal sheet = Scatter(int(5 + 14 * force), 0, 0.1, 1.2, [](double) {
            return Plate(Spread(150, 1100), Between(0.04, 0.16), 0.002) * Between(0.2, 1);
        });
        folds.Add(Signal(sheet).Full(), at, loudness * 0.9);
    }
    Signal crash = folds.Full().Add(Thump(125, 55, 0.12 + 0.2 * force), 0, 0.35 + 0.35 * force);
    crash.Add(Noise(length).Pink().BandPass(420, 0.5).Shape({{0, 1}, {length, 0.02}}).Full(), 0, 0.5)
        .Drive(1.4 + force);
    // Of the forces used below only 1 gets here. Glass and loose parts are added after Drive, so
    // they ring clear of the crushed metal.
    if (force > 0.6) {
        crash.Add(Glass(0.8), 0.04, 0.4).Add(Debris(1.4, 26, 0.35), 0.5, 0.2);
        crash.Add(Plate(420, 1.1, 0.002), 0.8, 0.16).Add(Plate(460, 0.9, 0.002), 1.05, 0.1);  // a hubcap
    }
    return crash.Echo(0.17, 0.15, 1800).Room(1, 0.6, 0.08);
}

static Signal Clang(double low) {
    // The upper plate and the thump give the strike and die away early; the long low plate is what
    // remains. All three scale with low: 150 brings a plate at 240 and a thump that falls to 90.
    return Plate(low, 1.2, 0.0015)
        .Add(Plate(low * 1.6, 0.3, 0.001), 0, 0.6)
        .Add(Thump(low, low * 0.6, 0.12), 0, 0.5)
        .Fade(0, 0.4);
}

static Signal Wood() {
    // Two milliseconds of noise strike the bodies. The tail has to come before Ring, or there
    // would be no time in which to hear them.
    const auto splinter = [](double low, double high, double time) {
        return Noise(0.002).Tail(0.1).Ring(Body(7, low, high, time, 0.6)).Full();
    };
    const Signal breaks =
        Scatter(26, 0, 0.24, 1.6, [&](double) { return splinter(Spread(200, 700), 4000, 0.07) * Between(0.3, 1); });
    const Signal falls = Scatter(
        30, 0.2, 0.9, 1.3, [&](double late) { return splinter(Spread(300, 1200), 5000, 0.06) * (0.5 * (1 - late)); });
    const Signal fibres = Noise(0.2).BandPass({{0, 1900}, {0.2, 600}}, 0.5).Shape(Sway(0.2, 60, 0.8)).Decay(0.2).Full();
    return breaks + fibres * 0.5 + Thump(150, 70, 0.15) * 0.7 + falls;
}

// ---- fire ----

/// Loud for a fifth of a second, then darker each moment.
static Signal Explosion(double size) {
    // Size 1 lasts 2.2 s before echo and room, and is cut at 3.6. The envelopes below have fixed
    // points up to 0.3 and end at length, which the 1.1 keeps well apart.
    const double length = 1.1 + 1.1 * size;
    Signal explosion = Noise(0.03).Decay(0.03).Full() * 0.8;
    explosion.Add(Thump(105, 26, 0.7 + 0.4 * size), 0.004, 1.1);
    explosion.Add(Noise(length)
                      .Pink()
                      .LowPass({{0, 9000}, {0.12, 2600}, {length, 110}}, 0.8)
                      .Shape({{0, 0}, {0.006, 1}, {0.3, 0.8}, {length, 0.004}})
                      .Full(),
                  0.003, 1.3);
    explosion.Add(Noise(length)
                      .Brown(60)
                      .LowPass({{0, 5000}, {length, 300}})
                      .Shape(Sway(length, 12, 0.5))
                      .Shape({{0, 0}, {0.1, 1}, {length, 0.01}})
                      .Full(),
                  0.03, 0.8);
    // The debris joins after the distortion, so single stones can be told from the blast.
    explosion.Drive(2.4).Add(Debris(1.6, int(40 * size), 0.5), 0.35, 0.3);
    return explosion.Echo(0.3, 0.3, 1000).Echo(0.62, 0.18, 600).Room(2.6, 2, 0.14, 1800).Cut(length + 1.4).Fade(0, 0.9);
}

static Signal Fire() {
    constexpr double Length = 6;
    // Flames and hiss each have their own sway here, and the snaps are sparser than in the fire
    // beam: a fire that burns by itself, not one that is blown.
    const Signal flames =
        Noise(Length).Brown(80).Shape(Sway(Length, 8, 0.45)).Tail(0.1).LowPass(900).HighPass(60).Loop(Length).Full();
    const Signal snaps = Dust(Length, 16, 3).Tail(0.1).Ring(Body(16, 700, 8000, 0.014)).Loop(Length).Full();
    const Signal hiss = Noise(Length).Shape(Sway(Length, 10, 0.4)).Tail(0.1).BandPass(3000, 0.4).Loop(Length).Full();
    return flames + snaps * 0.6 + hiss * 0.1;
}

/// A hydrant without its head.
static Signal WaterJet() {
    constexpr double Length = 4;
    return Noise(Length).Shape(Sway(Length, 15, 0.2)).Tail(0.1).BandPass(1900, 0.35).Boost(420, 6, 2).Loop(Length);
}

// ---- what the hero lifts ----

/// Variants are the moments of it, in their order.
static Signal LiftsSomebody(int moment) {
    // Moments count from 0: first the grip on the cloth, then the rush upwards.
    if (moment == 1) return Whoosh(0.32, 380, 2100, 0.35);
    const Signal cloth = Noise(0.16).BandPass({{0, 900}, {0.16, 2600}}, 0.5).Shape({{0, 0}, {0.03, 1}, {0.16, 0.01}});
    return Signal(cloth).Full().Add(Thump(120, 70, 0.12), 0.02, 0.5);
}

static Signal LiftsCar(int moment) {
    // The springs are heard in the first and last moments. In the middle one the car takes a blow,
    // and its groan starts 0.08 later.
    const Signal springs = Scatter(9, 0, 0.9, 1, [](double) { return Plate(Spread(300, 1400), 0.14, 0.004) * 0.3; });
    if (moment == 0) return Groan(1.1, 105).Add(springs).Add(Debris(0.8, 14, 0.3), 0.35, 0.4);
    if (moment == 1) return Thump(95, 42, 0.3).Add(Clang(150), 0.01, 0.5).Add(Groan(1.5, 72), 0.08, 0.6);
    return Whoosh(0.9, 130, 900, 0.3).Add(springs, 0.05, 1.2).Add(Clang(260), 0.02, 0.35);
}

/// A hand closes on a coat at 60 m/s.
static Signal Snatches() {
    const Signal grip = Noise(0.05).BandPass(1500, 0.5).Shape({{0, 0}, {0.004, 1}, {0.05, 0.01}}).Full();
    // The rush comes first; grip and thump land together at 0.1 and must keep the same offset to
    // be felt as one catch.
    return Whoosh(0.45, 500, 3400, 0.25).Add(grip, 0.1, 1.1).Add(Thump(190, 80, 0.14), 0.1, 0.8);
}

// Variants count from 0 and choose the size or pitch: the clang goes 190, 279, 411, the explosion
// 0.3, 0.65, 1. In the creak loop the second groan starts at 2 and runs to 6; Loop(4) lays its
// last two seconds over the beginning, so it sounds across the seam where the first is almost
// silent.
std::vector<Recipe> DestructionSounds() {
    return {
        Once("destruction/wall", Kind::Booms, 3, Wall),
        Once("destruction/room", Kind::Booms, 2, RoomOfAHouse),
        Once("destruction/collapse-start", Kind::Booms, 1, CollapseStart),
        Looped("destruction/collapse-loop", Kind::Rubble, CollapseGoesOn),
        Once("destruction/collapse-end", Kind::Rubble, 1, CollapseEnd),
        Once("destruction/debris", Kind::Rubble, 3, [] { return Debris(2, 70, 0.7); }),
        Once("destruction/groan", Kind::Rubble, 2, [](int variant) { return Groan(2.5, variant == 0 ? 88 : 58); }),
        Looped("destruction/creak-loop", Kind::Rubble, [] { return Groan(4, 70).Add(Groan(4, 104), 2).Loop(4); }),

        Once("destruction/glass", Kind::Blows, 4, [](int variant) { return Glass(variant < 2 ? 0.6 : 1.1); }),
        Once("destruction/metal", Kind::Blows, 3, [](int variant) { return Clang(190 * std::pow(1.47, variant)); }),
        Once("destruction/wood", Kind::Blows, 3, Wood),
        Once("traffic/crash-soft", Kind::Blows, 3, [] { return Crash(0.1); }),
        Once("traffic/crash-middle", Kind::Blows, 3, [] { return Crash(0.5); }),
        Once("traffic/crash-hard", Kind::Booms, 3, [] { return Crash(1); }),

        Once("destruction/explosion", Kind::Booms, 3, [](int variant) { return Explosion(0.3 + 0.35 * variant); }),
        Looped("destruction/fire-loop", Kind::Fires, Fire),
        Looped("destruction/jet-loop", Kind::Air, WaterJet),
        Once("hero/lift", Kind::Blows, 2, LiftsSomebody, -6),
        Once("hero/car", Kind::Blows, 3, LiftsCar),
        Once("hero/snatch", Kind::Blows, 1, Snatches),
    };
}

}  // namespace content
