#pragma once
#include "content/modelling/Masonry.h"
#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"

namespace content {

/// The mineral that robs the hero of his powers. Nothing else in the world has its violet light.
inline constexpr Facing Nullite{.Color = Color::Hex(0x8A48FF), .Glow = 0.6f};

/// A crystal with five sides that ends in a point.
void AddShard(Masonry& form, Vec3 foot, Vec3 tip, float radius, const Facing& facing = Nullite);

/// Grown out of the ground, 4 m high. The crystals are a child of their own, "crystal", so that they can rise.
engine::Ref<engine::SceneObject> MakeNulliteStone();

/// The scene's sense for how near the hero is to such stones.
void AddNulliteSense();

/// Of all its crystals: they pulse together.
const std::shared_ptr<engine::Material>& NulliteMaterial();

}  // namespace content
