#pragma once
#include "engine/animation/Skeleton.h"
#include "engine/core/Curve.h"
#include "engine/scene/Resources.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace engine { class Animator; }

namespace game {

class ShakeTransformEventData;

/// How somebody is held: which bone of his on which bone of the other.
class HumanoidBoneAnchorPreset : public DataAsset {
public:
    HumanBone followerBoneType = HumanBone::Head, targetBoneType = HumanBone::RightHand;
    Vec3 positionOffset{0}, rotationOffset{0};          ///< Metres and degrees, in the target bone's space.
    float height = 0;                                   ///< Of the arc on the way there, in metres.
    float speed = 1;                                    ///< Ways per second.
    Curve curve;                                        ///< From the way, 0..1, to the weight.
    std::shared_ptr<ShakeTransformEventData> shake;
};

/// Carries a figure by one of its bones on a bone of another one.
class HumanoidBoneAnchor : public DispatchedBehaviour {
public:
    Ref<Animator> currentAnimator, targetAnimator;      ///< Who is carried, and who carries.
    HumanBone followerBoneType = HumanBone::Head, targetBoneType = HumanBone::RightHand;
    float height = 0;
    float weight = 0;                                   ///< 0: where he was; 1: on the other's bone.
    Vec3 positionOffset{0}, rotationOffset{0};

    void SetupAttachment(Ref<Animator> follower, Ref<Animator> target) {}
};

}  // namespace game
