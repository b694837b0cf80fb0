#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/SceneObject.h"

namespace content {

/// The turn in which one of the `Effect`s goes up, also when it is made for walls.
engine::Quat Upwards(const engine::Ref<engine::SceneObject>& effect);

}  // namespace content
