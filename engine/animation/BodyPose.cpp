#include "engine/animation/BodyPose.h"

namespace engine {
namespace {

/// In the few frames of a fade nobody sees the difference to a turn at even speed, and it costs a quarter.
Quat Mix(const Quat& a, const Quat& b, float t) {
    const float s = glm::dot(a, b) < 0 ? -t : t, r = 1 - t;
    const Quat mixed(a.w * r + b.w * s, a.x * r + b.x * s, a.y * r + b.y * s, a.z * r + b.z * s);
    return mixed * (1 / std::sqrt(glm::dot(mixed, mixed)));
}

}  // namespace

void Blend(BodyPose& onto, const BodyPose& pose, float weight, BoneMask mask) {
    if (weight <= 0) return;
    if (mask & MaskOf(HumanBone::Hips)) onto.Hips += (pose.Hips - onto.Hips) * weight;
    for (int i = 0; i < PosedBoneCount; ++i)
        if (mask >> i & 1) onto.Turns[i] = Mix(onto.Turns[i], pose.Turns[i], weight);
}

void Add(BodyPose& onto, const BodyPose& pose, float weight, BoneMask mask) {
    if (weight <= 0) return;
    if (mask & MaskOf(HumanBone::Hips)) onto.Hips += pose.Hips * weight;
    for (int i = 0; i < PosedBoneCount; ++i)
        if (mask >> i & 1) onto.Turns[i] = onto.Turns[i] * Mix(Quat(1, 0, 0, 0), pose.Turns[i], weight);
}

}  // namespace engine
