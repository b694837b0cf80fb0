#pragma once
#include "engine/render/Camera.h"
#include "engine/render/Light.h"

namespace engine::detail {

std::span<Light* const> LightsOn();

/// Lays the point lights over a picture whose opaque things are drawn. Its depth must be bound, and is not tested.
void DrawPointLights(const std::shared_ptr<RenderTarget>& picture);

}  // namespace engine::detail
