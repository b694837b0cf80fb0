#pragma once
#include "game/Game.h"
#include "engine/scene/Component.h"

namespace game {

/// Draws the map of what is around the hero.
class MinimapRenderer : public DispatchedBehaviour {};

}  // namespace game
