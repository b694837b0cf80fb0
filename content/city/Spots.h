#pragma once
#include "engine/core/Maths.h"

#include <span>
#include <string_view>

namespace content {

/// Where one can stand, or hang in the air, in this city. Missions, films and scripts go there by name: `2 call at
/// pier`.
struct CitySpot {
    const char* Name;
    engine::Vec3 Feet;
    float Turn = 0;  ///< Where one looks there: degrees from north.
    bool IsInAir = false;

    engine::Quat Facing() const { return engine::FromEuler(0, Turn, 0); }
};
std::span<const CitySpot> CitySpots();
const CitySpot& SpotCalled(std::string_view name);  ///< Throws when there is none.

}  // namespace content
