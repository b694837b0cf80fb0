#pragma once
#include "engine/render/Texture.h"

namespace content {

/// Eight heaps of balls as relief, of which smoke is made: slopes in x and y, hollows, density.
std::shared_ptr<engine::Texture> MakeRelief();

}  // namespace content
