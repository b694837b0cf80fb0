#pragma once
#include "content/props/Props.h"
#include "game/city/drawing/CityRenderers.h"

namespace content {

/// A form's end for `StaticGenericRenderer`, from metres as they hold with the option for high detail.
float ShareOfDistance(float metres);

/// Gives a city somebody to draw each kind of prop, below `parent`.
void AddPropRenderers(game::CityRenderers& city, engine::SceneObject& parent);

}  // namespace content
