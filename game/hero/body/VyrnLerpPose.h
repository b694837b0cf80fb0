#pragma once
#include "engine/core/Event.h"
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace engine {
class Animator;
}

namespace game {

/// Leads the hero from the last pose of a sequence back into his own movement.
class VyrnLerpPose : public DispatchedBehaviour {
public:
    float _speed = 2;  ///< Of the whole way, per second.
    Event<> OnLerpEnd;

    void CacheBones(Ref<Animator> animator) {}
    void CaptureAndLerpPose(float speed, Vec3 intendedPosition) {}
};

}  // namespace game
