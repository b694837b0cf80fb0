#pragma once
#include "engine/render/Texture.h"

namespace content {

std::shared_ptr<engine::Texture> MoonPicture();  ///< A full moon with its seas; around it nothing.
std::shared_ptr<engine::Texture> MilkyWay();     ///< A cube.
/// Four heaps of cloud. Red and green: which way a place looks, right and up; blue: how high it is; alpha: how thick.
std::shared_ptr<engine::Texture> CloudHeaps();

}  // namespace content
