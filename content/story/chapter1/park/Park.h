#pragma once
#include "engine/core/Maths.h"

namespace content::park {

/// On the meadow south of the lake. The mutant has its back to the tree, and he lands before it; the fight begins
/// there.
constexpr engine::Vec3 Mutant{-300, 0, 345}, Hero{-300, 0, 330};

}  // namespace content::park
