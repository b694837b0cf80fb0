#pragma once
// The hero's grave on its hill.
#include "engine/core/Maths.h"

namespace content::grave {

using engine::Vec3;

// The stone looks south, the sun comes up in the east.
Vec3 At(float right, float behind);  ///< On the ground, so many metres right of the stone and behind it.
extern const Vec3 Stone, Flowers;

}  // namespace content::grave
