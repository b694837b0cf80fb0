#pragma once
#include "engine/scene/SceneObject.h"

namespace game {
class BatBunch;
class LarvaBunch;
}  // namespace game

namespace content {

/// Bats round the hero. They come from the roofs about `place`.
engine::Ref<game::BatBunch> AddBats(engine::Vec3 place);
/// Larvae, which fall upon him from above. `floats`: in space, where he flies, and they at his height.
engine::Ref<game::LarvaBunch> AddLarvae(engine::Vec3 place, bool floats);

}  // namespace content
