#pragma once

namespace content {

/// Scenes that show one subject each: `./play --scene City`. A new one is a row in Gallery.cpp.
void RegisterGallery();

}  // namespace content
