#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// Tells the player, once in a run each, why his progress cannot be stored, and that what he had was damaged. In play
/// it waits until the game stops for a menu.
class StorageNotice : public Component {
private:
    void OnFrame() override;
};

}  // namespace game
