#pragma once
#include "engine/scene/SceneObject.h"

namespace content::vanilla {

/// What he meets between the roofs and space, on his way up and down again: a plane above the towers, clouds that he
/// breaks through, violet lumps that hang where he hung, and the hiss that lies over the map. It belongs to `parent`.
void PutClimb(const engine::Ref<engine::SceneObject>& parent);

}  // namespace content::vanilla
