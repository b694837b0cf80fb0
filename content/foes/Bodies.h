#pragma once
// Foes without their rules: what a film needs to let them act.
#include "content/foes/Puppet.h"

namespace content::foes {

struct FoeBody {
    const char* Design;  ///< Among `FoeDesigns`.
    std::span<const modelling::BoneOfPart> Bones;
    const Joints* Limbs;
    Stance Rests;  ///< As he holds himself while nothing happens, also in his fight.
    float Size = 1;
    Vec3 Eyes{0}, Palm{0};  ///< In the axes of his head, or chest, and of a hand that points ahead.
};

FoeBody GolemBody();
FoeBody MutantBody();
FoeBody MechBody();
FoeBody InfantBody();

}  // namespace content::foes
