// The air of the city: what one hears when nothing happens. Wide loops of 10 to 30 s.
#include "content/sounds/Recipe.h"
#include "content/sounds/synth/Elements.h"

using namespace content::synth;

namespace content {

/// A sound from somewhere far in a large space.
static Stereo FarAway(const Signal& sound, double size, double time, double damping) {
    return Hall({sound, sound}, size, time, damping);
}

// ---- streets ----

/// A car that passes: the noise of its tyres, first on one side, then on the other.
static void AddPassingCar(Stereo& street, double at) {
    const double length = Between(3, 5), lateRight = Chance() < 0.5 ? 0 : 0.5;
    const Signal car = Noise(length).Pink().BandPass({{0, 500}, {length / 2, 950}, {length, 420}}, 0.6)
                           .Shape({{0, 0.01}, {length / 2, 1}, {length, 0.01}}).Full();
    street.Left.Add(car, at + 0.5 - lateRight, 0.16);
    street.Right.Add(car, at + lateRight, 0.16);
}

/// The city from afar: many engines without any one of them, a horn now and then.
static Stereo Street(int cars, int horns) {
    constexpr double Length = 20;
    Stereo street = BothSides([] {
        const Signal hum =
            Noise(Length).Pink().Shape(Sway(Length, 1, 0.25)).Tail(0.2).LowPass(520).HighPass(80).Loop(Length).Full();
        const Signal tyres =
            Noise(Length).Shape(Sway(Length, 0.7, 0.5)).Tail(0.2).BandPass(950, 0.4).Loop(Length).Full();
        return hum + tyres * 0.35;
    });
    for (int car = 0; car < cars; ++car) AddPassingCar(street, Between(0, Length - 1));
    for (int horn = 0; horn < horns; ++horn) {
        const double length = Between(0.15, 0.5);
        const Signal tones = Pulse(length, Spread(330, 440), 0.32) + Pulse(length, Spread(420, 540), 0.32);
        street.Add(FarAway(Signal(tones).Full().Fade(0.02, 0.05).LowPass(1100), 3, 2.2, 1200), Between(2, Length - 3),
                   0.05);
    }
    return street.Loop(Length);
}

// ---- parks ----

/// A short slide of a nearly pure tone; `bend` tells its pitch at the start, soon after, and at the end.
static Signal Whistle(double length, double pitch, const std::array<double, 3>& bend) {
    return Sine(length, {{0, pitch * bend[0]}, {length * 0.4, pitch * bend[1]}, {length, pitch * bend[2]}})
        .Shape({{0, 0}, {length * 0.25, 1}, {length * 0.7, 0.8}, {length, 0.01}});
}

/// Two notes, three times.
static Signal Tit() {
    Signal call;
    for (const double at : {0., 0.34, 0.68})
        call.Add(Whistle(0.1, 3300, {0.85, 1.25, 1.1}), at, 0.8).Add(Whistle(0.15, 3300, {1.4, 1.05, 0.8}), at + 0.12);
    return call;
}
/// A trill that swells.
static Signal Finch() {
    Signal call;
    for (int note = 0; note < 11; ++note)
        call.Add(Whistle(0.045, 4600, {1.15, 0.95, 0.8}), 0.062 * note, 0.4 + 0.06 * note);
    return call;
}
static Signal Blackbird() {
    Signal call;
    double at = 0;
    for (const double pitch : {1., 1.2, 0.9, 1.33}) {
        call.Add(Whistle(0.2, 2300 * pitch, {0.97, 1, 1.04}), at, 0.8);
        at += Between(0.24, 0.3);
    }
    return call;
}
static Signal Sparrow() {
    Signal call;
    double at = 0;
    for (int chip = 0; chip < 4; ++chip) {
        call.Add(Whistle(0.05, 5600, {1.3, 1, 0.75}), at, 0.7);
        at += Between(0.1, 0.16);
    }
    return call;
}

static Stereo ParkByDay() {
    constexpr double Length = 30;
    constexpr std::array Birds{Tit, Finch, Blackbird, Sparrow};
    Stereo park = BothSides([] {
        const Signal leaves = Noise(Length)
                                  .Shape(Sway(Length, 0.5, 0.6) * Sway(Length, 3, 0.25))
                                  .Tail(0.2)
                                  .BandPass(2600, 0.35)
                                  .Loop(Length)
                                  .Full();
        const Signal city = Noise(Length).Pink().Tail(0.2).LowPass(300).Loop(Length).Full();
        return (leaves + city * 0.5) * 0.05;
    });
    for (size_t bird = 0; bird < 7; ++bird) {           // each has its place, its distance and its pauses
        const double side = Between(-0.9, 0.9), distance = Chance();
        for (double at = Between(0, 6); at < Length - 1; at += Between(3.5, 9)) {
            const Signal call = Birds[bird % Birds.size()]().Speed(Between(0.97, 1.03)).LowPass(9000 - 5500 * distance);
            park.Add(FarAway(call, 1.4, 1, 4500), at, 0.05 + 0.12 * distance);
            park.Add(call, at, 0.35 - 0.28 * distance, side);
        }
    }
    return park.Loop(Length);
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
    Stereo park = BothSides([] {
        return Noise(Length).Pink().Shape(Sway(Length, 0.5, 0.4)).Tail(0.2).LowPass(500).Loop(Length).Full() * 0.1;
    });
    for (int cricket = 0; cricket < 9; ++cricket)
        park.Add(Cricket(Length, cricket), 0, Between(0.03, 0.16), Between(-1, 1));
    for (const double at : {5., 17.5}) {                // an owl, far off
        Signal owl = Sine(0.22, 410).Shape({{0, 0}, {0.06, 1}, {0.22, 0.02}});
        owl.Add(Sine(0.6, {{0, 400}, {0.2, 425}, {0.6, 385}}).Shape({{0, 0}, {0.1, 1}, {0.6, 0.01}}), 0.42);
        park.Add(FarAway(owl, 2, 2, 2500), at, 0.12);
    }
    return park.Loop(Length);
}

// ---- water and weather ----

/// Waves of their own size: each gathers, breaks, runs up the sand and sinks away.
static Signal Surf() {
    constexpr double Length = 24;
    Signal surf =
        Noise(Length).Pink().Shape(Sway(Length, 0.6, 0.35)).Tail(0.2).BandPass(700, 0.25).Loop(Length).Full() * 0.2;
    for (double at = 0; at < Length - 1; at += Length / 3 + Between(-0.8, 0.8)) {
        const double size = Between(0.65, 1);
        const Signal swell = Noise(6).Pink().LowPass({{0, 180}, {2.2, 800}, {3, 300}, {6, 150}})
                                 .Shape({{0, 0.02}, {2.3, 1}, {3.2, 0.5}, {6, 0.01}}).Full();
        const Signal breaker = Noise(6.5).BandPass({{0, 700}, {1.2, 2300}, {6.5, 4200}}, 0.35)
                                   .Shape({{0, 0.005}, {0.5, 0.9}, {1, 1}, {2.6, 0.3}, {6.5, 0.003}}).Full();
        const Signal foam =
            Dust(4, {{0, 2500}, {4, 300}}).BandPass(3800, 0.8).Shape({{0, 0.02}, {1, 1}, {4, 0.01}}).Full();
        surf.Add(swell, at, size * 0.8).Add(breaker, at + 1.9, size * 0.7).Add(foam, at + 3.4, size * 0.08);
    }
    return surf.Loop(Length);
}

static Signal Rain() {
    constexpr double Length = 10;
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

/// `near` 0..1. Each bend of the flash answers for itself: the near ones crack, those further up roll.
static Signal Thunder(double near) {
    Signal thunder(6);
    for (int bend = 0; bend < int(3 + 5 * near); ++bend) {
        const double at = bend * Between(0.03, 0.09) + (bend > 3 ? 0.3 : 0);
        thunder.Add(Noise(0.3).LowPass({{0, 800 + 7000 * near}, {0.3, 260}}).Decay(0.25).Full(), at,
                    near * Between(0.5, 1));
    }
    for (int bend = 0; bend < 26; ++bend) {
        const double at = 0.25 + 2.6 * Chance(), highest = 300 + 3500 * near * std::exp(-at * 0.7);
        thunder.Add(Noise(0.5).LowPass({{0, highest}, {0.5, 150}}).Shape({{0, 0}, {0.015, 1}, {0.5, 0.01}}).Full(), at,
                    Between(0.1, 0.6) * std::exp(-at * 0.5));
    }
    for (int roll = 0; roll < 16; ++roll) {
        const double at = 4.2 * std::pow(Chance(), 1.4);
        thunder.Add(Noise(1.6).Brown(35).LowPass(Spread(120, 420)).Shape({{0, 0.02}, {0.12, 1}, {1.6, 0.01}}).Full(),
                    at, Between(0.4, 1) * std::exp(-at * 0.45));
    }
    return thunder.Drive(1.4).Room(3, 3, 0.14, 900).Cut(7).Fade(0, 2);
}

// ---- above it all ----

static Signal HighAir() {
    constexpr double Length = 18;
    const Signal gusts = Sway(Length, 0.35, 0.5) * Sway(Length, 1.7, 0.2);
    const Signal low = Noise(Length).Brown(45).Shape(gusts).Tail(0.3).LowPass(420).Loop(Length).Full();
    const Signal whistle =
        Noise(Length).Shape(gusts * gusts).Tail(0.3).BandPass(Wander(Length, 0.4, 780, 0.4), 9).Loop(Length).Full();
    const Signal thin = Noise(Length).Shape(gusts).Tail(0.1).BandPass(1500, 0.4).Loop(Length).Full();
    return low + whistle * 0.22 + thin * 0.14;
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
    return {
        Looped("air/street-day", Kind::Air, [] { return Street(8, 3); }),
        Looped("air/street-night", Kind::Air, [] { return Street(3, 1); }),
        Looped("air/park-day", Kind::Air, ParkByDay),
        Looped("air/park-night", Kind::Air, ParkAtNight),
        Looped("air/surf", Kind::Air, [] { return BothSides(Surf); }, 4),
        Looped("air/rain", Kind::Air, [] { return BothSides(Rain); }, 9),
        Looped("air/high", Kind::Air, [] { return BothSides(HighAir); }, 5),
        Looped("air/space", Kind::Air, Space),
        Once("air/thunder", Kind::Booms, 3, [](int variant) { return Thunder(0.15 + 0.42 * variant); }),
    };
}

}  // namespace content
