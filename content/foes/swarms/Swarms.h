#pragma once
#include "engine/scene/SceneObject.h"

namespace game {
class BatBunch;
class LarvaBunch;
}  // namespace game

namespace content {

/// Bats round the hero. They come from the roofs about `place`.
engine::Ref<game::BatBunch> AddBats(engine::Vec3 place);
/// Larvae that crawl over the ground on which `place` lies. `floats`: in space, at the height of the hero.
engine::Ref<game::LarvaBunch> AddLarvae(engine::Vec3 place, bool floats);

}  // namespace content
