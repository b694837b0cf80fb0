#pragma once
#include "engine/render/lines/Ribbon.h"

namespace content {

/// A ring of light that stands upright, turned to whoever comes along the object's way. It widens with the distance, so
/// that one finds it from afar. The shader is one for lines.
engine::Ref<engine::Line> PutLightRing(const engine::Ref<engine::SceneObject>& object, float radius, float width,
                                       const engine::Color& color, const char* shader = "Beam");

}  // namespace content
