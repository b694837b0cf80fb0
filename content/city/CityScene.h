#pragma once
#include "content/city/CityPlan.h"
#include "engine/core/Routine.h"
#include "engine/jobs/Jobs.h"
#include "engine/render/MeshRenderer.h"

namespace content {

/// Puts the whole city into the scene that is being built: `co_await AddCity();`. It needs a main camera and a sun.
engine::Routine AddCity();

/// The same in pieces, for scenes that want less of it. Who draws and sorts the city comes before what stands in it.
void AddCityKeepers();
void AddToCity(const CityPlan& plan);
engine::Ref<engine::SceneObject> AddLand();
void UseGroundMap();                 ///< Surfaces ask it about their place.
engine::JobHandle PaintGroundMap();  ///< Begins it in the background, once a run.
engine::Ref<engine::SceneObject> AddPlaces();
/// Water that splashes, the hospital's marker, the ceiling, destruction. `hidden` goes in space.
void AddCityServices(std::vector<engine::Ref<engine::MeshRenderer>> hidden);

}  // namespace content
