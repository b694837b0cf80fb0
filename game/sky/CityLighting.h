#pragma once
#include "game/Game.h"
#include "engine/scene/Component.h"

namespace game {

/// Puddles, snow and glowing windows of the whole city.
class CityLighting : public Component {};

}  // namespace game
