#pragma once
#include "game/Game.h"
#include "engine/scene/Component.h"

#include <string_view>

namespace game {

/// Splashes and glows on the screen itself.
class UIScreenEffectsManager : public Component {
public:
    static Ref<UIScreenEffectsManager> Instance() { return nullptr; }   ///< None outside the game scene.

    /// At a point of the screen, each 0..1. Index −1: any of the category.
    void AddEffect_Viewport(std::string_view category, int index, float x, float y) {}
    void TriggerHeatEffect() {}
};

}  // namespace game
