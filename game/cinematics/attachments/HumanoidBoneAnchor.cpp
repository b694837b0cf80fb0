/*
 * Moves a carried person so that one of his bones meets a point at a bone of his carrier.
 * SetupAttachment() notes where he starts and finds both bones, then LateUpdateMe() blends from
 * that start to the hand by `weight`. BoneAnchorAnimator copies a preset into the anchor first and
 * then sets the weight, at once or along a curve.
 */
#include "game/cinematics/attachments/HumanoidBoneAnchor.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "game/foundation/helpers/GameUtils.h"

namespace game {

void HumanoidBoneAnchor::OnCreated() {
    if (currentAnimator && targetAnimator) RefreshBones();
}

void HumanoidBoneAnchor::RefreshBones() {
    if (!currentAnimator) currentAnimator = Object()->Get<Animator>();
    if (!currentAnimator || !targetAnimator) return;
    _follower = currentAnimator->Bone(followerBoneType);
    _target = targetAnimator->Bone(targetBoneType);
    // Both bones are needed; if a figure lacks one, he isn't moved.
    _isValid = _follower && _target;
}

void HumanoidBoneAnchor::SetupAttachment(Ref<Animator> follower, Ref<Animator> target) {
    _start = Object()->Pose();
    currentAnimator = follower;
    targetAnimator = target;
    RefreshBones();
    // Nothing moves until the caller raises the weight, so it has to be set after this call.
    weight = 0;
}

void HumanoidBoneAnchor::LateUpdateMe() {
    if (!_isValid || weight <= 0) return;
    SceneObject& carried = *Object();
    const Quat turn = _target->Rotation() * FromEuler(rotationOffset);
    // Where his own place must be for the held bone to be in the hand, once he is turned like it.
    const Vec3 toBone = Inverse(carried.Rotation()) * (_follower->Position() - carried.Position());
    // With no turn, a hand at (2, 1, 0) and a held bone 1.7 above his origin, he must stand at (2,
    // -0.7, 0).
    const Vec3 end = _target->ToWorld(positionOffset) - turn * toBone;
    carried.SetPose(
        {GameUtils::ParabolaLerp(_start.Position, end, height, weight), Lerp(_start.Rotation, turn, weight)});
}

// ---- by presets ----

static bool TakePreset(const Ref<HumanoidBoneAnchor>& anchor,
                       const std::shared_ptr<const HumanoidBoneAnchorPreset>& preset) {
    if (!anchor || !preset) {
        Log::Warning("nobody can be held without ", anchor ? "a preset" : "an anchor");
        return false;
    }
    anchor->followerBoneType = preset->followerBoneType;
    anchor->targetBoneType = preset->targetBoneType;
    anchor->positionOffset = preset->positionOffset;
    anchor->rotationOffset = preset->rotationOffset;
    anchor->height = preset->height;
    return true;
}

void BoneAnchorAnimator::ApplyAnchor(Ref<HumanoidBoneAnchor> anchor, Ref<Animator> follower, Ref<Animator> target,
                                     std::shared_ptr<const HumanoidBoneAnchorPreset> preset, float weight) {
    if (!TakePreset(anchor, preset)) return;
    anchor->SetupAttachment(follower, target);
    anchor->weight = weight;
}

Routine BoneAnchorAnimator::ProcessAnchor(Ref<HumanoidBoneAnchor> anchor, Ref<Animator> follower, Ref<Animator> target,
                                          std::shared_ptr<const HumanoidBoneAnchorPreset> preset, float speedMultiplier,
                                          float heightMultiplier, Delegate<void(float)> onProcess) {
    if (!TakePreset(anchor, preset)) co_return;
    // TakePreset() has just reset the height, so repeated calls don't multiply it further.
    anchor->height *= heightMultiplier;
    anchor->SetupAttachment(follower, target);
    if (preset->speed <= 0) Log::Warning("the preset ", preset->Name, " needs a speed above 0");
    for (float progress = 0; progress < 1;) {
        // A preset speed of 0.5 with a multiplier of 2 takes one second. Without a speed above 0
        // the loop runs once and lands at the end of the curve.
        progress = preset->speed > 0 ? Clamp01(progress + Time::Delta() * preset->speed * speedMultiplier) : 1;
        anchor->weight = preset->curve.At(progress);
        if (onProcess) onProcess(progress);
        // No wait after the last step, so the caller goes on in the same frame.
        if (progress < 1) co_await NextFrame();
    }
}

}  // namespace game
