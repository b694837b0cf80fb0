#pragma once
#include "engine/render/Texture.h"

namespace content {

/// Endless textures, made by code. Red: billows of cloud; green: their edges.
std::shared_ptr<engine::Texture> CloudNoise();
/// Slopes of small waves in x and z.
std::shared_ptr<engine::Texture> WaveSlopes();

}  // namespace content
