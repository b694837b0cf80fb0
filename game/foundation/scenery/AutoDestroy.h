#pragma once
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

/// Lets its object go after a while: splashes, sparks, wrecks.
class AutoDestroy : public Component {
public:
    float DestroyTime = 5;  ///< Seconds of game time.
    bool UnParent = false;  ///< It stays where it is when what it was part of moves or goes.

private:
    void OnCreated() override {
        if (UnParent) Object()->SetParent(nullptr);
        Destroy(Object(), DestroyTime);
    }
};

}  // namespace game
