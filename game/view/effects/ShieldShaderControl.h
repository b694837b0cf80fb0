#pragma once
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

/// An enemy's shield: it follows him and ripples where it is hit.
class ShieldShaderControl : public DispatchedBehaviour {
public:
    void SetTarget(Ref<Transform> followTarget, Vec3 positionOffset) {}
    void TriggerRipple(Vec3 worldPosition) {}
    void TriggerRippleLocal(Vec3 localPosition) {}
    void StopRipple() {}
};

}  // namespace game
