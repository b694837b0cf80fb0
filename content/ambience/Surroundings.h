#pragma once
#include "engine/core/Maths.h"

namespace content {

/// What lies around a pair of ears in the city. Shares are 0..1.
struct Surroundings {
    engine::Vec3 Place{0};
    float Height = 0;  ///< Metres above ground or sea.
    float City = 0;    ///< Streets all around; less outside and high above.
    float Avenue = 0;  ///< One stands on an avenue, and not far above it.
    float Walls = 0;   ///< One stands between houses, away from the avenues.
    float Shore = 0;   ///< Metres inside the water line; negative at sea.
    float Quay = 0;    ///< The water line there is a wall with ships.
    float Roof = 0;    ///< One stands on a roof, or close above it.

    /// Where roofs are is asked of the physics; everything else comes from the map.
    static Surroundings At(engine::Vec3 place);
};

/// The nearest place on the water line.
engine::Vec3 NearestShore(engine::Vec3 place);

}  // namespace content
