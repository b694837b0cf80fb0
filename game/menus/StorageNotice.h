#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// Tells the player in the menu, once in a run, why his progress cannot be stored, or that what he had was damaged.
class StorageNotice : public Component {
private:
    void OnStarted() override;
};

}  // namespace game
