#pragma once
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

/// Carries its object, a car perhaps, to a point at somebody's bone.
class TransformBoneAnchor : public DispatchedBehaviour {
public:
    Ref<Transform> targetBone;
    float weight = 0;        ///< 0: where it was, and free; 1: in the hand.
    float height = 0;        ///< Metres of the arc on which it rises.
    Vec3 positionOffset{0};  ///< Metres, in the space of the bone.
    Vec3 rotationOffset{0};  ///< Degrees.

    void Initialize();  ///< The way begins where it is now. Runs by itself at first.
    void SetNewTarget(Ref<Transform> newTarget, float initialWeight);

private:
    void OnStarted() override { Initialize(); }
    void LateUpdateMe() override;

    Pose _start;
};

}  // namespace game
