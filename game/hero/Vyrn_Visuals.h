#pragma once
#include "game/Game.h"
#include "engine/scene/Component.h"

namespace game {

/// Wind, dust and light around the hero.
class Vyrn_Visuals : public Component {
public:
    void PlayLeavesOneShot() {}         ///< As when he goes through a tree.
};

}  // namespace game
