#pragma once
#include "engine/physics/CharacterCapsule.h"
#include "engine/physics/Physics.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

#include <vector>

namespace game {

/// Pushes somebody out of what has moved into him.
class CharacterControllerXFix : public Component {
public:
    LayerMask collisionMask = 0;
    Ref<CharacterCapsule> motor;    ///< Who is moved.
    Ref<Collider> capsuleCollider;  ///< What is tested.
    float skin = 0.05f;             ///< Metres.
    float speed = 1;                ///< m/s
    bool isColliding = false;       ///< It pushed in this frame.

private:
    void OnFrame() override;
    Vec3 DeepestWayOut();

    std::vector<Ref<Collider>> _touched;
};

}  // namespace game
