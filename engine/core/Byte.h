#pragma once
#include "engine/core/Maths.h"

namespace engine {

/// A share as pixels and vertices keep it: 0..1 becomes 0..255.
constexpr uint8_t ToByte(float share) { return uint8_t(Clamp01(share) * 255 + 0.5f); }
/// Red in the lowest byte, as the graphics card reads colours.
constexpr uint32_t ToBytes(Color c) {
    return uint32_t(ToByte(c.r)) | uint32_t(ToByte(c.g)) << 8 | uint32_t(ToByte(c.b)) << 16 |
           uint32_t(ToByte(c.a)) << 24;
}

}  // namespace engine
