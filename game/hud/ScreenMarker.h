#pragma once
#include "game/Game.h"
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

#include <memory>
#include <string_view>

namespace engine { struct Sprite; }

namespace game {

/// Shows on the screen where something is, with an arrow at the edge when it is out of sight.
class ScreenMarker : public Component {
public:
    Ref<Transform> Target;
    Vec3 Offset{0};                     ///< In the target's own space.
    bool Visible = true;

    void SetTarget(Ref<Transform> target, Vec3 offset = Vec3(0)) {
        Target = target;
        if (!Approximately(offset, Vec3(0))) Offset = offset;
    }
    void AddButton(std::shared_ptr<const Sprite> icon, std::string_view text) {}
    void SwitchIcon(std::shared_ptr<const Sprite> icon) {}
    void SetIconScale(float scale) {}
    void SetFill(float share) {}
    void Blink() {}
};

}  // namespace game
