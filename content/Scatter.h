#pragma once
// Chance without a source: it is the same whenever the same is asked.
#include "engine/core/Maths.h"

namespace content {

/// 0..1 without 1, by any whole numbers.
inline float ChanceOf(uint32_t first, uint32_t second, uint32_t more = 0) {
    uint32_t n = first * 374761393u + second * 668265263u + more;
    n = (n ^ (n >> 13)) * 1274126177u;
    return float((n ^ (n >> 16)) & 0xFFFFFF) / float(0x1000000);
}

/// Soft noise, 0..1, a hill about every unit. With a period it repeats after so many units.
float Noise(engine::Vec2 at, int period = 0);

}  // namespace content
