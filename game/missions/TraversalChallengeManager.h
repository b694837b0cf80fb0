#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// Races through checkpoints above the city.
class TraversalChallengeManager : public DispatchedBehaviour {
public:
    static bool isMenuActive() { return false; }  ///< The player chooses a race.
    static void HideTraversalMenu() {}
};

}  // namespace game
