#pragma once
#include "engine/platform/Picture.h"

namespace content {

/// Eight heaps of balls as relief, of which smoke is made: slopes in x and y, hollows, density.
engine::Picture MakeRelief();

}  // namespace content
