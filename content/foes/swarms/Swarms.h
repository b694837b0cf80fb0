#pragma once
#include "engine/scene/SceneObject.h"

namespace game {
class BatBunch;
class BoxRegion;
class LarvaBunch;
}  // namespace game

namespace content {

inline constexpr float BatSize = 1.4f;  ///< Of their model.

/// Bats round the hero. They come from the roofs about `place`, and stay in the region; without one they fly anywhere.
engine::Ref<game::BatBunch> AddBats(engine::Vec3 place, const engine::Ref<game::BoxRegion>& region = {});
/// Larvae that crawl over the ground on which `place` lies. `floats`: in space, at the height of the hero.
engine::Ref<game::LarvaBunch> AddLarvae(engine::Vec3 place, bool floats);

}  // namespace content
