#pragma once
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

class ScreenMarker;

/// Points from the edge of the screen to somebody who takes aim at the hero, as long as he does: `Show(gunman, 2)`.
class AimWarning : public Component {
public:
    static void Show(const Ref<SceneObject>& who, float seconds);

private:
    void OnCreated() override;
    void OnFrame() override;

    Ref<ScreenMarker> _marker;
    double _until = 0;  // game time
};

}  // namespace game
