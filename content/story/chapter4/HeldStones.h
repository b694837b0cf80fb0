#pragma once
#include "engine/core/Maths.h"

namespace content {

/// Somewhere below a child hiccups, and what the golem was made of stays in the air. When the child has run far enough,
/// it falls, stone by stone.
void HoldStones(engine::Vec3 golem);

}  // namespace content
