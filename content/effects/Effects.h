#pragma once
#include "engine/scene/SceneObject.h"

#include <span>
#include <string_view>

namespace content {

/// A template of smoke, sparks, splinters and light by its name: "landing", "explosion", "splash". It begins when a
/// copy appears. What leaves a wall or a mouth goes along the copy's z axis, everything else along its y axis; see also
/// `Upwards`.
///
///     engine::Destroy(engine::Instantiate(Effect("explosion"), {place, engine::NoRotation}), 5);
engine::Ref<engine::SceneObject> Effect(std::string_view name);

std::span<const std::string_view> EffectNames();

}  // namespace content
