#pragma once
#include "engine/animation/Animator.h"
#include "engine/core/Routine.h"
#include "game/cinematics/attachments/HumanoidBoneAnchorPreset.h"

namespace game {

/// Carries the person on whose object it stands: one of his bones comes to a point at a bone of the one who holds him.
/// He is moved after animation, so he never lags behind the hand.
class HumanoidBoneAnchor : public DispatchedBehaviour {
public:
    Ref<Animator> currentAnimator;  ///< Who is carried; none: the one beside it.
    Ref<Animator> targetAnimator;   ///< Who carries.
    HumanBone followerBoneType = HumanBone::Head, targetBoneType = HumanBone::RightHand;
    float height = 0;  ///< Metres of the arc.
    float weight = 0;  ///< 0: where he was, and free; 1: in the hand.
    Vec3 positionOffset{0}, rotationOffset{0};

    void RefreshBones();  ///< Needed after one of the figures or bones was exchanged.
    /// The way begins where he is now.
    void SetupAttachment(Ref<Animator> follower, Ref<Animator> target);

private:
    void OnCreated() override;
    void LateUpdateMe() override;

    Ref<Transform> _follower, _target;  // bones
    bool _isValid = false;
    Pose _start;
};

/// Lets presets lead anchors.
class BoneAnchorAnimator {
public:
    static void ApplyAnchor(Ref<HumanoidBoneAnchor> anchor, Ref<Animator> follower, Ref<Animator> target,
                            std::shared_ptr<const HumanoidBoneAnchorPreset> preset, float weight);
    /// Swings him there in game time; `onProcess` hears how much of the time is over, 0..1.
    static Routine ProcessAnchor(Ref<HumanoidBoneAnchor> anchor, Ref<Animator> follower, Ref<Animator> target,
                                 std::shared_ptr<const HumanoidBoneAnchorPreset> preset, float speedMultiplier = 1,
                                 float heightMultiplier = 1, Delegate<void(float)> onProcess = {});
};

}  // namespace game
