#pragma once
#include "engine/core/Event.h"

namespace engine {

class SceneObject;

/// Told with the top of each tree of objects that is about to be destroyed, before any hook of it runs: the last moment
/// at which something that only visits it can be taken out.
inline Event<const SceneObject&> BeforeDestruction;

}  // namespace engine
