/*
 * Feeds an Animator with goals for hands and feet, so that a clip can be seen held to targets.
 * OnStarted hooks Hold to OnGoals, OnFrame runs the timer by which Hold reads the curve, and
 * OnPhysicsStep moves the wanted targets once to where the clip has the limbs.
 */
#include "game/tools/capture/IKBakerPreview.h"

#include "engine/animation/Animator.h"
#include "engine/core/Time.h"

namespace game {

void IKBakerPreview::OnStarted() {
    constexpr float Instant = 0.0001f;  // seconds; then the animator knows what it plays
    _animator = Object()->Get<Animator>();
    if (!_animator) return;
    _animator->OnGoals.Add(this, &IKBakerPreview::Hold);
    _animator->Advance(Instant);
    if (length > 0) length = _animator->Current(0).Length;
}

void IKBakerPreview::OnFrame() {
    if (!_animator) return;
    if (reset) {
        _animator->SetEnabled(false);
        _arePlaced = false;
        timer = 0;
    }
    if (!_animator->IsEnabled()) return;
    timer += Time::Delta();
    // What is left over is kept, so the loop doesn't drift: with a length of 2, 2.01 becomes 0.01.
    if (timer > length) timer -= length;
}

void IKBakerPreview::OnPhysicsStep() {
    if (!std::exchange(_hasStepped, true)) return;  // nothing has been posed yet
    // The Animator is asked first, so _arePlaced isn't used up while it is off.
    if (!_animator || !_animator->IsEnabled() || std::exchange(_arePlaced, true)) return;
    const auto place = [this](bool isWanted, const Ref<Transform>& target, HumanBone bone) {
        if (!isWanted || !target) return;
        if (const Ref<SceneObject> limb = _animator->Bone(bone)) target->SetPose(limb->Pose());
    };
    place(Auto_L_Foot, L_Foot, HumanBone::LeftFoot);
    place(Auto_R_Foot, R_Foot, HumanBone::RightFoot);
    place(Auto_L_Hand, L_Hand, HumanBone::LeftHand);
    place(Auto_R_Hand, R_Hand, HumanBone::RightHand);
}

void IKBakerPreview::Hold(BodyGoals& goals) {
    if (!IsActiveAndEnabled()) return;
    // A curve value of 0.5 and a weight of 0.8 hold a limb at 0.4. With a length of 0 there is
    // nothing to divide by, hence the plain 1.
    const float whole = length > 0 ? curve.At(Clamp01(timer / length)) : 1;
    const auto hold = [whole](BodyGoals::Limb& limb, const Ref<Transform>& target, float weight, float rotationWeight) {
        // A limb without a target keeps what the goals already say.
        if (!target) return;
        limb.Position = target->Position();
        limb.Rotation = target->Rotation();
        limb.Weight = Clamp01(whole * weight);
        limb.RotationWeight = Clamp01(whole * rotationWeight);
    };
    hold(goals.RightHand, R_Hand, R_Hand_Weight, R_Hand_RotationWeight);
    hold(goals.LeftHand, L_Hand, L_Hand_Weight, L_Hand_RotationWeight);
    hold(goals.LeftFoot, L_Foot, L_Foot_Weight, L_Foot_RotationWeight);
    hold(goals.RightFoot, R_Foot, R_Foot_Weight, R_Foot_RotationWeight);
    for (const SingleAdditive& single : AdditiveBones) goals.Turn(single.Bone, FromEuler(single.Additive));
}

}  // namespace game
