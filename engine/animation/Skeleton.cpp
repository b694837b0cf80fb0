/*
 * Holds the table of bones and answers from it who hangs on whom, what a bone is called and which
 * one is its mirror image. `ParentOf` and `NameOf` use the bone's number as the row, so the rows
 * must stand in the order of the enum. `MirrorOf` does without the table and counts on the blocks
 * of the enum instead: the middle, right, left, right helpers, left helpers. `Standard` needs both
 * to fill in the left side.
 */
#include "engine/animation/Skeleton.h"

namespace engine {
namespace {

using enum HumanBone;

// One bone of the table. `Joint` is measured from the ground between the feet, not from the
// parent; the left rows leave it out, except for the eye, and `Standard` works it out.
struct BoneRow {
    HumanBone Bone, Parent;
    const char* Name;
    Vec3 Joint;
};

// clang-format off
// The left side mirrors the right one.
const BoneRow Bones[] = {
    {Hips,                  LastBone,               "Hips",                 {0, 0.985f, 0}},
    {Spine,                 Hips,                   "Spine",                {0, 1.075f, -0.005f}},
    {Chest,                 Spine,                  "Chest",                {0, 1.200f, -0.012f}},
    {UpperChest,            Chest,                  "UpperChest",           {0, 1.335f, -0.020f}},
    {Neck,                  UpperChest,             "Neck",                 {0, 1.495f, -0.025f}},
    {Head,                  Neck,                   "Head",                 {0, 1.595f, -0.002f}},
    {Jaw,                   Head,                   "Jaw",                  {0, 1.615f, 0.020f}},
    {LeftEye,               Head,                   "LeftEye",              {-0.033f, 1.6865f, 0.0746f}},
    {RightEye,              Head,                   "RightEye",             {0.033f, 1.6865f, 0.0746f}},

    {RightShoulder,         UpperChest,             "RightShoulder",        {0.022f, 1.422f, 0.022f}},
    {RightUpperArm,         RightShoulder,          "RightUpperArm",        {0.172f, 1.424f, -0.012f}},
    {RightLowerArm,         RightUpperArm,          "RightLowerArm",        {0.172f, 1.139f, -0.012f}},
    {RightHand,             RightLowerArm,          "RightHand",            {0.172f, 0.884f, -0.012f}},
    {RightThumb,            RightHand,              "RightThumb",           {0.164f, 0.856f, 0.014f}},
    {RightThumbTip,         RightThumb,             "RightThumbTip",        {0.160f, 0.822f, 0.040f}},
    {RightIndex,            RightHand,              "RightIndex",           {0.172f, 0.794f, 0.017f}},
    {RightIndexTip,         RightIndex,             "RightIndexTip",        {0.172f, 0.756f, 0.018f}},
    {RightFingers,          RightHand,              "RightFingers",         {0.172f, 0.794f, -0.022f}},
    {RightFingersTip,       RightFingers,           "RightFingersTip",      {0.172f, 0.754f, -0.022f}},
    {RightUpperLeg,         Hips,                   "RightUpperLeg",        {0.087f, 0.935f, 0}},
    {RightLowerLeg,         RightUpperLeg,          "RightLowerLeg",        {0.087f, 0.505f, 0}},
    {RightFoot,             RightLowerLeg,          "RightFoot",            {0.087f, 0.085f, 0}},
    {RightToes,             RightFoot,              "RightToes",            {0.091f, 0.023f, 0.122f}},

    {LeftShoulder,          UpperChest,             "LeftShoulder"},
    {LeftUpperArm,          LeftShoulder,           "LeftUpperArm"},
    {LeftLowerArm,          LeftUpperArm,           "LeftLowerArm"},
    {LeftHand,              LeftLowerArm,           "LeftHand"},
    {LeftThumb,             LeftHand,               "LeftThumb"},
    {LeftThumbTip,          LeftThumb,              "LeftThumbTip"},
    {LeftIndex,             LeftHand,               "LeftIndex"},
    {LeftIndexTip,          LeftIndex,              "LeftIndexTip"},
    {LeftFingers,           LeftHand,               "LeftFingers"},
    {LeftFingersTip,        LeftFingers,            "LeftFingersTip"},
    {LeftUpperLeg,          Hips,                   "LeftUpperLeg"},
    {LeftLowerLeg,          LeftUpperLeg,           "LeftLowerLeg"},
    {LeftFoot,              LeftLowerLeg,           "LeftFoot"},
    {LeftToes,              LeftFoot,               "LeftToes"},

    {RightShoulderHelper,   RightShoulder,          "RightShoulderHelper",  {0.172f, 1.424f, -0.012f}},
    {RightElbowHelper,      RightUpperArm,          "RightElbowHelper",     {0.172f, 1.139f, -0.012f}},
    {RightWristHelper,      RightLowerArm,          "RightWristHelper",     {0.172f, 1.0115f, -0.012f}},
    {RightHipHelper,        Hips,                   "RightHipHelper",       {0.087f, 0.935f, 0}},
    {RightKneeHelper,       RightUpperLeg,          "RightKneeHelper",      {0.087f, 0.505f, 0}},

    {LeftShoulderHelper,    LeftShoulder,           "LeftShoulderHelper"},
    {LeftElbowHelper,       LeftUpperArm,           "LeftElbowHelper"},
    {LeftWristHelper,       LeftLowerArm,           "LeftWristHelper"},
    {LeftHipHelper,         Hips,                   "LeftHipHelper"},
    {LeftKneeHelper,        LeftUpperLeg,           "LeftKneeHelper"},
};
// clang-format on
static_assert(std::size(Bones) == BoneCount);

// The helpers are a pair of blocks of their own, 5 to a side, so they need another step than the
// 14 posed bones of a side.
constexpr int HelpersPerSide = int(LeftShoulderHelper) - int(RightShoulderHelper);

}  // namespace

HumanBone ParentOf(HumanBone bone) { return Bones[int(bone)].Parent; }
const char* NameOf(HumanBone bone) { return Bones[int(bone)].Name; }

// Steps from one block of the enum to the same place in the other, so both sides must list their
// bones in the same order. `RightHand` is 12 and 12 + 14 = 26 is `LeftHand`; `RightElbowHelper` is
// 38 and 38 + 5 = 43 is `LeftElbowHelper`.
HumanBone MirrorOf(HumanBone bone) {
    // The eyes stand among the bones of the middle, which the test for `RightShoulder` below would
    // give back unchanged.
    if (bone == LeftEye) return RightEye;
    if (bone == RightEye) return LeftEye;
    if (bone < RightShoulder || bone == LastBone) return bone;
    if (bone < LeftShoulder) return HumanBone(int(bone) + BonesPerSide);
    if (bone < RightShoulderHelper) return HumanBone(int(bone) - BonesPerSide);
    return HumanBone(int(bone) + (bone < LeftShoulderHelper ? HelpersPerSide : -HelpersPerSide));
}

// One pass is enough because parents stand before their children: from `RightHand`, the thumb
// joins first, and its tip then finds the thumb in the mask. Helpers come along with their parent
// in the table, not with the joint they follow: `RightUpperArm` brings `RightElbowHelper`, but
// `RightShoulderHelper` hangs on the shoulder and stays out.
BoneMask MaskFrom(HumanBone bone) {
    BoneMask mask = MaskOf(bone);
    for (const BoneRow& row : Bones)
        if (row.Parent != LastBone && mask & MaskOf(row.Parent)) mask |= MaskOf(row.Bone);
    return mask;
}

// Made on the first call and shared from then on.
const Skeleton& Skeleton::Standard() {
    static const Skeleton standard = [] {
        Skeleton made{};
        for (const BoneRow& row : Bones) made[row.Bone] = row.Joint;
        // Mirrors the right side in x once the first pass has filled it in: a right hand at x =
        // 0.172 puts the left one at -0.172. The left side is known by the first letter of its
        // name, so a bone of the middle must not begin with L: it would be its own mirror and have
        // its x turned round. The left eye has its own joint in the table.
        for (const BoneRow& row : Bones)
            if (row.Name[0] == 'L' && row.Bone != LeftEye) made[row.Bone] = made[MirrorOf(row.Bone)] * Vec3(-1, 1, 1);
        return made;
    }();
    return standard;
}

}  // namespace engine
