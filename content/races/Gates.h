#pragma once
#include "engine/scene/SceneObject.h"

namespace content {

/// The free space in a checkpoint: from its middle to its light, in metres. Avenues are 24 wide.
inline constexpr float GateRadius = 7.5f;

/// The way from one gate to the next, as one flies it: out of the first the way that it is turned, and so into the
/// other. `share` runs from 0 to 1.
engine::Vec3 OnWay(const engine::Pose& from, const engine::Pose& to, float share);

/// Stands where a race begins while the police want him: then nobody races.
void PutClosedRing(const engine::Ref<engine::SceneObject>& entrance);

}  // namespace content
