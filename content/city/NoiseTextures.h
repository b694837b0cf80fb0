#pragma once
#include "engine/platform/Picture.h"

namespace content {

/// Endless textures, made by code. Red: billows of cloud; green: their edges.
engine::Picture CloudNoise();
/// Slopes of small waves in x and z.
engine::Picture WaveSlopes();

}  // namespace content
