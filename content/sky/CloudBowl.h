#pragma once
#include "engine/render/Mesh.h"

namespace content {

/// A shallow bowl, upside down, 1 m in radius, for clouds that are painted on it. Their picture lies flat over it.
std::shared_ptr<engine::Mesh> CloudBowl();

}  // namespace content
