#pragma once
// The bones of everybody. People have all of them; golems, machines and cameras use those that they need.
#include "engine/core/Maths.h"

#include <array>
#include <cstdint>
#include <memory>
#include <string>

namespace engine {

// clang-format off
/// Parents stand before their children. The helper bones at the end belong to no clip: they take a share of the turn of
/// the joint beside them, so that shoulders, elbows, wrists, hips and knees keep their volume.
enum class HumanBone : int8_t {
    Hips, Spine, Chest, UpperChest, Neck, Head, Jaw, LeftEye, RightEye,

    RightShoulder, RightUpperArm, RightLowerArm, RightHand, RightThumb, RightThumbTip,
    RightIndex, RightIndexTip, RightFingers, RightFingersTip,
    RightUpperLeg, RightLowerLeg, RightFoot, RightToes,

    LeftShoulder, LeftUpperArm, LeftLowerArm, LeftHand, LeftThumb, LeftThumbTip,
    LeftIndex, LeftIndexTip, LeftFingers, LeftFingersTip,
    LeftUpperLeg, LeftLowerLeg, LeftFoot, LeftToes,

    RightShoulderHelper, RightElbowHelper, RightWristHelper, RightHipHelper, RightKneeHelper,
    LeftShoulderHelper, LeftElbowHelper, LeftWristHelper, LeftHipHelper, LeftKneeHelper,

    LastBone,                           ///< No bone: the animated object itself.
};
// clang-format on

constexpr int BoneCount = int(HumanBone::LastBone);
constexpr int PosedBoneCount = int(HumanBone::RightShoulderHelper);  ///< Those that clips turn.
constexpr int BonesPerSide = int(HumanBone::LeftShoulder) - int(HumanBone::RightShoulder);

/// `LastBone` for the hips.
HumanBone ParentOf(HumanBone bone);
/// The same bone of the other side; those in the middle are their own.
HumanBone MirrorOf(HumanBone bone);
/// "LeftUpperArm".
const char* NameOf(HumanBone bone);

/// A set of bones, one bit each.
using BoneMask = uint64_t;
constexpr BoneMask WholeBody = ~BoneMask(0);
constexpr BoneMask MaskOf(HumanBone bone) { return BoneMask(1) << int(bone); }
/// The bone and all that hangs on it: `MaskFrom(HumanBone::Spine)` is the upper body.
BoneMask MaskFrom(HumanBone bone);

/// Where the joints of one body are in the zero pose: upright, arms hanging, the axes of all bones parallel to the
/// figure's. Bodies differ in it, yet one pose fits all: thigh and shin have the same ratio everywhere.
struct Skeleton {
    std::array<Vec3, BoneCount> Joints;  ///< Metres from the ground between the feet.

    Vec3 operator[](HumanBone bone) const { return Joints[int(bone)]; }
    Vec3& operator[](HumanBone bone) { return Joints[int(bone)]; }
    float LegLength() const { return (*this)[HumanBone::Hips].y; }

    /// A man of 1.80 m.
    static const Skeleton& Standard();
};

}  // namespace engine
