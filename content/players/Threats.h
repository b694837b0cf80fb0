#pragma once
#include "engine/core/Maths.h"

#include <optional>

namespace content {

/// A marked place on which something is about to land, seen by whoever stands in it.
struct Threat {
    engine::Vec3 Out;  ///< The way out of it, seen from above. May have no length in its middle.
    float Metres;      ///< To its edge.
    float Seconds;     ///< Until it lands.
};
/// None: he is safe, or hasn't understood yet.
std::optional<Threat> ThreatTo(engine::Vec3 place);

}  // namespace content
