#pragma once
#include "content/places/Places.h"
#include "engine/scene/SceneObject.h"

namespace content {

/// Puts a place onto the map as seen from near or from far. What moves or breaks is an object of its own below it,
/// named after its part; a point is an empty object.
engine::Ref<engine::SceneObject> PutPlace(const Place& place, DetailLevel level, engine::SceneObject* parent = nullptr);

/// Lights on masts and towers that one sees from far over the water.
void AddBeacons(engine::SceneObject& parent);

}  // namespace content
