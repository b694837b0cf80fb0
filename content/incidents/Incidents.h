#pragma once
// Templates of what can happen in the city: the rules of `game/quests` with what one sees and hears of them.
#include "engine/scene/SceneObject.h"

#include <string_view>

namespace content {

engine::Ref<engine::SceneObject> MakeBuildingFire();
engine::Ref<engine::SceneObject> MakePlaneFall();

/// What the HUD shows meanwhile: time, an icon, and a number that it may have.
engine::Ref<engine::SceneObject> MakeIncidentBar(std::string_view icon);

}  // namespace content
