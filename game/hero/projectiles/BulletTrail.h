#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/foundation/assets/Holders.h"

namespace game {

/// The light that a bullet draws. It is used again and again.
class BulletTrail : public Component {
public:
    float Speed = 100;  ///< m/s
    float MaxTravelDistance = 500;
    PrefabSelector ImpactSpark, ImpactGround;
    AudioSelector BulletPassby;

    void Shoot(Vec3 from, Vec3 direction) {}
};

}  // namespace game
