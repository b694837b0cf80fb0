#pragma once
#include "engine/render/Texture.h"
#include "game/sky/scenes/CloudDome.h"

namespace content {

std::shared_ptr<engine::Texture> MoonPicture();  ///< A full moon with its seas; around it nothing.
std::shared_ptr<engine::Texture> MilkyWay();     ///< A cube.
/// Four heaps of cloud. Red and green: which way a place looks, right and up; blue: how high it is; alpha: how thick.
std::shared_ptr<engine::Texture> CloudHeaps();

/// Endless clouds of three layers for `game::CloudsController`.
std::shared_ptr<game::CloudPicture> DriftingClouds();

}  // namespace content
