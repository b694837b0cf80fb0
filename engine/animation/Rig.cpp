#include "engine/animation/Rig.h"

namespace engine {
namespace {

using enum HumanBone;

Quat Half(const Quat& turn) { return Slerp(Quat(1, 0, 0, 0), turn.w < 0 ? -turn : turn, 0.5f); }

/// The part of a turn that twists the bone about its own length.
Quat TwistOf(const Quat& turn) {
    const float length = std::sqrt(turn.y * turn.y + turn.w * turn.w);
    return length < 1e-6f ? Quat(1, 0, 0, 0) : Quat(turn.w / length, 0, turn.y / length, 0);
}
Quat HalfTwist(const Quat& turn) { return Half(TwistOf(turn)); }
/// A shoulder swings and twists at once: each by half, or the skin wrings out.
Quat HalfSwingAndTwist(const Quat& turn) { return Half(turn * glm::conjugate(TwistOf(turn))) * HalfTwist(turn); }

struct HelperRow {
    HumanBone Helper, Joint;
    Quat (*ShareOf)(const Quat& turn);
};
constexpr HelperRow Helpers[] = {
    {RightShoulderHelper, RightUpperArm, HalfSwingAndTwist}, {LeftShoulderHelper, LeftUpperArm, HalfSwingAndTwist},
    {RightElbowHelper, RightLowerArm, Half},              {LeftElbowHelper, LeftLowerArm, Half},
    {RightWristHelper, RightHand, HalfTwist},                {LeftWristHelper, LeftHand, HalfTwist},
    {RightHipHelper, RightUpperLeg, Half},                {LeftHipHelper, LeftUpperLeg, Half},
    {RightKneeHelper, RightLowerLeg, Half},               {LeftKneeHelper, LeftLowerLeg, Half},
};

}  // namespace

Ref<Rig> Rig::Build(Ref<SceneObject> body, const Skeleton& skeleton) {
    const Ref<Rig> rig = body->Add<Rig>();
    rig->LegLength = skeleton.LegLength();
    for (int i = 0; i < BoneCount; ++i) {
        const HumanBone bone = HumanBone(i), parent = ParentOf(bone);
        const Ref<SceneObject> object = NewObject(std::string("Bone_") + NameOf(bone), rig->Bone(parent));
        object->SetLocalPosition(skeleton[bone] - (parent == LastBone ? Vec3(0) : skeleton[parent]));
        rig->Set(bone, object);
    }
    return rig;
}

void Rig::Set(HumanBone bone, Ref<SceneObject> object) {
    _bones[int(bone)] = object;
    if (int(bone) < PosedBoneCount && object) _rest[int(bone)] = object->LocalPosition();
}

Ref<SceneObject> Rig::Bone(HumanBone bone) const { return bone == LastBone ? Ref<SceneObject>(Object()) : _bones[int(bone)]; }

BodyPose Rig::Read() const {
    BodyPose pose;
    for (int i = 0; i < PosedBoneCount; ++i)
        if (const SceneObject* bone = _bones[i].Raw()) pose.Turns[i] = bone->LocalRotation();
    if (const SceneObject* hips = _bones[0].Raw()) pose.Hips = (hips->LocalPosition() - _rest[0]) / LegLength;
    return pose;
}

void Rig::Write(const BodyPose& pose) {
    for (int i = 0; i < PosedBoneCount; ++i) {
        SceneObject* const bone = _bones[i].Raw();
        if (!bone) continue;
        bone->SetLocalPosition(i == int(Hips) ? _rest[i] + pose.Hips * LegLength : _rest[i]);
        bone->SetLocalRotation(pose.Turns[i]);
    }
}

void Rig::SettleHelpers() {
    for (const HelperRow& row : Helpers) {
        SceneObject* const helper = _bones[int(row.Helper)].Raw();
        const SceneObject* const joint = _bones[int(row.Joint)].Raw();
        if (helper && joint) helper->SetLocalRotation(row.ShareOf(joint->LocalRotation()));
    }
}

void Rig::OnEnabled() { All.push_back(this); }
void Rig::OnDisabled() { std::ranges::replace(All, Ref<Rig>(this), Ref<Rig>()); }

void Rig::SettleAll() {
    std::erase(All, nullptr);
    for (const Ref<Rig>& rig : All) rig->SettleHelpers();
}

}  // namespace engine
