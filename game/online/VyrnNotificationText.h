#pragma once
#include "engine/scene/Resources.h"
#include "game/Game.h"

namespace game {

/// What the game says to a player who has been away.
class VyrnNotificationText : public DataAsset {};

}  // namespace game
