#pragma once
#include "engine/core/Maths.h"

namespace engine {

/// Whom the main camera follows. Things whose shader asks `Hides` open up where they would hide this place.
struct Watched {
    static inline Vec3 Place{0};
    static inline float Radius = 0;  ///< Metres around it that stay free; 0: nothing opens.
    static inline float Open = 0;  ///< Metres from the camera, along its way there, in which only the ground is drawn.
    static inline bool Floats = false;  ///< Nothing carries him: what is below him opens, too.
    static void Nobody() {
        Radius = Open = 0;
        Floats = false;
    }
};

}  // namespace engine
