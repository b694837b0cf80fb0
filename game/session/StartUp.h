#pragma once
#include "game/Game.h"

namespace game {

/// What happens once in a run, before and after its first scene: it says so to the engine.
void PrepareStartUp();

}  // namespace game
