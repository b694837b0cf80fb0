#pragma once
#include "engine/scene/SceneObject.h"

namespace game {
class ProjectileBase;
}

namespace content {

/// Steers a projectile as a player can understand it: it leaves straight, then turns after its target, and goes
/// straight on when it is near. Who moves late gets away.
class Homing : public engine::Component {
public:
    float Straight = 0.4f;  ///< Seconds.
    float Turns = 90;       ///< Degrees a second.
    float GivesUp = 6;      ///< Metres to the target,
    float Aimed = -1;       ///< once it heads there: the cosine of its error.

private:
    void OnStarted() override;
    void OnFrame() override;

    engine::Ref<game::ProjectileBase> _shot;
    float _age = 0;  // seconds
    bool _isSure = false;
};

}  // namespace content
