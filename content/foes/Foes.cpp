/*
 * Lists the foes and birds by name with the functions that build them, and makes a model from such
 * an entry at a chosen level of detail.
 */
#include "content/foes/Foes.h"

namespace content {

namespace {

// Other code picks designs by these names, so renaming one means changing its users too.
constexpr FoeDesign Designs[] = {{"drone", foes::Drone},     {"mech", foes::Mech},
                                 {"turret", foes::Turret},   {"carrier", foes::Carrier},
                                 {"missile", foes::Missile}, {"orderly", foes::Orderly},
                                 {"golem", foes::Golem},     {"thrown rock", foes::ThrownRock},
                                 {"mutant", foes::Mutant},   {"fireball", foes::Fireball},
                                 {"infant", foes::Infant},   {"bat", foes::Bat},
                                 {"larva", foes::Larva},     {"brood mother", foes::BroodMother},
                                 {"pigeon", foes::Pigeon},   {"gull", foes::Gull}};

}  // namespace

std::span<const FoeDesign> FoeDesigns() { return Designs; }

// The scope must be open before `Build` runs, since builders ask for the level while they add
// parts.
modelling::Model FoeDesign::Make(modelling::DetailLevel level) const {
    const modelling::DetailScope scope(level);
    modelling::Model model;
    Build(model);
    return model;
}

}  // namespace content
