/*
 * Builds a skeleton of the wanted proportions and height, and pulls a modelled figure's skin onto
 * it. The constructor stretches the distances between joints, puts the feet back on the ground,
 * scales everything to the height and keeps the modelling pose of both skeletons. `Apply` then
 * carries each vertex from the one to the other with the same stretch per bone, which is why skin
 * and joints stay together.
 */
#include "content/figures/body/Stature.h"

namespace content {
namespace {

using enum HumanBone;
using engine::BoneCount, engine::Skeleton;

constexpr float Metres = 0.001f;
constexpr float SkullTop = 0.189f;  // top of the skull over the joint of the head

/// The common skeleton with the shoulders and legs of this body.
Skeleton SkeletonOf(const Joints& joints) {
    Skeleton body = Skeleton::Standard();
    // Both offsets are taken before the loop, which overwrites the joints they are measured from.
    const Vec3 arm = joints.Shoulder * Metres - body[RightUpperArm], leg = joints.Hip * Metres - body[RightUpperLeg];
    for (int i = 0; i < BoneCount; i++) {
        const HumanBone bone = HumanBone(i), right = std::min(bone, engine::MirrorOf(bone));
        const bool isRight = right == bone;
        const engine::BoneMask mask = engine::MaskOf(isRight ? bone : engine::MirrorOf(bone));
        Vec3 move(0);
        if (engine::MaskFrom(RightUpperArm) & mask || right == RightShoulderHelper) move = arm;
        // The shoulder follows in height only and keeps its distance from the middle.
        if (right == RightShoulder) move = {0, arm.y, 0};
        if (engine::MaskFrom(RightUpperLeg) & mask || right == RightHipHelper) move = leg;
        body[bone] += isRight ? move : Vec3(-move.x, move.y, move.z);
    }
    return body;
}

// Lengths go into y, widths into x and z. Bones without a label take the size of the hands, so a
// new bone elsewhere needs its own case.
Vec3 StretchOf(HumanBone bone, const Proportions& p) {
    switch (std::min(bone, engine::MirrorOf(bone))) {
        case Hips: return {p.Hips, 1, 1};
        case Spine:
        case Chest: return {(p.Hips + p.Shoulders) / 2, p.Trunk, 1};
        case UpperChest: return {p.Shoulders, p.Trunk, 1};
        case Neck: return {1, p.Neck, 1};
        case Head:
        case Jaw:
        case LeftEye: return Vec3(p.Head);
        case RightShoulder: return {p.Shoulders, 1, 1};
        case RightUpperArm:
        case RightLowerArm:
        case RightShoulderHelper:
        case RightElbowHelper:
        case RightWristHelper: return {p.Limbs, p.Arms, p.Limbs};
        case RightUpperLeg:
        case RightLowerLeg:
        case RightHipHelper:
        case RightKneeHelper: return {p.Limbs, p.Legs, p.Limbs};
        case RightFoot:
        case RightToes: return Vec3(p.Feet);
        default: return Vec3(p.Hands);
    }
}

}  // namespace

engine::BodyPose Stature::ModellingPose() {
    engine::BodyPose pose;
    pose[RightUpperArm] = engine::FromEuler(0, 0, Joints::ArmsOut);
    pose[LeftUpperArm] = engine::FromEuler(0, 0, -Joints::ArmsOut);
    return pose;
}

Stature::Stature(const Joints& joints, const Proportions& proportions, float height) {
    const Skeleton common = SkeletonOf(joints);
    for (int i = 0; i < BoneCount; i++) _stretch[i] = StretchOf(HumanBone(i), proportions);

    _body = common;
    // Relies on parents being numbered before their children: the parent's joint must be final
    // here. With `Legs` at 1.1, a knee 0.40 below the hip ends up 0.44 below it.
    for (int i = 1; i < BoneCount; i++) {
        const int parent = int(engine::ParentOf(HumanBone(i)));
        _body.Joints[i] = _body.Joints[parent] + (common.Joints[i] - common.Joints[parent]) * _stretch[parent];
    }
    const float raised = common[RightFoot].y * proportions.Feet - _body[RightFoot].y;  // onto the ground again
    for (Vec3& joint : _body.Joints) joint.y += raised;
    // Needs the feet on the ground already, as height is measured from 0. A head joint at 1.5 and
    // a common head make 1.689; a wanted 1.8 then gives a factor of 1.066.
    const float size = height / (_body[Head].y + SkullTop * proportions.Head);
    for (Vec3& joint : _body.Joints) joint *= size;
    for (Vec3& stretch : _stretch) stretch *= size;

    _model = engine::PlacesOf(common, ModellingPose());
    _grown = engine::PlacesOf(_body, ModellingPose());
}

void Stature::Apply(FigureModel& model) const {
    for (FigureModel::Vertex& v : model.Vertices) {
        v.Weights.Settle(16);
        Vec3 place(0);
        for (const BoneWeights::Share& s : v.Weights.Shares()) {
            const int bone = int(s.Bone);
            // Millimetres become metres here, so a second call on the same model would shrink it a
            // thousandfold.
            place += _grown[bone].ToWorld(_model[bone].ToLocal(v.Place * Metres) * _stretch[bone]) * s.Weight;
        }
        v.Place = place;
    }
    // These are offsets, not places: they take the head's stretch but no joint position.
    for (FigureModel::Moves& moves : model.FaceMoves)
        for (Vec3& move : moves) move *= _stretch[int(Head)] * Metres;
}

}  // namespace content
