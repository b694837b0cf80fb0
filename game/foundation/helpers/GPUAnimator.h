#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// Marks what is animated on the graphics card.
class GPUAnimator : public Component {};

}  // namespace game
