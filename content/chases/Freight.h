#pragma once
#include "engine/core/Maths.h"

namespace content {

/// Beds and filing cabinets of a hospital, out of a door and through the air. Whoever flies into one is held up; the
/// files in it take it more easily.
void ThrowFreight(const engine::Pose& from, engine::Vec3 velocity);

}  // namespace content
