#pragma once
#include "engine/scene/SceneObject.h"

namespace content {

/// What goes on where the film at the statue ends: the infant in the same pose, now as a foe, and the wave and the
/// gull that it keeps from falling. To be put into the scene in the moment in which the film is over.
engine::Ref<engine::SceneObject> PutStatueFight();

}  // namespace content
