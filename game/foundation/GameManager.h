#pragma once
#include "game/Game.h"
#include "engine/scene/Component.h"

namespace game {

/// What the game scene is as a whole.
class GameManager : public DispatchedBehaviour {
public:
    static Ref<GameManager> Instance() { return nullptr; }
    static bool IsInitiated() { return bool(Instance()); }      ///< In the game scene.

    void FadeToMainMenu(float speed) {}         ///< Black comes, `speed` times a second; then the menu.
};

}  // namespace game
