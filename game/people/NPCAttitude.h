#pragma once
#include "game/Game.h"

namespace game {

/// How somebody takes it that there is a hero.
enum class NPCAttitude { Timid, Bold, Fanatic };

}  // namespace game
