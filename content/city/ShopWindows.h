#pragma once
#include "engine/platform/Picture.h"

namespace content {

/// What the shops of the city sell, for the shader of their windows: 4 × 3 pictures of distances, so they are sharp
/// from every place. Each channel holds the shapes of one colour.
engine::Picture ShopWindows();

}  // namespace content
