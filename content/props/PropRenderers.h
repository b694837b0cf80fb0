#pragma once
#include "content/props/Props.h"
#include "game/city/drawing/CityRenderers.h"

namespace content {

/// Gives a city somebody to draw each kind of prop, below `parent`.
void AddPropRenderers(game::CityRenderers& city, engine::SceneObject& parent);

}  // namespace content
