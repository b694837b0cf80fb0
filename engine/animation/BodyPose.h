#pragma once
#include "engine/animation/Skeleton.h"

namespace engine {

/// How a body holds itself: one fits all bodies.
struct BodyPose {
    Vec3 Hips{0};                            ///< From their place in the zero pose, in leg lengths.
    std::array<Quat, PosedBoneCount> Turns;  ///< Of each bone against its parent.

    BodyPose() { Turns.fill(Quat(1, 0, 0, 0)); }
    Quat& operator[](HumanBone bone) { return Turns[int(bone)]; }
    const Quat& operator[](HumanBone bone) const { return Turns[int(bone)]; }
};

/// `onto` moves towards `pose` by `weight`, the shorter way round.
void Blend(BodyPose& onto, const BodyPose& pose, float weight, BoneMask mask = WholeBody);
/// Adds what `pose` differs from the zero pose.
void Add(BodyPose& onto, const BodyPose& pose, float weight, BoneMask mask = WholeBody);

}  // namespace engine
