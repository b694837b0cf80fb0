#pragma once
#include "content/modelling/Assembly.h"
#include "engine/animation/BodyPose.h"

namespace content::foes {

/// A foe in the moment in which what held him together is gone: his parts lie as `pose` has them, then they fly apart,
/// at so many metres a second, and after a while they sink into the ground. `feet` is where he stood, seen from where
/// this is put.
engine::Ref<engine::SceneObject> MakeRemains(const char* name, const modelling::Model& model,
                                             const engine::BodyPose& pose, engine::Vec3 feet = engine::Vec3(0),
                                             std::span<const modelling::BoneOfPart> bones = modelling::UsualBones,
                                             float speed = 9);

}  // namespace content::foes
