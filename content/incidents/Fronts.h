#pragma once
#include "engine/core/Maths.h"

#include <span>
#include <vector>

namespace content {

/// Houses on an avenue before which something can happen, far from each other and the same every time. Each is the foot
/// of its front, in the middle: x runs along the wall, z out to the street. Nothing stands within `radius` metres of
/// any of the places, which are meant from there.
std::vector<engine::Pose> FreeFronts(size_t count, std::span<const engine::Vec3> places, float radius, int seed);

/// Whether props and furniture leave so much room there.
bool IsPavementFree(engine::Vec3 place, float radius);

}  // namespace content
