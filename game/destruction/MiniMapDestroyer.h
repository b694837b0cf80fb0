#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// Takes collapsed buildings off the map.
class MiniMapDestroyer : public Component {
public:
    static inline Ref<MiniMapDestroyer> Instance;

    void ResetMesh() {}  ///< All are back.
};

}  // namespace game
