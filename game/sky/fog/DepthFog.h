#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// Haze that lies in the depths of the streets when one looks down on them. Its heights stand in `VyrnResource`.
class DepthFog : public Component {
public:
    static void ApplySettings(bool night);
};

}  // namespace game
