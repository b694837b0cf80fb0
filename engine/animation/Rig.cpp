/*
 * Moves a figure's pose between plain numbers and the scene objects that are its bones. `Set`
 * keeps each posed bone's place of rest; `Read` measures the hips from it in leg lengths, and
 * `Write` puts the bones back on it. Helper bones are in neither and get their turn from
 * `SettleAll`, which goes over the rigs in `All`.
 */
#include "engine/animation/Rig.h"

#include "engine/animation/BodyPlaces.h"

namespace engine {
namespace {
using enum HumanBone;
}

Ref<Rig> Rig::Build(Ref<SceneObject> body, const Skeleton& skeleton) {
    const Ref<Rig> rig = body->Add<Rig>();
    rig->LegLength = skeleton.LegLength();
    for (int i = 0; i < BoneCount; ++i) {
        const HumanBone bone = HumanBone(i), parent = ParentOf(bone);
        const Ref<SceneObject> object = NewObject(std::string("Bone_") + NameOf(bone), rig->Bone(parent));
        // Joints count from the ground, local positions from the parent: a chest at 1.200 on a
        // spine at 1.075 gets y = 0.125. The parent's object exists already, because parents have
        // lower numbers.
        object->SetLocalPosition(skeleton[bone] - (parent == LastBone ? Vec3(0) : skeleton[parent]));
        rig->Set(bone, object);
    }
    return rig;
}

void Rig::Set(HumanBone bone, Ref<SceneObject> object) {
    _bones[int(bone)] = object;
    if (int(bone) < PosedBoneCount && object) _rest[int(bone)] = object->LocalPosition();
}

Ref<SceneObject> Rig::Bone(HumanBone bone) const {
    return bone == LastBone ? Ref<SceneObject>(Object()) : _bones[int(bone)];
}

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
        // Only the hips may leave their place of rest: with legs of 0.9 m, `pose.Hips.y` = -0.1
        // lowers them by 0.09 m.
        bone->SetLocalPose({i == int(Hips) ? _rest[i] + pose.Hips * LegLength : _rest[i], pose.Turns[i]});
    }
}

void Rig::SettleHelpers() {
    for (const HelperBone& row : HelperBones()) {
        SceneObject* const helper = _bones[int(row.Helper)].Raw();
        const SceneObject* const joint = _bones[int(row.Joint)].Raw();
        if (helper && joint) helper->SetLocalRotation(row.ShareOf(joint->LocalRotation()));
    }
}

void Rig::OnEnabled() { All.Add(*this); }
void Rig::OnDisabled() { All.Remove(*this); }

void Rig::SettleAll() {
    All.ForEach("settling its joints", [](Rig& rig) { rig.SettleHelpers(); });
}

}  // namespace engine
