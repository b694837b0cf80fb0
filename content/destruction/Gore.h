#pragma once
#include "engine/scene/SceneObject.h"

namespace content {

/// Blood, fire and smoke on whoever is hurt.
void AddGore();

/// Covers a wound, so many metres wide to each side, for those who want to see no blood.
void AddCensor(const engine::Ref<engine::SceneObject>& wound, float width);

}  // namespace content
