#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// How a small flying machine moves in its place, once a component starts it.
class Drone {
public:
    static Routine TweenShoot(Ref<Transform> drone, float recoilDistance, float recoilAngle, float duration);
    static Routine TweenDamage(Ref<Transform> drone, float intensity, float duration);
    static Routine TweenHover(Ref<Transform> drone, float bobHeight, float bobSpeed);  ///< It never ends by itself.
};

}  // namespace game
