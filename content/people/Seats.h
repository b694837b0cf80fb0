#pragma once
#include "engine/core/Maths.h"

#include <vector>

namespace content {

/// A place on a bench or a chair of a café.
struct Seat {
    engine::Pose At;      ///< On its surface, looking ahead.
    engine::Vec3 Before;  ///< The ground from which one sits down.
};

/// Those that still stand within so many metres.
std::vector<Seat> SeatsNear(engine::Vec3 place, float reach);

}  // namespace content
