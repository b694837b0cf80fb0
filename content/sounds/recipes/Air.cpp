// The air of the city: what one hears when nothing happens. Wide loops of 10 to 30 s.
#include "content/sounds/Recipe.h"
#include "content/sounds/synth/Elements.h"

#include <array>

using namespace content::synth;

namespace content {

/// As loud on average as any other: beds are mixed by plain numbers too.
static Signal Even(Signal sound) {
    double energy = 0;
    for (const float value : sound.Values) energy += double(value) * double(value);
    return sound.Gain(1 / std::sqrt(energy / double(sound.Size()) + 1e-12));
}

/// Decibels in each octave from 63 Hz to 8 kHz.
using Octaves = std::array<double, 8>;

/// Air with a given spectrum. Each octave sways for itself, the low ones slowly.
static Signal Air(double length, const Octaves& levels, double depth = 0.25) {
    Signal air(length);
    double middle = 63;
    for (const double level : levels) {
        const Signal band = Noise(length)
                                .Shape(Sway(length, 0.2 + middle / 5000, depth))
                                .Tail(0.3)
                                .BandPass(middle, 1.1)
                                .BandPass(middle, 0.9)
                                .Loop(length);
        air.Add(Even(band), 0, FromDecibels(level));
        middle *= 2;
    }
    return Even(air);
}

// ---- streets ----

/// A fan behind a grille.
static Signal Fan(double length, double turns, double air) {
    const auto whole = [length](double frequency) { return std::round(frequency * length) / length; };
    Signal fan(length);
    for (int tone = 1; tone <= 5; ++tone)
        fan.Add(Sine(length, whole(turns * tone), Chance()).Shape(Sway(length, 0.8, 0.3)), 0, 1.0 / (tone * tone));
    return Even(fan) + Even(Noise(length).Pink().Tail(0.1).BandPass(air, 0.6).Loop(length)) * 0.9;
}

/// Between high walls: the city is round the corner, something always runs.
static Stereo SideStreet() {
    constexpr double Length = 13;
    Stereo street = BothSides([] { return Air(Length, {3, 3, 1, -2, -6, -11, -18, -27}, 0.2); });
    street.Add(Fan(Length, 98, 620), 0, 0.16, -0.6).Add(Fan(Length, 117, 880), 0, 0.11, 0.7);
    return street;
}

/// Machines that cool the house, and the wind that finds every edge.
static Stereo Roof() {
    constexpr double Length = 11;
    Stereo roof = BothSides([] { return Air(Length, {2, 2, 0, -3, -5, -9, -15, -24}, 0.45); });
    roof.Add(Fan(Length, 58, 420), 0, 0.35, -0.4).Add(Fan(Length, 73, 950), 0, 0.22, 0.6);
    return roof;
}

// ---- parks ----

/// Leaves, and the city behind them. Who sings there has a place of his own: see Life.cpp.
static Stereo ParkByDay() {
    constexpr double Length = 23;
    return BothSides([] {
        const Signal gusts = Sway(Length, 0.3, 0.6) * Sway(Length, 2.5, 0.2);
        const Signal leaves = Even(Noise(Length).Shape(gusts).Tail(0.2).BandPass(2300, 0.4).LowPass(6500).Loop(Length));
        return Air(Length, {1, 0, -3, -7, -12, -17, -24, -32}) + leaves * 0.4;
    });
}

/// Three or four strokes of the wings, again and again, with a rest now and then.
static Signal Cricket(double length, int number) {
    const double pitch = Spread(3900, 5100), strokes = Between(24, 34), stroke = 0.7 / strokes,
                 every = Between(0.42, 0.8);
    Signal chirp, song;
    for (int i = 0; i < 3 + number % 2; ++i)
        chirp.Add(
            Sine(stroke, {{0, pitch * 0.985}, {stroke, pitch}}).Shape({{0, 0}, {stroke * 0.3, 1}, {stroke, 0.02}}),
            i / strokes);
    const int count = int(length / every);
    for (int i = 0; i < count; ++i)
        if (std::sin(i * 0.11 + number * 2) > -0.7)
            song.Add(chirp, (i + Between(0, 0.06)) * length / count, Between(0.8, 1));
    return song;
}

static Stereo ParkAtNight() {
    constexpr double Length = 24;
    Stereo park = BothSides([] { return Air(Length, {1, 0, -3, -7, -13, -20, -28, -36}) * 0.05; });
    for (int cricket = 0; cricket < 17; ++cricket)
        park.Add(Cricket(Length, cricket), 0, Spread(0.015, 0.13), Between(-1, 1));
    return park.Loop(Length);
}

// ---- water and weather ----

/// Waves of their own size: each gathers, breaks, runs up the sand and sinks away.
static Signal Surf() {
    constexpr double Length = 24;
    Signal surf =
        Noise(Length).Pink().Shape(Sway(Length, 0.6, 0.35)).Tail(0.2).BandPass(700, 0.25).Loop(Length).Full() * 0.2;
    for (double at = 0; at < Length - 1; at += Between(4.5, 9)) {
        const double size = Between(0.4, 1);
        const Signal swell = Noise(6)
                                 .Pink()
                                 .LowPass({{0, 180}, {2.2, 800}, {3, 300}, {6, 150}})
                                 .Shape({{0, 0.02}, {2.3, 1}, {3.2, 0.5}, {6, 0.01}})
                                 .Full();
        const Signal breaker = Noise(6.5)
                                   .BandPass({{0, 500}, {1.2, 1500}, {6.5, 2900}}, 0.35)
                                   .Shape({{0, 0.005}, {0.5, 0.9}, {1, 1}, {2.6, 0.3}, {6.5, 0.003}})
                                   .Full();
        const Signal foam =
            Dust(4, {{0, 2500}, {4, 300}}).BandPass(3800, 0.8).Shape({{0, 0.02}, {1, 1}, {4, 0.01}}).Full();
        surf.Add(swell, at, size * 0.8).Add(breaker, at + 1.9, size * 0.7).Add(foam, at + 3.4, size * 0.08);
    }
    return surf.LowPass(5200, 0.5).Loop(Length);
}

/// Open water under somebody who flies over it: swell, and small waves that fall over each other.
static Signal Sea() {
    constexpr double Length = 21;
    const Signal swell = Air(Length, {1, 1, 0, -2, -4, -7, -12, -19}, 0.4);
    const Signal chop = Scatter(260, 0, Length, 1, [](double) {
        const double length = Between(0.7, 2.4), high = Spread(350, 1700);
        return Noise(length)
                   .BandPass({{0, high * 0.5}, {length * 0.4, high}, {length, high * 1.3}}, 0.9)
                   .Shape({{0, 0.003}, {length * 0.35, 1}, {length, 0.003}})
                   .Full() *
               Between(0.2, 1);
    });
    return swell + Even(Signal(chop).Loop(Length)) * 0.6;
}

/// Water slaps against the wall, ropes and fenders groan, a generator runs in a hull.
static Stereo Harbour() {
    constexpr double Length = 35;
    Stereo harbour = BothSides([] {
        const Signal slaps = Scatter(38, 0, Length, 1, [](double) {
            const double deep = Spread(160, 420);
            return (Noise(0.5)
                        .BandPass({{0, deep * 3}, {0.5, deep}}, 1)
                        .LowPass(1800)
                        .Shape({{0, 0.003}, {0.09, 1}, {0.5, 0.003}})
                        .Full() +
                    Bubble(deep * 1.7) * 0.4) *
                   Between(0.15, 1);
        });
        return Air(Length, {3, 3, 0, -3, -6, -10, -16, -24}, 0.3) + Even(Signal(slaps).Loop(Length)) * 0.5;
    });
    harbour.Add(Fan(Length, 49, 300), 0, 0.4, 0.5);
    for (int groan = 0; groan < 5; ++groan) {
        const double length = Between(1.2, 2.6), pitch = Spread(120, 260);
        const Signal rope = Saw(length, Wander(length, 5, pitch, 0.12))
                                .Shape(Sway(length, 18, 0.7))
                                .BandPass(pitch * 4, 2)
                                .Shape({{0, 0.003}, {length * 0.4, 1}, {length, 0.003}});
        harbour.Add(Even(rope), (groan + Chance()) * Length / 5, 0.1, Between(-0.8, 0.8));
    }
    return harbour.Loop(Length);
}

static Signal Rain() {
    constexpr double Length = 17;
    const Signal far = Noise(Length)
                           .Pink()
                           .Shape(Sway(Length, 2, 0.12))
                           .Tail(0.1)
                           .BandPass(2100, 0.3)
                           .LowPass(7500)
                           .Loop(Length)
                           .Full();
    const Signal near = Dust(Length, 420, 6).Tail(0.1).Ring(Body(24, 700, 6000, 0.012, 0.3)).Loop(Length).Full();
    const Signal puddles = Scatter(int(Length * 14), 0, Length, 1,
                                   [](double) { return Bubble(Spread(900, 3400)) * std::pow(Chance(), 2); })
                               .Loop(Length)
                               .Full();
    return far + near * 0.9 + puddles * 0.4;
}

/// All the rain that falls on a quarter at once.
static Signal RainAround() { return Air(19, {-16, -13, -9, -5, -1, 0, 0, -3}, 0.12); }

/// Sheet metal, glass and canvas drum, each in its own place; a gutter runs.
static Signal RainOnRoofs() {
    constexpr double Length = 13;
    const Signal sheet = Even(Dust(Length, 260, 4).Tail(0.3).Ring(Body(18, 170, 2600, 0.06, 0.5)).Loop(Length));
    const Signal glass = Even(Dust(Length, 90, 5).Tail(0.2).Ring(Body(14, 900, 6500, 0.03, 0.3)).Loop(Length));
    const Signal gutter = Even(Scatter(int(Length * 45), 0, Length, 1, [](double) {
                                   return Bubble(Spread(450, 1500)) * Between(0.2, 1);
                               }).Loop(Length));
    return sheet + glass * 0.4 + gutter * 0.3;
}

/// `near` 0..1. Each bend of the flash answers for itself: the near ones crack, those further up roll. From afar only
/// the rolling arrives, and that for longer.
static Signal Thunder(double near) {
    const double length = 11 - 4 * near;
    Signal thunder(length);
    for (int bend = 0; bend < int(8 * near); ++bend) {
        const double at = bend * Between(0.03, 0.09) + (bend > 3 ? 0.3 : 0);
        thunder.Add(Noise(0.3).LowPass({{0, 800 + 7000 * near}, {0.3, 260}}).Decay(0.25).Full(), at,
                    near * Between(0.5, 1));
    }
    for (int bend = 0; bend < 26; ++bend) {
        const double at = 0.25 + 3.8 * std::pow(Chance(), 1.6),
                     highest = 520 + 3300 * near * near * std::exp(-at * 0.7);
        thunder.Add(Noise(0.5).LowPass({{0, highest}, {0.5, 150}}).Shape({{0, 0}, {0.015, 1}, {0.5, 0.01}}).Full(), at,
                    (0.4 + 0.6 * near) * Between(0.1, 0.6) * std::exp(-at * 0.5));
    }
    const double crackles = 3.8;  // without gaps: air tears along kilometres at once
    thunder.Add(Even(Noise(crackles)
                         .Pink()
                         .Shape(Sway(crackles, 14, 0.7) * Sway(crackles, 3, 0.5))
                         .LowPass({{0, 400 + 9000 * near}, {1, 350 + 4500 * near}, {crackles, 260}})
                         .Shape({{0, 0.02}, {0.04 + 0.5 * (1 - near), 1}, {1.3, 0.5}, {crackles, 0.004}})),
                0.02, 0.25);
    for (int roll = 0; roll < 22; ++roll) {
        const double at = (length - 2.5) * std::pow(Chance(), 1.3), swell = 0.12 + 0.5 * (1 - near);
        thunder.Add(Noise(2.2).Brown(35).LowPass(Spread(120, 420)).Shape({{0, 0.02}, {swell, 1}, {2.2, 0.01}}).Full(),
                    at, Between(0.3, 1) * std::exp(-at * (0.22 + 0.25 * near)));
    }
    return thunder.Drive(1.4).Room(3, 3, 0.14, 900).Cut(length + 1).Fade(near > 0.5 ? 0 : 0.4, 2.5);
}

// ---- what he flies past ----

/// The air between him and a wall, as long as it is near.
static Signal AlongWalls() {
    constexpr double Length = 11;
    const Signal gusts = Sway(Length, 7, 0.5) * Sway(Length, 1.3, 0.3);
    return Even(Noise(Length).Pink().Shape(gusts).Tail(0.2).BandPass(Wander(Length, 2.5, 420, 0.6), 0.7).Loop(Length)) +
           Even(Noise(Length).Shape(gusts * gusts).Tail(0.2).BandPass(Wander(Length, 3, 1900, 0.5), 0.8).Loop(Length)) *
               0.3;
}

/// A tower's edge goes by: pressure, then the air that closes behind him.
static Signal Pass() {
    const double length = Between(0.55, 0.8), high = Spread(900, 1700);
    const Signal pass = Whoosh(length, 180, high, 0.35) + Whoosh(length * 1.2, 120, high * 0.5, 0.6) * 0.5;
    return Signal(pass).Add(Thump(95, 42, 0.3), length * 0.27, 0.5);
}

/// Through an arch or under a bridge: the world closes above him, booms, and opens again.
static Signal Arch() {
    const double length = Between(0.7, 0.95);
    Signal arch = Whoosh(length, 110, 700, 0.45) + Noise(length)
                                                           .Pink()
                                                           .Pipe(Spread(62, 88), 0.8, 700)
                                                           .BandPass(190, 0.4)
                                                           .Shape({{0, 0.01}, {length * 0.4, 1}, {length, 0.01}})
                                                           .Full() *
                                                       0.9;
    return arch.Add(Thump(70, 38, 0.4), length * 0.2, 0.7).Room(1.2, 0.7, 0.25, 1800);
}

// ---- above it all ----

/// Wind where nothing holds it up: a howl that wanders between 300 and 900 Hz, low buffets, and a thin hiss.
static Signal HighAir() {
    constexpr double Length = 18;
    const Signal gusts = Sway(Length, 0.35, 0.5) * Sway(Length, 1.7, 0.2);
    const Signal buffets = Noise(Length).Brown(45).Shape(gusts * gusts).Tail(0.3).LowPass(260).Loop(Length);
    const Signal howl =
        Noise(Length).Pink().Shape(gusts).Tail(0.3).BandPass(Wander(Length, 0.5, 520, 0.7), 1.1).Loop(Length);
    const Signal edge =
        Noise(Length).Shape(gusts * gusts).Tail(0.3).BandPass(Wander(Length, 0.4, 880, 0.5), 4).Loop(Length);
    const Signal thin = Noise(Length).Shape(gusts).Tail(0.1).BandPass(2100, 0.4).Loop(Length);
    return Even(buffets) + Even(howl) + Even(edge) * 0.22 + Even(thin) * 0.16;
}

/// Nothing sounds there: a wide open fifth that breathes, and the blood in one's own ears.
static Stereo Space() {
    constexpr double Length = 24;
    Stereo space{Signal(Length), Signal(Length)};
    int number = 0;
    for (const double tone : {55., 82.5, 110., 165., 220., 247.5, 330., 495.}) {
        const double steady = (std::round(tone * Length) + number % 3 - 1) / Length;
        space.Add(Sine(Length, steady).Shape(Sway(Length, 0.18, 0.7)), 0, 1 / (1 + number * 0.45),
                  number % 2 ? 0.6 : -0.6);
        ++number;
    }
    const Stereo blood = BothSides([] {
        return Noise(Length)
            .Shape(Sway(Length, 0.2, 0.7))
            .Tail(0.5)
            .BandPass(Wander(Length, 0.2, 2400, 0.5), 4)
            .Loop(Length)
            .Full();
    });
    return space.Add(blood, 0, 0.05).Add(Hall(space, 3, 6, 3000), 0, 0.5).Loop(Length);
}

std::vector<Recipe> AirSounds() {
    // Each loop has a length of its own, so that together they never begin anew. Nothing in them can be told apart:
    // what one would know again happens in Life.cpp.
    return {
        Looped("air/city-day", Kind::Air,
               [] { return BothSides([] {
                        return Air(19, {4, 3, 0, -4, -9, -16, -25, -36});
                    }); }),
        Looped(
            "air/city-night", Kind::Air,
            [] { return BothSides([] {
                     return Air(19, {4, 2, -2, -7, -13, -21, -31, -42});
                 }); }, -4),
        Looped(
            "air/street-day", Kind::Air,
            [] {
        return BothSides([] { return Air(17, {10, 8, 3, -1, -1, -5, -10, -19}, 0.15); });
            },
            3),
        Looped(
            "air/street-night", Kind::Air,
            [] {
        return BothSides([] { return Air(17, {6, 4, 0, -3, -5, -10, -17, -26}, 0.15); });
            },
            -1),
        Looped("air/side-street", Kind::Air, SideStreet, 2), Looped("air/roof", Kind::Air, Roof, 2),
        Looped("air/park-day", Kind::Air, ParkByDay, 1), Looped("air/park-night", Kind::Air, ParkAtNight),
        Looped(
            "air/surf", Kind::Air, [] { return BothSides(Surf); }, 5),
        Looped(
            "air/sea", Kind::Air, [] { return BothSides(Sea); }, 5),
        Looped("air/harbour", Kind::Air, Harbour, 3),
        Looped(
            "air/rain", Kind::Air, [] { return BothSides(Rain); }, 6),
        Looped(
            "air/rain-around", Kind::Air, [] { return BothSides(RainAround); }, 6),
        Looped(
            "air/rain-roofs", Kind::Air, [] { return BothSides(RainOnRoofs); }, 5),
        Looped(
            "air/high", Kind::Air, [] { return BothSides(HighAir); }, 5),
        Looped("air/space", Kind::Air, Space), Looped("air/walls", Kind::Wind, [] { return BothSides(AlongWalls); }),
        Once("air/pass", Kind::Cloth, 5, Pass, 9), Once("air/arch", Kind::Cloth, 3, Arch, 10),
        Once("air/thunder", Kind::Booms, 5, [](int variant) { return Thunder(1 - 0.25 * variant); }),  // nearest first
        };
}

}  // namespace content
