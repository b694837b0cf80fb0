#pragma once
#include "game/Game.h"

namespace game {

/// What the game counts people by.
enum class NPCGender { Unknown, Male, Female, Police, Thug };

}  // namespace game
