#pragma once
#include "engine/scene/SceneObject.h"

namespace content {

/// What shows instead of the ground's cracks when `crack` appears in a wall: a hollow in the wall's own colour, or a
/// broken window.
void AddWallDent(engine::SceneObject& crack);

}  // namespace content
