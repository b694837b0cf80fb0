#pragma once
#include "engine/animation/BodyPose.h"

#include <span>

namespace engine {

/// Where all bones of a body are, helper bones included: metres from the ground between its feet.
using BodyPlaces = std::array<Pose, BoneCount>;
BodyPlaces PlacesOf(const Skeleton& body, const BodyPose& pose);

/// A bone that takes a share of the turn of the joint beside it, so that the skin keeps its volume there.
struct HelperBone {
    HumanBone Helper, Joint;
    Quat (*ShareOf)(const Quat& turn);
};
std::span<const HelperBone> HelperBones();

}  // namespace engine
