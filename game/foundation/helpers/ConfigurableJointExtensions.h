#pragma once
#include "engine/physics/Joint.h"
#include "game/Game.h"

namespace game::ConfigurableJointExtensions {

/// Lets a joint turn its body to a rotation in its parent; `start` is the one that it had when the joint was made.
void SetTargetRotationLocal(Joint& joint, Quat target, Quat start);
/// The same in the world, for joints that hold their axes there.
void SetTargetRotation(Joint& joint, Quat target, Quat start);

}  // namespace game::ConfigurableJointExtensions
