#pragma once
#include "game/cinematics/ShakeData.h"
#include "engine/scene/Component.h"

namespace game {

/// Shakes what the camera hangs on.
class ShakeTransform : public DispatchedBehaviour {
public:
    class ShakeEvent;
    class ShakeLoop;
};

}  // namespace game
