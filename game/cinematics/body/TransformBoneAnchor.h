#pragma once
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

/// Carries a thing on any transform: a car in the hero's hands.
class TransformBoneAnchor : public DispatchedBehaviour {
public:
    Ref<Transform> targetBone;
    float weight = 0;                                   ///< 0: where it was; 1: on the target.
    float height = 0;                                   ///< Of the arc on the way there, in metres.
    Vec3 positionOffset{0}, rotationOffset{0};          ///< Metres and degrees, in the target's space.
};

}  // namespace game
