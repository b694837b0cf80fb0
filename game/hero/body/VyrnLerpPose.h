#pragma once
#include "engine/core/Event.h"
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <vector>

namespace engine {
class Animator;
}

namespace game {

class VyrnController;

/// Leads the hero from the last pose of a sequence back into his own movement.
class VyrnLerpPose : public DispatchedBehaviour {
public:
    float _speed = 2;  ///< Of the whole way, per second.
    Event<> OnLerpEnd;

    void CacheBones(Ref<Animator> animator);
    /// Puts him where his body is now. The body glides from `intendedPosition`; (0, 0, 0): from where it is.
    /// Without speed he is himself at once.
    void CaptureAndLerpPose(float speed, Vec3 intendedPosition);
    bool IsBlending() const { return _progress < 1; }

private:
    void OnCreated() override;
    void LateUpdateMe() override;

    Ref<VyrnController> _hero;
    std::vector<Ref<Transform>> _bones;  // the hips first
    std::vector<Pose> _captured;         // theirs in the world, all others in their parents
    Vec3 _intendedPosition{0};
    float _progress = 1;  // 1: done
    bool _pendingEnd = false;
};

}  // namespace game
