#pragma once
#include "engine/scene/SceneObject.h"

namespace content {

// Templates of what is shot. They fly by what the game puts on them.
engine::Ref<engine::SceneObject> MakeTracer();
engine::Ref<engine::SceneObject> MakeMissile();

}  // namespace content
