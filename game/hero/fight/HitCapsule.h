#pragma once
#include "engine/core/Fresh.h"
#include "engine/physics/Physics.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

/// Tells whether a capsule would fit somewhere. It stands along its object's own up axis.
class HitCapsule : public Component {
public:
    float radius = 0.5f, height = 2;  ///< Metres, with both round ends.
    LayerMask m_LayerMask = 0;
    float offset = 0;            ///< Metres up that axis.
    Fresh<bool> lastHit{false};  ///< What the last question found.

    // Each tells whether something is in the way. The first two and the last also put the object there.
    bool ForceCheck(Vec3 position);
    bool ForceCheck(Vec3 position, LayerMask layers);
    bool ForceCheckForward(Vec3 position, Vec3 dir, float distance);  ///< On the way, but for the floor.
    bool ForceCheckUpward(Vec3 position);                             ///< From its lower end to its upper one.

    /// The middle of one of its round ends when it stands there.
    Vec3 CapsuleEnd(bool top, Vec3 position) const;
};

}  // namespace game
