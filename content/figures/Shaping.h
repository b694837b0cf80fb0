#pragma once
#include "engine/core/Maths.h"

namespace content {

/// 0 up to `from`, 1 after `to`, gently in between. `from` may be the larger one.
inline float Rising(float from, float to, float x) { return engine::SmoothStep(0, 1, (x - from) / (to - from)); }

/// A hill: 1 at 0, a third at 1, next to nothing at 2.
inline float Bell(float x) { return std::exp(-x * x); }

/// Makes a circle's sine or cosine boxier with a power below 1.
inline float Boxy(float x, float power) { return std::copysign(std::pow(std::abs(x), power), x); }

}  // namespace content
