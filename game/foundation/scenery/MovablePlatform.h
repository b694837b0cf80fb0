#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// Marks the object of a collider that carries the hero along when he stands on it.
class MovablePlatform : public Component {};

}  // namespace game
