#pragma once
#include "engine/physics/Physics.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

/// Tells whether an upright capsule would fit somewhere.
class HitCapsule : public Component {
public:
    float radius = 0.5f, height = 2;  ///< Metres, with both round ends.
    LayerMask m_LayerMask = 0;
    float offset = 0;  ///< Metres up its object's own axis.
    bool lastHit = false;
};

}  // namespace game
