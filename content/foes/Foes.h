#pragma once
// Those who fight the hero, and the birds that flee from them. Rigid parts on named joints: every part can turn, aim or
// break off. Each danger has its own light, and nothing else in the world has it: machines acid, nullite violet, the
// mutant ember, larvae cold. So players read shots and weak points by their colour.
#include "content/modelling/Model.h"

#include <span>

namespace content {

struct FoeDesign {
    const char* Name;
    void (*Build)(modelling::Model& model);

    modelling::Model Make(modelling::DetailLevel level) const;
};

std::span<const FoeDesign> FoeDesigns();

namespace foes {

using modelling::Model;

// Kinds.cpp
void Drone(Model& t);
void Mech(Model& t);
void Turret(Model& t);  ///< Its barrel swings over the top about x.
void Carrier(Model& t);
void Missile(Model& t);
// Orderly.cpp
inline constexpr float OrderlyWheel = 0.42f;  ///< Its radius in metres.
void Orderly(Model& t);
void Shield(Model& t);  ///< That some of them carry.
// Golem.cpp
void Golem(Model& t);
void ThrownRock(Model& t);
// Mutant.cpp
void Mutant(Model& t);
void Fireball(Model& t);
// Infant.cpp
/// A wind-up porcelain doll of 100 m on a dark skeleton. Its armour falls off in the order of these names: from the
/// hands, which come down to the hero, up to the face.
void Infant(Model& t);
inline constexpr const char* InfantPlates[] = {"plate forearm right", "plate forearm left", "plate arm right",
                                               "plate arm left",      "plate back",         "plate crown",
                                               "plate mask"};
// Swarms.cpp
void Bat(Model& t);
void Larva(Model& t);
void BroodMother(Model& t);
// Birds.cpp
void Pigeon(Model& t);
void Gull(Model& t);

}  // namespace foes
}  // namespace content
