#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <string_view>

namespace game {

/// Draws the ground on which an on-screen stick moves.
class JoysticBaseShader : public Component {
public:
    /// What the stick tells in every frame: where its base is, −1..1 for each axis, and whether it runs on by itself.
    void SetValue(Vec2 basePosition, Vec2 axis, bool released, bool locked, bool highlightLock,
                  std::string_view autoRunButtonName) {}
};

}  // namespace game
