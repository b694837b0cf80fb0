#pragma once
#include "engine/core/Fresh.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/Holders.h"

namespace engine {
class Renderer;
}

namespace game {

/// An enemy's shield: it follows him and ripples where it is hit.
class ShieldShaderControl : public DispatchedBehaviour {
public:
    Ref<Renderer> targetRenderer;  ///< None: the one on its object.
    Ref<Transform> target;         ///< Whom it follows,
    Vec3 localPositionOffset{0};   ///< in whose space this is meant.
    bool deactivateAfterRipple = false;
    ShakeSelector shake;  ///< What the camera feels of a hit.

    void SetTarget(Ref<Transform> followTarget, Vec3 positionOffset);
    void TriggerRipple(Vec3 worldPosition);
    void TriggerRippleLocal(Vec3 localPosition);
    void StopRipple();

private:
    static constexpr float NoRipple = -1;
    void OnCreated() override;
    void UpdateMe() override;
    void Follow();
    void Show();

    Fresh<Vec3> _ripplePosition{Vec3(0)};                        // in the renderer's space
    Fresh<float> _rippleTime{NoRipple}, _rippleDuration{1.25f};  // seconds
};

}  // namespace game
