#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <memory>

namespace engine {
struct Sprite;
}

namespace game {

/// The menu in which the player chooses the hero's powers while the game waits.
class VyrnMenuManager : public DispatchedBehaviour {
public:
    /// Of what he does with people whom he has lifted.
    static std::shared_ptr<const Sprite> SelectedInteractionIcon() { return nullptr; }
    static inline Event<std::shared_ptr<const Sprite>> OnInteractionIconChanged;
};

}  // namespace game
