#pragma once
#include "game/enemies/BatBunch.h"

namespace content::foes {

game::VATClip BatFlies();
game::VATClip BatSpits();
inline constexpr float BatSpitsAt = 0.45f;  ///< Of that clip, 0..1.

}  // namespace content::foes
