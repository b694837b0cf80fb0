/*
 * Corrects a body that already has its pose, so that hands and feet get to given places. `ApplyTo`
 * raises the hips, then turns single bones, then solves the four limbs. That order matters: each
 * step carries along the bones below it, and the limbs must measure from where their roots end up.
 * `Apply` works out the goal of one limb and blends by its weights, `Reach` bends the limb.
 */
#include "engine/animation/BodyGoals.h"

#include "engine/animation/Rig.h"

namespace engine {
namespace {

using enum HumanBone;

constexpr float Straightest = 0.9985f;  // of the limb's length: a joint that is never quite straight doesn't snap

Vec3 Beside(Vec3 v, Vec3 way) { return v - way * glm::dot(v, way); }  // `way` has length 1

void TurnInWorld(SceneObject& bone, const Quat& by) { bone.SetRotation(by * bone.Rotation()); }

/// Brings the end of a limb to a place: first bends the middle joint, then swings the whole limb, then turns the middle
/// joint about the line between its ends. Works for bones of any shape.
void Reach(SceneObject& upper, SceneObject& lower, SceneObject& end, Vec3 target, Vec3 bend) {
    const Vec3 root = upper.Position(), joint = lower.Position(), tip = end.Position();
    const float a = glm::distance(root, joint), b = glm::distance(joint, tip);
    // Without length there is no direction to turn to, so the limb stays as it is.
    if (a < 1e-4f || b < 1e-4f || glm::distance(root, target) < 1e-4f) return;

    // Bones of 0.3 and 0.25 can span 0.0555 to about 0.549. A target 0.7 away is pointed at, not
    // touched.
    const float length =
        std::clamp(glm::distance(root, target), std::abs(a - b) + 0.01f * (a + b), (a + b) * Straightest);
    // The law of cosines: the angle at the joint when the ends are `side` apart. Rounding could
    // push the cosine past 1, hence the clamp.
    const auto angleAtJoint = [&](float side) {
        return glm::degrees(std::acos(std::clamp((a * a + b * b - side * side) / (2 * a * b), -1.f, 1.f)));
    };
    Vec3 axis = glm::cross(root - joint, tip - joint);
    if (glm::length(axis) < 1e-5f * a * b) axis = upper.Rotation() * Vec3(-1, 0, 0);  // it was quite straight
    // A positive angle opens the joint. With both bones 0.3 long and the ends 0.3 apart it stands
    // at 60 degrees; for 0.424 it needs 90, so it turns by 30.
    TurnInWorld(lower, AngleAxis(angleAtJoint(length) - angleAtJoint(glm::distance(root, tip)), Normalised(axis)));
    // The tip is read again, since bending the joint has moved it.
    TurnInWorld(upper, FromTo(end.Position() - root, target - root));

    const Vec3 way = Normalised(target - root);
    const Vec3 is = Beside(lower.Position() - root, way), wanted = Beside(bend, way);
    // A `Bend` of zero, or one along the limb, names no side: the joint stays where it is.
    if (glm::length(is) < 1e-4f * a || glm::length(wanted) < 1e-3f) return;
    const float angle = std::atan2(glm::dot(glm::cross(is, wanted), way), glm::dot(is, wanted));
    // A turn about the line from root to target moves the joint, but not the tip that lies on it.
    TurnInWorld(upper, AngleAxis(glm::degrees(angle), way));
}

void Apply(const BodyGoals::Limb& goal, const Rig& rig, HumanBone upperBone, HumanBone lowerBone, HumanBone endBone) {
    if (goal.Weight <= 0 && goal.RotationWeight <= 0) return;
    const Ref<SceneObject> upper = rig.Bone(upperBone), lower = rig.Bone(lowerBone), end = rig.Bone(endBone);
    if (!upper || !lower || !end) return;

    Vec3 place = goal.Position;
    Quat rotation = goal.Rotation;
    if (const Ref<SceneObject> chest = rig.Bone(UpperChest); goal.FromChest && chest) {
        place = chest->Position() + chest->Rotation() * place;
        rotation = chest->Rotation() * rotation;
    }
    // Read before `Reach`, which swings the end along with the limb. With a `RotationWeight` of 0
    // it gets this world rotation back.
    const Quat before = end->Rotation();
    if (goal.Weight > 0) Reach(*upper, *lower, *end, Lerp(end->Position(), place, goal.Weight), goal.Bend);
    end->SetRotation(Slerp(before, glm::dot(before, rotation) < 0 ? -rotation : rotation, goal.RotationWeight));
}

}  // namespace

void BodyGoals::ApplyTo(const Rig& rig) const {
    if (const Ref<SceneObject> hips = rig.Bone(Hips); hips && Height != 0)
        hips->SetPosition(hips->Position() + Up * Height);
    for (int i = 0; i < PosedBoneCount; ++i)
        if (_turned >> i & 1)
            if (const Ref<SceneObject> bone = rig.Bone(HumanBone(i))) bone->SetLocalRotation(_turns.Turns[i]);
    Apply(RightHand, rig, RightUpperArm, RightLowerArm, HumanBone::RightHand);
    Apply(LeftHand, rig, LeftUpperArm, LeftLowerArm, HumanBone::LeftHand);
    Apply(RightFoot, rig, RightUpperLeg, RightLowerLeg, HumanBone::RightFoot);
    Apply(LeftFoot, rig, LeftUpperLeg, LeftLowerLeg, HumanBone::LeftFoot);
}

}  // namespace engine
