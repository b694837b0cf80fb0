#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"

namespace game {

/// Takes collapsed buildings off the map.
class MiniMapDestroyer : public Component, public OnlyOne<MiniMapDestroyer> {
public:
    void ResetMesh() {}  ///< All are back.
};

}  // namespace game
