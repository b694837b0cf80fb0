#pragma once
#include "game/Game.h"
#include "engine/scene/Component.h"

namespace game {

/// The clouds that the hero flies through.
class CloudSpawner : public DispatchedBehaviour {
public:
    bool cull = false;                  ///< None are drawn.

    static void SetPreset(int index) {}                 ///< Negative: no clouds.
};

}  // namespace game
