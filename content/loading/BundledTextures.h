#pragma once
#include "engine/platform/Picture.h"
#include "engine/render/Texture.h"

#include <span>

namespace content {

/// A texture that is made while the game is built. It lies with the others in one file beside the program, and all
/// materials find it under the name of the property.
struct BundledTexture {
    const char *Address, *Name, *Property;
    engine::TextureWrap Wrap;
    engine::Picture (*Make)();
};
std::span<const BundledTexture> BundledTextures();

}  // namespace content
