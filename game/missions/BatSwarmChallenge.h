#pragma once
#include "game/Game.h"
#include "engine/scene/Component.h"

namespace game {

/// A fight against swarms of bats in an arena.
class BatSwarmChallenge : public DispatchedBehaviour {
public:
    static bool IsRunning() { return false; }           ///< From its intro to its last words.
};

}  // namespace game
