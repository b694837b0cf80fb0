#pragma once
#include "engine/scene/SceneObject.h"

namespace content::laboratory::west {

/// The hook that has lifted the star down still hangs from the dome. A blow sends it off; what it meets on its way
/// takes more from it than from any fist.
void HangCraneHook(const engine::Ref<engine::SceneObject>& wing, engine::Vec3 from);

}  // namespace content::laboratory::west
