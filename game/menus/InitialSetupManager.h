#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"
#include "game/menus/MenuScreen.h"

namespace game {

/// What a player chooses before he plays for the first time.
class InitialSetupManager : public Component {
public:
    bool ShouldShowOnStart() const { return false; }
    static void MarkShownOnBoot() {}
    void Open() {}
    void OnScreenOpened(MenuScreen returnTo) {}
};

}  // namespace game
