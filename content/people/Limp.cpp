/*
 * Takes a figure out of the hands of its animation and leaves it to physics. One table says which
 * bones get a capsule, a mass and a joint, and `GoLimp` goes through it once, from the hips
 * outwards, so that each joint finds the body of its parent already made. `TurnedNow` tells how
 * far a bone is bent at that moment, because the table's limits count from a straight body and the
 * joint's from the present pose.
 */
#include "content/people/Limp.h"

#include "engine/animation/Animator.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Joint.h"
#include "engine/physics/RigidBody.h"

namespace content {
namespace {

using engine::HumanBone;
using enum engine::HumanBone;

/// Limits are meant from hanging straight; x bends, as in a pose.
struct Part {
    // `LastBone` means none: as `Parent` there is no joint, as `End` the capsule takes its
    // `Length`.
    HumanBone Bone, Parent, End;
    float Mass, Radius, Length;  // kg, metres; without a length: down to `End`
    Vec3 Lower{0}, Upper{0};
};
// A parent's row must stand before those of its children. Left and right mirror each other in z:
// -10..110 becomes -110..10.
constexpr Part Parts[] = {
    {Hips, LastBone, LastBone, 14, 0.115f, 0.30f},
    {Chest, Hips, Neck, 22, 0.125f, 0, {-25, -30, -20}, {45, 30, 20}},
    {Head, Chest, LastBone, 5, 0.095f, 0.22f, {-45, -60, -30}, {45, 60, 30}},
    {RightUpperArm, Chest, RightLowerArm, 2.4f, 0.045f, 0, {-150, -60, -10}, {50, 60, 110}},
    {RightLowerArm, RightUpperArm, RightHand, 1.9f, 0.038f, 0, {-140, -5, -5}, {0, 5, 5}},
    {LeftUpperArm, Chest, LeftLowerArm, 2.4f, 0.045f, 0, {-150, -60, -110}, {50, 60, 10}},
    {LeftLowerArm, LeftUpperArm, LeftHand, 1.9f, 0.038f, 0, {-140, -5, -5}, {0, 5, 5}},
    {RightUpperLeg, Hips, RightLowerLeg, 9, 0.075f, 0, {-110, -25, -10}, {25, 25, 45}},
    {RightLowerLeg, RightUpperLeg, RightFoot, 4.6f, 0.052f, 0, {0, -3, -3}, {135, 3, 3}},
    {LeftUpperLeg, Hips, LeftLowerLeg, 9, 0.075f, 0, {-110, -25, -45}, {25, 25, 10}},
    {LeftLowerLeg, LeftUpperLeg, LeftFoot, 4.6f, 0.052f, 0, {0, -3, -3}, {135, 3, 3}},
};

/// Of a bone against the one that carries it, -180..180 each.
Vec3 TurnedNow(const SceneObject& bone, const SceneObject& parent) {
    const Vec3 angles = engine::ToEuler(engine::Inverse(parent.Rotation()) * bone.Rotation());
    return {engine::DeltaAngle(0, angles.x), engine::DeltaAngle(0, angles.y), engine::DeltaAngle(0, angles.z)};
}

}  // namespace

void GoLimp(const Townsman& man, Vec3 moves, Vec3 push) {
    engine::Animator& figure = *man.Animator;
    // Off before the bodies come, or the animation would go on posing bones that physics moves.
    figure.SetEnabled(false);
    const engine::SurfaceMaterial cloth{.Friction = 0.85f};
    for (const Part& part : Parts) {
        const Ref<SceneObject> bone = figure.Bone(part.Bone);
        const auto capsule = bone->Add<engine::CapsuleCollider>();
        capsule->SetMaterial(cloth);
        capsule->SetRadius(part.Radius);
        if (part.Bone == Hips) {
            capsule->SetAlong(engine::CapsuleCollider::Axis::X);
            capsule->SetHeight(part.Length);
        } else if (part.End != LastBone) {
            const Vec3 end = bone->ToLocal(figure.Bone(part.End)->Position());
            capsule->SetCenter(end * 0.5f);
            // Never shorter than its two round ends: with a radius of 0.045 at least 0.0945.
            capsule->SetHeight(std::max(std::abs(end.y) + part.Radius * 0.8f, 2.1f * part.Radius));
        } else {
            capsule->SetCenter({0, 0.09f, 0.015f});
            capsule->SetHeight(part.Length);
        }
        const auto body = bone->Add<engine::RigidBody>();
        body->Mass = part.Mass;
        body->Damping = 0.2f;
        body->AngularDamping = 0.8f;
        body->MaxAngularSpeed = 16;
        body->IsInterpolated = true;
        if (part.Parent != LastBone) {
            const Ref<SceneObject> parent = figure.Bone(part.Parent);
            const auto joint = bone->Add<engine::Joint>();
            const Vec3 now = TurnedNow(*bone, *parent);
            joint->Connected = parent->Get<engine::RigidBody>();
            // An elbow with -140..0 that is bent to -90 now gets -50..90. The -1 and 1 keep the
            // present pose inside the limits even when it lies beyond those of the table.
            joint->LowerAngles = glm::min(part.Lower - now, Vec3(-1));
            joint->UpperAngles = glm::max(part.Upper - now, Vec3(1));
        }
        // The blow meets the trunk; head and limbs trail behind. Pushed all alike he flies like a plank.
        const float high = part.Bone == Hips ? 1.15f : part.Bone == Chest ? 1.1f : 0.5f;
        body->SetVelocity(moves + push * high);
    }
}

}  // namespace content
