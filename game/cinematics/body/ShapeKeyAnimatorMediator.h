#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// Lets clips move a face.
class ShapeKeyAnimatorMediator : public DispatchedBehaviour {};

}  // namespace game
