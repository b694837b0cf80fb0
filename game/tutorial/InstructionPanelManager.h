#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <string_view>

namespace game {

/// Shows cards that explain how something is done.
class InstructionPanelManager : public Component {
public:
    static void Show(std::string_view id) {}  ///< Nothing for an unknown card.
};

}  // namespace game
