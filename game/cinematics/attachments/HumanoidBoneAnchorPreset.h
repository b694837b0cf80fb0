#pragma once
#include "engine/animation/Skeleton.h"
#include "engine/core/Curve.h"
#include "engine/scene/Resources.h"
#include "game/Game.h"

namespace game {

class ShakeTransformEventData;

/// One way of holding somebody: by which bone, in which of the holder's, and how he gets there.
class HumanoidBoneAnchorPreset : public DataAsset {
public:
    HumanBone followerBoneType = HumanBone::Head, targetBoneType = HumanBone::RightHand;
    Vec3 positionOffset{0};                          ///< Metres from the holder's bone, in its space.
    Vec3 rotationOffset{0};                          ///< Degrees, after that bone's own turn.
    float height = 0;                                ///< Metres of the arc on which he swings up.
    float speed = 1;                                 ///< Of the whole way, per second.
    Curve curve = Curve::Linear(0, 0, 1, 1);         ///< How far he is by then.
    std::shared_ptr<ShakeTransformEventData> shake;  ///< Felt by the camera when he is grabbed.
};

}  // namespace game
