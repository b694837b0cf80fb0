#pragma once
#include "engine/scene/SceneObject.h"

namespace content {

/// What fire leaves on a wall or a street: it glows, cools, stays black for a while, and fades. The copy's z axis
/// points away from the surface, and its scale is the radius in metres. It ends where the surface ends. `stays`
/// seconds; `depth` metres behind it still belong to the surface.
engine::Ref<engine::SceneObject> MakeScorch(float stays = 12, float depth = 0.4f);

}  // namespace content
