// Machines that fight: rotors, servos, heavy feet. What is about to happen rises; what has happened falls.
#include "content/sounds/Recipe.h"
#include "content/sounds/synth/Elements.h"

using namespace content::synth;

namespace content {

/// Two rotors, one a little faster than the other, like hornets in a bottle.
static Signal DroneFlies() {
    constexpr double Length = 4;
    const auto rotor = [](double pitch) {
        return Saw(Length, Line(Wander(Length, 0.7, pitch, 0.06)).InWholeCycles(Length));
    };
    const Signal air = Noise(Length).Shape(Beat(Length, 30, 0.6)).Tail(0.1).BandPass(1500, 0.5).Loop(Length).Full();
    return (rotor(117) + rotor(124.5) * 0.9).Tail(0.1).BandPass(620, 0.6).Loop(Length).Full().Drive(1.6) + air * 0.25;
}

/// Something charges: two tones that climb towards each other, and a click when it is ready.
static Signal MachineAims() {
    constexpr double Length = 0.55;
    const Signal climbs =
        Pulse(Length, {{0, 420}, {Length, 1500}}, 0.3) + Saw(Length, {{0, 640}, {Length, 1490}}) * 0.6;
    return Signal(climbs)
        .LowPass({{0, 1200}, {Length, 6000}})
        .Shape({{0, 0.05}, {Length * 0.9, 1}, {Length, 0.01}})
        .Full()
        .Add(Plate(900, 0.12, 0.001), Length * 0.95, 0.7)
        .Room(1.2, 0.5, 0.1, 4000);
}

/// A motor under load, with the teeth of its gears.
static Signal Servo(double seconds, double from, double to) {
    const Line speed{{0, from}, {seconds * 0.7, to}, {seconds, to * 0.7}};
    const Signal motor = Saw(seconds, speed) + Pulse(seconds, speed, 0.2) * 0.5;
    const Signal teeth = Dust(seconds, 130, 1.5).Ring(Body(12, 700, 4200, 0.03)).Full();
    return (Signal(motor).Tail(0.05).BandPass(900, 0.6).Full() + teeth * 0.35)
        .Shape({{0, 0.02}, {seconds * 0.15, 1}, {seconds * 0.8, 0.8}, {seconds, 0.01}})
        .Drive(1.5);
}

static Signal BarrelsSpinUp() {
    return Servo(0.75, 70, 330).Add(Plate(520, 0.15, 0.001), 0.02, 0.5).Room(1.5, 0.5, 0.08, 3500);
}

/// Claws on asphalt, then the weight, then the spring that takes it.
static Signal MechSteps() {
    const Signal claws =
        Scatter(3, 0, 0.04, 1, [](double) { return Plate(Between(420, 900), 0.18, 0.001) * Between(0.4, 0.9); });
    return (Thump(110, 38, 0.4) + claws * 0.5 + Noise(0.25).LowPass({{0, 3000}, {0.25, 200}}).Decay(0.2).Full() * 0.6)
        .Add(Servo(0.3, 190, 120), 0.08, 0.22)
        .Drive(1.6)
        .Room(1.8, 0.7, 0.08, 2500);
}

/// Three claws snap open one after the other, then the barrel comes down.
static Signal TurretUnfolds() {
    Signal all = Servo(0.8, 90, 240);
    for (const double when : {0.05, 0.16, 0.27}) all.Add(Plate(310, 0.3, 0.002), when, 0.8);
    return all.Add(Thump(160, 70, 0.2), 0.78, 0.9).Add(Plate(240, 0.5, 0.002), 0.78, 0.7).Room(1.8, 0.7, 0.1, 3000);
}

/// So large that one feels it more than one hears it.
static Signal CarrierHangs() {
    constexpr double Length = 8;
    const auto engine = [](double pitch) {
        return Saw(Length, Line(Wander(Length, 0.3, pitch, 0.03)).InWholeCycles(Length));
    };
    const Signal drone =
        (engine(41) + engine(55) * 0.8 + engine(61.5) * 0.6).Tail(0.3).LowPass(1100).Loop(Length).Full();
    const Signal air = Noise(Length).Pink().Shape(Sway(Length, 2, 0.5)).Tail(0.3).LowPass(2400).Loop(Length).Full();
    return (drone + air * 0.8).Drive(1.5);
}

std::vector<Recipe> MachineSounds() {
    return {
        Looped("foe/drone-loop", Kind::Engines, DroneFlies),
        Looped("foe/carrier-loop", Kind::Engines, CarrierHangs, 4),
        Once("foe/machine-aims", Kind::Foes, 1, MachineAims),
        Once("foe/barrels", Kind::Foes, 1, BarrelsSpinUp),
        Once("foe/mech-step", Kind::Blows, 3, MechSteps),
        Once("foe/turret-unfolds", Kind::Foes, 1, TurretUnfolds),
    };
}

}  // namespace content
