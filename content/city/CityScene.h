#pragma once
#include "content/city/CityPlan.h"
#include "engine/core/Routine.h"

namespace content {

/// Puts the whole city into the scene that is being built: `co_await AddCity();`. It needs a main camera and a sun.
engine::Routine AddCity();

/// The same in pieces, for scenes that want less of it. Who draws and sorts the city comes before what stands in it.
void AddCityKeepers();
void AddToCity(const CityPlan& plan);
void AddLand();
void AddPlaces();

}  // namespace content
