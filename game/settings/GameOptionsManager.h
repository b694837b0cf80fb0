#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// All pages of options on one screen.
class GameOptionsManager : public Component {
public:
    void InitiateUIPanels() {}
    bool isTabOpened() const { return false; }
    void CloseTab(bool save) {}
    void SaveAll() {}
    static void StopVideo() {}  ///< Of the option that is described.
};

}  // namespace game
