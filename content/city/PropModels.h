#pragma once
#include "content/city/CityPlan.h"

namespace content {

/// Trees, lamps, cars and passers-by as one sees them from a roof. `Skyline` is the same as `Far`.
MeshData PropModel(Prop prop, Level level);

}  // namespace content
