// What is struck, and how hard. Soft is a knock, hard leaves a mark.
#include "content/sounds/Recipe.h"
#include "content/sounds/synth/Elements.h"

namespace content {

using namespace synth;

namespace {

/// How a material answers, between a knock and a blow that breaks it.
struct Surface {
    // Becomes part of the recipe's name, as in "impact/stone-soft".
    const char* Name;
    Signal (*Answer)(double force);  ///< Its own sound: ringing, splintering, splashing.
    // Scaled by the force as well, in Impact.
    double Body = 1;                 ///< How much of the falling tone below it is heard,
    double From = 130, To = 55;      ///< and its pitch.
    double Mass = 1;                 ///< Low noise.
};

Signal Stony(double force) {
    Signal stone = Noise(0.012).LowPass(5200).Full() * 0.7 + Stone(0.35 + 0.5 * force) * 0.9;
    // Squaring the force keeps a knock clean: 0.1 gives no fragments, 0.5 gives 8 and 1 gives 34.
    return stone.Add(Scatter(int(34 * force * force), 0.06, 0.25 + 0.9 * force, 1.4,
                             [](double late) { return Stone(0.35 * Chance()) * (0.5 - 0.35 * late); }));
}
Signal Metallic(double force) {
    // A harder blow sets a larger part swinging, so the pitch drops: the factor is 1.25 at force
    // 0.1 and 0.8 at 1.
    const double low = Spread(150, 260) * (1.3 - 0.5 * force);
    Signal metal = Plate(low, 0.35 + 0.9 * force, 0.0015) + Plate(low * 1.7, 0.25 + 0.4 * force, 0.001) * 0.5;
    // The folds fill a time that grows with the force: up to 0.15 seconds at 0.5, up to 0.3 at 1.
    if (force > 0.4)  // it folds
        for (double at = 0.03; at < 0.3 * force; at += Between(0.04, 0.09))
            metal.Add(Plate(Spread(260, 900), 0.12, 0.002), at, Between(0.3, 0.7));
    return metal.Drive(1 + force);
}
Signal Glassy(double force) {
    Signal pane = Noise(0.003).Tail(0.25).Ring(Body(16, 420, 6200, 0.12, 0.3)).Full();
    if (force < 0.3) return pane;  // it holds
    // First the pane bursts, then from 0.35 seconds on the shards fall, ever quieter. Force 0.5
    // gives 45 and 30 splinters.
    return pane
        .Add(Scatter(int(90 * force), 0.005, 0.35, 2,
                     [](double) { return Splinter(Spread(2200, 9000)) * Between(0.1, 0.6); }))
        .Add(Scatter(int(60 * force), 0.35, 1.3, 1.2,
                     [](double late) { return Splinter(Spread(2600, 8000)) * (0.35 - 0.25 * late); }));
}
Signal Wooden(double force) {
    const auto board = [](double low, double time) {
        return Noise(0.002).Tail(0.15).Ring(Body(9, low, 4200, time, 0.6)).Full();
    };
    const Signal knock = board(Spread(150, 230), 0.09) + Noise(0.03).LowPass(2600).Decay(0.03).Full() * 0.4;
    if (force < 0.3) return knock;  // it holds
    // The splinters are small boards: the same recipe, pitched higher and ringing shorter.
    return knock + Scatter(int(34 * force), 0, 0.12 + 0.25 * force, 1.6, [&](double late) {
               return board(Spread(300, 900), 0.05) * (Between(0.2, 0.8) * (1 - 0.85 * late));
           });
}
Signal Earthy(double force) {
    // The line for the density must end with the dust itself, so the length is written twice;
    // change both.
    const Signal crumbs = Dust(0.25 + 0.6 * force, {{0, 900}, {0.25 + 0.6 * force, 60}}).BandPass(1500, 0.6).Full();
    return Noise(0.09).LowPass({{0, 1300}, {0.09, 200}}).Decay(0.09).Full() +
           Signal(crumbs).Decay(0.5) * (0.2 + 0.3 * force);
}
Signal Watery(double force) {
    const double length = 0.35 + 0.9 * force;
    return Noise(length)
               .BandPass({{0, 700}, {0.08, 2100}, {length, 3400}}, 0.4)
               .Shape({{0, 0.02}, {0.03, 1}, {length, 0.0005}})
               .Full() +
           Scatter(int(14 + 50 * force), 0.05, length * 1.4, 1.3,
                   [](double late) { return Bubble(Spread(350, 2200)) * (Between(0.1, 0.5) * (1 - 0.8 * late)); });
}

// Values left out fall back to the defaults in Surface: stone keeps the pitch and the mass, earth
// only the mass.
constexpr Surface Surfaces[] = {
    {"stone", Stony, 0.9},
    {"metal", Metallic, 0.6, 150, 70, 0.6},
    {"glass", Glassy, 0.35, 170, 90, 0.3},
    {"wood", Wooden, 0.7, 165, 85, 0.6},
    {"earth", Earthy, 1, 95, 48},
    {"water", Watery, 0.6, 85, 40, 0.8},
};

Signal Impact(const Surface& surface, double force) {
    const double time = 0.1 + 0.25 * force;
    // Full comes before the other layers, so Body and Mass are measured against an answer of the
    // same level for every surface.
    Signal impact = surface.Answer(force).Full();
    impact.Add(Thump(surface.From * Between(0.94, 1.06), surface.To, time), 0, surface.Body * (0.35 + 0.6 * force));
    impact.Add(Noise(time).Pink().LowPass({{0, 1400}, {time, 160}}).Decay(time).Full(), 0,
               surface.Mass * (0.25 + 0.5 * force));
    impact.Drive(1 + 0.8 * force);
    // Of the three forces used below, only "hard" with 1 gets this far.
    if (force > 0.6) impact.Echo(0.19, 0.16, 1500).Room(1.4, 0.8, 0.1, 2500);  // the street hears it too
    return impact;
}

}  // namespace

std::vector<Recipe> ImpactSounds() {
    constexpr struct {
        const char* Name;
        double Force, Louder;
    } forces[] = {{"soft", 0.1, -9}, {"middle", 0.5, -4}, {"hard", 1, 0}};
    std::vector<Recipe> recipes;
    // The recipes outlive this function. The surface may be held by reference because the table is
    // at namespace scope, but forces is local, so its value is copied into the lambda. Six
    // surfaces and three forces make 18 recipes.
    for (const Surface& surface : Surfaces)
        for (const auto& force : forces)
            recipes.push_back(Once(
                std::string("impact/") + surface.Name + '-' + force.Name, Kind::Blows, 3,
                [&surface, how = force.Force] { return Impact(surface, how); }, force.Louder));
    return recipes;
}

}  // namespace content
