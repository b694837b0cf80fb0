#pragma once
#include "engine/physics/Physics.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

/// Feels for the ground below somebody.
class GroundCheck {
public:
    enum Found : int { Nothing, Ground, Water };

    Ref<Transform> transform;  ///< Where it begins,
    float offset = 0;          ///< and how many metres above.
    float radius = 0.5f, distance = 2;
    LayerMask layers = 0;  ///< What counts as ground.

    /// What lies nearer than `groundCheck` metres. `also`: counts as ground now, too.
    Found UpdateDetector(float groundCheck, LayerMask also = 0);

    // ---- what was found last ----

    float height = 0;  ///< Metres to it; `distance` when there was nothing.
    Vec3 _hitPoint{0}, _hitNormal = Up;
    float _groundAngle = 0;  ///< Degrees off level.
    Ref<Transform> _hitTransform;
    Ref<Collider> _hitCollider;
};

}  // namespace game
