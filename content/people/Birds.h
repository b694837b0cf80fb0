#pragma once
#include "engine/scene/SceneObject.h"

namespace content {

enum class Bird { Pigeon, Gull };

/// The template of a flock: they sit, fly, and flee from the hero.
engine::Ref<engine::SceneObject> FlockOf(Bird kind);

}  // namespace content
