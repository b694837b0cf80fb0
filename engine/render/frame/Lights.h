#pragma once
#include "engine/render/Light.h"

#include <span>

namespace engine::detail {

std::span<Light* const> LightsOn();

}  // namespace engine::detail
