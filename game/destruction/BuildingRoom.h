#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// A room that one sees through a hole in a building.
class BuildingRoom : public Component {
public:
    void DestroyRoom(float damage) {}  ///< A second; 0: at once.
};

}  // namespace game
