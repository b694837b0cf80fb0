// Everything in the city that has an engine, and its horns and sirens. Loops are played faster for higher speeds.
#include "content/sounds/Recipe.h"
#include "content/sounds/synth/Elements.h"

using namespace content::synth;

namespace content {

// Filled by position, so {4, 1650, 115, 0.25, 1.3} is four cylinders at 1650 turns. Engine() needs
// at least one cylinder, as it divides by their number, and a Speed high enough for 2.6 seconds to
// round to one cycle or more.
struct EngineBuild {
    int Cylinders;
    double Speed;      ///< Turns of the crank in a minute, at pitch 1.
    double Pipe;       ///< Hz; what the exhaust sounds like.
    double Roughness;  ///< 0..1: how much its cylinders differ.
    double Growl;      ///< 1 is tame.
};

/// A push for each firing goes through an exhaust pipe; no two burn alike.
static Signal Engine(const EngineBuild& build) {
    const double cycles = build.Speed / 120;  // a second; two turns of the crank make one
    // The loop must hold whole cycles, or the firing order would stumble at the seam. Speed 1650
    // gives 13.75 cycles a second; 2.6 seconds would hold 35.75 of them, rounded to 36, so the
    // length is 36 / 13.75 = 2.618 seconds, with 144 firings for four cylinders.
    const double length = std::round(2.6 * cycles) / cycles;
    const size_t firings = size_t(std::lround(length * cycles)) * size_t(build.Cylinders);
    struct Firing {
        float Force, Late;
    };
    // One entry for each cylinder, drawn once. It comes back in every cycle, which gives the
    // engine a steady limp. With Roughness 0.25 a cylinder has between 0.75 and 1 of the force.
    std::vector<Firing> order;
    for (int i = 0; i < build.Cylinders; ++i)
        order.push_back({float(Between(1 - build.Roughness, 1)), float(Between(-0.06, 0.06) * build.Roughness)});
    std::vector<Firing> all;
    for (size_t i = 0; i < firings; ++i) {
        const Firing& own = order[i % order.size()];
        // Smaller differences, new for each firing. Even at Roughness 1 both kinds of lateness add
        // up to 0.072 of a slot at most, less than the 0.1 of silence below, so each push begins
        // within its own slot.
        all.push_back({own.Force * float(Between(0.86, 1.1)), own.Late + float(Between(-0.012, 0.012))});
    }

    // One turn of phase spans the whole loop, so phase times the number of firings tells which one
    // is due and how far it has come. The remainder catches a product that rounds up to the size
    // itself.
    const Signal push = Cycle(length, Line(1 / length).InWholeCycles(length), [&all](float phase) {
        const float at = phase * float(all.size());
        const Firing& firing = all[size_t(at) % all.size()];
        const float since = at - std::floor(at) - 0.1f - firing.Late;
        // Peaks at since = 1/14 with three times Force, and has all but died away when the slot
        // ends.
        return since < 0 ? 0 : firing.Force * since * 42 * std::exp(1 - since * 14);  // steep, then falling
    });
    Signal engine = push + Noise(length).Shape(push) * 0.5;
    // The pushes are never negative; the high pass removes their constant part before Full() sets
    // the level.
    engine.HighPass(22).Tail(0.3).Pipe(build.Pipe, 0.55, 900).Loop(length).Full();
    engine.AllAround([](Signal& running) { running.Boost(240, 6, 0.8); }).Drive(build.Growl);

    // One tick for each firing, open for a twentieth of the time. Rate times length is again the
    // number of firings, so the ticks close at the seam too.
    const Signal ticking =
        Cycle(length, cycles * build.Cylinders, [](float phase) { return phase < 0.05f ? 1.f : 0.06f; });
    const Signal valves = Noise(length).Shape(ticking).Tail(0.05).BandPass(3300, 0.8).Loop(length).Full();
    const Signal tyres =
        Noise(length).Pink().Shape(Sway(length, 5, 0.2)).Tail(0.05).BandPass(800, 0.5).Loop(length).Full();
    return engine + valves * 0.09 + tyres * 0.22;
}

static Signal Boat() {
    Signal boat =
        Engine({6, 1300, 70, 0.3, 2.6}).AllAround([](Signal& running) { running.LowPass(1500).HighPass(60); });
    // Engine() chooses its length from the speed, here 28 cycles or about 2.585 seconds, so the
    // water has to ask for it.
    const double length = boat.Seconds();
    return boat + Noise(length).Tail(0.1).BandPass(1100, 0.4).Loop(length).Full() * 0.3;  // the bow in the water
}

// ---- signals ----

static Signal CarHorn(std::initializer_list<double> tones, double edge) {
    // In one second a tone of whole hertz ends where it began: 415 Hz makes 415 turns. A tone of
    // 415.5 would break off in the middle of one.
    constexpr double Length = 1;
    Signal horn;
    for (const double tone : tones) horn.Add(Pulse(Length, tone, 0.32)).Add(Saw(Length, tone), 0, 0.5);
    return horn.Tail(0.05).HighPass(260).Boost(2600, edge).LowPass(6000).Loop(Length).Full().Drive(1.3);
}

/// It rises fast and falls slowly, as a motor would turn it.
static Signal Siren() {
    constexpr double Length = 4.8;
    // The pitch ends on the 560 it starts from, and InWholeCycles makes the wave itself close as
    // well.
    const Line note = Line({{0, 560}, {1.1, 1240}, {1.7, 1290}, {4.2, 600}, {Length, 560}}).InWholeCycles(Length);
    return Pulse(Length, note, 0.4)
        .Tail(1)
        .HighPass(350)
        .LowPass(3600)
        .Boost(1500, 5)
        .Echo(0.23, 0.22, 1800)
        .Room(2, 0.8, 0.1, 2500)
        .Loop(Length);
}

static Signal Yelp() {
    constexpr double Length = 2.4;
    // At 2.5 a second, 2.4 seconds hold six whole howls. The values are hertz, not sound: each
    // howl climbs from 620 to 620 * 2.1 = 1302 in its first 0.14 seconds and is back at 620 when
    // the next begins.
    const Signal howls = Cycle(Length, 2.5, [](float phase) {
        return 620 * std::pow(2.1f, phase < 0.35f ? phase / 0.35f : (1 - phase) / 0.65f);
    });
    return Pulse(Length, Line(howls).InWholeCycles(Length), 0.4)
        .Tail(0.8)
        .HighPass(350)
        .LowPass(3600)
        .Boost(1500, 5)
        .Echo(0.23, 0.22, 1800)
        .Loop(Length);
}

static Signal Brakes() {
    const Signal squeal = Saw(1, Wander(1, 12, 1180, 0.04)) + Saw(1, Wander(1, 12, 1630, 0.04)) * 0.7;
    const Signal rubber = Noise(1).BandPass(1300, 2).Full();
    return (Signal(squeal).Shape(Sway(1, 25, 0.5)).BandPass(1500, 0.7).Full() * 0.6 + rubber * 0.5)
        .Shape({{0, 0}, {0.05, 1}, {0.6, 0.7}, {1, 0.01}});
}

// ---- in the air and on rails ----

/// Each passing blade pushes air; then swish, gearbox and turbine.
static Signal Helicopter() {
    // 24 beats at 12 a second last 2 seconds. With another value for Blades the loop still holds
    // 24 whole beats.
    constexpr double Blades = 12, Length = 24 / Blades;
    // Moves a frequency to the nearest one with whole cycles in the loop; at 2 seconds these lie
    // 0.5 Hz apart.
    const auto steady = [](double frequency) { return std::round(frequency * Length) / Length; };
    const Signal beats =
        Cycle(Length, Blades, [](float phase) { return std::exp(-phase * 7) * (1 - std::exp(-phase * 90)); });
    const Signal slap = Noise(Length).Shape(beats).Tail(0.2).BandPass(230, 0.5).Loop(Length).Full();
    // Eight waves to a beat, so that each beat starts at the same point of the wave.
    const Signal body = Sine(Length, Blades * 8).Shape(beats).Full();
    const Signal swish =
        Noise(Length).Shape(Beat(Length, Blades, 0.55)).Tail(0.1).BandPass(900, 0.5).Loop(Length).Full();
    const Signal gears = Saw(Length, steady(118)).Tail(0.1).BandPass(480, 2).Loop(Length).Full();
    const Signal turbine = Sine(Length, steady(2350)) + Sine(Length, steady(3140)) * 0.5;
    return (slap + body * 0.45 + swish * 0.6 + gears * 0.3 + turbine * 0.02).Drive(1.2);
}

static Signal Propeller() {
    constexpr double Length = 3;
    // Whole hertz over 3 seconds close the loop. 84 against 85 Hz swells and fades once a second.
    const Signal blades = Saw(Length, 84) + Saw(Length, 85, 0.4) * 0.8 + Pulse(Length, 42, 0.3) * 0.5;
    const Signal engine =
        Signal(blades).Shape(Beat(Length, 7, 0.15)).Tail(0.2).Pipe(130, 0.4, 1200).LowPass(2400).Loop(Length).Full();
    const Signal air = Noise(Length).Shape(Beat(Length, 84, 0.6)).Tail(0.1).BandPass(1100, 0.5).Loop(Length).Full();
    return (engine + air * 0.3).Drive(1.3);
}

static Signal Jet() {
    constexpr double Length = 5;
    const Signal roar = Noise(Length)
                            .Pink()
                            .Shape(Sway(Length, 9, 0.25))
                            .Tail(0.2)
                            .LowPass(2200)
                            .Boost(260, 7, 0.8)
                            .HighPass(50)
                            .Loop(Length)
                            .Full();
    const auto whine = [](double frequency) {
        // A wandering pitch adds up to no whole number of cycles by itself, so InWholeCycles has
        // to come after Wander.
        return Sine(Length, Line(Wander(Length, 2, frequency, 0.01)).InWholeCycles(Length));
    };
    return roar + (whine(1460) + whine(2230) * 0.5).Shape(Sway(Length, 4, 0.4)) * 0.035;
}

static Signal Train() {
    constexpr double Car = 1.4, Length = 4 * Car;
    const Signal rumble =
        Noise(Length).Brown(70).Shape(Sway(Length, 6, 0.25)).Tail(0.2).LowPass(700).Loop(Length).Full();
    Signal joints;
    // Cars start at 0.05, 1.45, 2.85 and 4.25. The small offset puts a fifth, at 5.65, clearly
    // past the end at 5.6; counting from 0, rounding would decide whether there is one.
    for (double car = 0.05; car < Length; car += Car)
        for (const double axle : {0., 0.13, 0.47, 0.6}) {  // two bogies
            const Signal knock =
                Noise(0.004).Tail(0.3).Ring(Body(10, 95, 2600, 0.14, 0.4)).Full() + Thump(115, 70, 0.12) * 0.6;
            joints.Add(knock, car + axle, Between(0.75, 1));
        }
    const Signal rail =
        Noise(Length).Shape(Sway(Length, 5, 0.5)).Tail(0.4).Ring(Body(12, 1500, 5200, 0.09, 0.2)).Loop(Length).Full();
    // 186 * 5.6 = 1041.6 cycles become 1042, which moves the motor to 186.07 Hz.
    const Signal motor = Saw(Length, std::round(186 * Length) / Length).Tail(0.1).BandPass(740, 3).Loop(Length).Full();
    return rumble * 0.7 + joints.Loop(Length).Full() * 1.5 + rail * 0.14 + motor * 0.08;
}

// The three cars differ only in speed and pipe. Firings a second are Speed / 120 * Cylinders: 50
// for the first car, 100 for the sports car at the same speed, 45 for the truck.
std::vector<Recipe> TrafficSounds() {
    return {
        Looped(
            "traffic/car-loop-1", Kind::Engines,
            [] {
        return Engine({4, 1500, 95, 0.25, 1.3});
            }),
        Looped(
            "traffic/car-loop-2", Kind::Engines,
            [] {
        return Engine({4, 1650, 115, 0.25, 1.3});
            }),
        Looped(
            "traffic/car-loop-3", Kind::Engines,
            [] {
        return Engine({4, 1400, 135, 0.25, 1.3});
            }),
        Looped(
            "traffic/sports-loop", Kind::Engines,
            [] {
        return Engine({8, 1500, 130, 0.4, 2.2});
            }),
        Looped(
            "traffic/truck-loop", Kind::Engines,
            [] {
        return Engine({6, 900, 62, 0.35, 2});
            },
            4),
        Looped(
            "traffic/bike-loop", Kind::Engines,
            [] {
        return Engine({2, 2200, 150, 0.5, 2});
            }),
        Looped("traffic/boat-loop", Kind::Engines, Boat),
        Looped("traffic/helicopter-loop", Kind::Engines, Helicopter, 3),
        Looped("traffic/propeller-loop", Kind::Engines, Propeller), Looped("traffic/jet-loop", Kind::Engines, Jet, 6),
        Looped("traffic/train-loop", Kind::Engines, Train, 5),

        Looped(
            "traffic/horn-1", Kind::Horns,
            [] {
        return CarHorn({415, 523}, 8);
            }),
        Looped(
            "traffic/horn-2", Kind::Horns,
            [] {
        return CarHorn({349, 440}, 6);
            }),
        Looped("traffic/horn-3", Kind::Horns, [] { return CarHorn({494}, 9); }),
        Looped(
            "traffic/horn-4", Kind::Horns,
            [] {
        return CarHorn({185, 233, 277}, 5);
            }),
        Looped("traffic/siren-loop", Kind::Horns, Siren, 3), Looped("traffic/yelp-loop", Kind::Horns, Yelp, 3),
        Once("traffic/brakes", Kind::Horns, 2, Brakes),
        };
}

}  // namespace content
