#pragma once
#include "engine/core/Routine.h"
#include "engine/scene/SceneObject.h"

namespace content {

/// Lays the ground that people, police and foes walk on into the scene that is being built: streets, pavements, lawns,
/// beaches, islands, piers and bridges, without what stands on them. It is made of what is solid in land and places,
/// once for each version of the city; `engine::Navigation` answers from `OnStarted` on.
engine::Routine AddWalkableGround(engine::Ref<engine::SceneObject> land, engine::Ref<engine::SceneObject> places);

}  // namespace content
