/*
 * Computes where the bones of a body are from its measures and a pose alone, without scene
 * objects. `PlacesOf` first collects a turn for each bone, where helper bones take their share
 * from the table `Helpers`, then chains them from the hips outwards.
 */
#include "engine/animation/BodyPlaces.h"

namespace engine {
namespace {

using enum HumanBone;

// A quaternion and its negative are the same turn. With `w` below 0, 300 degrees counts as -60,
// and half of it is -30.
Quat Half(const Quat& turn) { return Slerp(Quat(1, 0, 0, 0), turn.w < 0 ? -turn : turn, 0.5f); }

/// The part of a turn that twists the bone about its own length.
Quat TwistOf(const Quat& turn) {
    // Keeps only the part about y. If that vanishes, as in a half turn about x, no twist is
    // defined and none is returned.
    const float length = std::sqrt(turn.y * turn.y + turn.w * turn.w);
    return length < 1e-6f ? Quat(1, 0, 0, 0) : Quat(turn.w / length, 0, turn.y / length, 0);
}
Quat HalfTwist(const Quat& turn) { return Half(TwistOf(turn)); }
/// A shoulder swings and twists at once: each by half, or the skin wrings out.
Quat HalfSwingAndTwist(const Quat& turn) { return Half(turn * glm::conjugate(TwistOf(turn))) * HalfTwist(turn); }

// clang-format off
constexpr HelperBone Helpers[] = {
    {RightShoulderHelper, RightUpperArm, HalfSwingAndTwist}, {LeftShoulderHelper, LeftUpperArm, HalfSwingAndTwist},
    {RightElbowHelper, RightLowerArm, Half},                 {LeftElbowHelper, LeftLowerArm, Half},
    {RightWristHelper, RightHand, HalfTwist},                {LeftWristHelper, LeftHand, HalfTwist},
    {RightHipHelper, RightUpperLeg, Half},                   {LeftHipHelper, LeftUpperLeg, Half},
    {RightKneeHelper, RightLowerLeg, Half},                  {LeftKneeHelper, LeftLowerLeg, Half},
};
// clang-format on

}  // namespace

std::span<const HelperBone> HelperBones() { return Helpers; }

BodyPlaces PlacesOf(const Skeleton& body, const BodyPose& pose) {
    std::array<Quat, BoneCount> turns;
    std::ranges::copy(pose.Turns, turns.begin());
    // The share is read from the pose, so a helper's joint must be a posed bone itself.
    for (const HelperBone& row : Helpers) turns[int(row.Helper)] = row.ShareOf(pose[row.Joint]);

    BodyPlaces places;
    // `pose.Hips` is in leg lengths: -0.1 lowers a body with legs of 0.9 metres by 0.09.
    places[int(Hips)] = {body[Hips] + pose.Hips * body.LegLength(), pose[Hips]};
    // Relies on the hips being bone 0 and on parents being numbered before their children.
    for (int i = 1; i < BoneCount; ++i) {
        const HumanBone bone = HumanBone(i), parent = ParentOf(bone);
        places[i] = places[int(parent)] * Pose{body[bone] - body[parent], turns[i]};
    }
    return places;
}

}  // namespace engine
