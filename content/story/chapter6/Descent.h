#pragma once
#include "engine/scene/SceneObject.h"

namespace content::brood {

/// The brood over the city, as one sees it from below. It comes nearer as he climbs. Switched off.
engine::Ref<engine::SceneObject> PutDescent(const engine::Ref<engine::SceneObject>& parent);

}  // namespace content::brood
