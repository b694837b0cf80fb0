#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// A fight against swarms of bats in an arena.
class BatSwarmChallenge : public DispatchedBehaviour {
public:
    static bool IsRunning() { return false; }  ///< From its intro to its last words.
};

}  // namespace game
