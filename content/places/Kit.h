#pragma once
// What several places need.
#include "content/Scatter.h"
#include "content/modelling/Shapes.h"

namespace content::places {

using engine::Vec3;
using modelling::Ink, modelling::Solid;

/// Walls, a roof in its own colour, and a parapet that shows from above.
Solid House(Vec3 low, Vec3 high, Ink wall, Ink roof, Ink rim, float parapet = 1.1f);

/// Random by number, 0..1.
inline float Chance(int number, int salt) { return ChanceOf(uint32_t(number), uint32_t(salt), 77); }

}  // namespace content::places
