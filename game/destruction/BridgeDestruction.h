#pragma once
#include "engine/scene/Component.h"
#include "game/destruction/ICustomCull.h"

namespace game {

/// The great bridge, which breaks in sections.
class BridgeDestruction : public Component, public ICustomCull {
public:
    static void ResetAll() {}  ///< Every bridge is whole again.
};

}  // namespace game
