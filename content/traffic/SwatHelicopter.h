#pragma once
#include "engine/scene/SceneObject.h"

namespace content {

/// What the police send at two stars, see `game::SwatCopter`.
engine::Ref<engine::SceneObject> SwatHelicopter();

}  // namespace content
