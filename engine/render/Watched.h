#pragma once
#include "engine/core/Maths.h"

namespace engine {

/// Whom the main camera follows. Things whose shader asks `Hides` open up where they would hide this place.
struct Watched {
    static inline Vec3 Place{0};
    static inline float Radius = 0;  ///< Metres around it that stay free; 0: nothing opens.
};

}  // namespace engine
