#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// Draws a smaller picture when the graphics card cannot keep up.
class DynamicResolution : public Component {
public:
    static void Enable() {}
    static void Disable() {}
    static bool IsSupportedOnPlatform() { return false; }
    static bool IsEnabled() { return false; }
};

}  // namespace game
