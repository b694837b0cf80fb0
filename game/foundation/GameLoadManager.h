#pragma once
#include "game/Game.h"
#include "engine/scene/Component.h"

namespace game {

/// Runs the session of the game scene: the story chapter by chapter, the replay of one, or free mode.
class GameLoadManager : public DispatchedBehaviour {
public:
    static Ref<GameLoadManager> Instance();     ///< None outside the game scene.

    bool FreeMode = false;              ///< No story: incidents happen whenever the city feels like it.

private:
    void OnCreated() override;
};

}  // namespace game
