/*
 * Converts a wanted rotation of a body into the target rotation of its joint, which is measured in
 * the joint's own axes and from the start rotation. A joint set up for the other space is logged,
 * but the target is still written.
 */
#include "game/foundation/helpers/ConfigurableJointExtensions.h"

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

namespace game::ConfigurableJointExtensions {

/// The rotation in the world or the parent in which the joint's x is its axis.
static Quat AxesOf(const Joint& joint) {
    // The two axes must not be parallel, or their cross product is zero and gives no direction.
    const Vec3 forward = Normalised(glm::cross(joint.Axis, joint.SecondaryAxis));
    return LookRotation(forward, Normalised(glm::cross(forward, joint.Axis)));
}

static void ApplyTargetRotation(Joint& joint, Quat fromTarget) {
    const Quat axes = AxesOf(joint);
    // A change of basis; with `target` equal to `start` it leaves no rotation.
    joint.TargetRotation = Inverse(axes) * fromTarget * axes;
}

void SetTargetRotationLocal(Joint& joint, Quat target, Quat start) {
    if (joint.IsInWorldSpace)
        Log::Error(*joint.Object(), ": a rotation in its parent for a joint that turns in the world");
    ApplyTargetRotation(joint, Inverse(target) * start);
}

void SetTargetRotation(Joint& joint, Quat target, Quat start) {
    if (!joint.IsInWorldSpace)
        Log::Error(*joint.Object(), ": a rotation in the world for a joint that turns in its parent");
    ApplyTargetRotation(joint, start * Inverse(target));
}

}  // namespace game::ConfigurableJointExtensions
