/*
 * Keeps render targets in the wanted shape and makes resized copies of textures. Both ways of
 * resizing go through one helper and differ just in the filter of the result.
 */
#include "game/foundation/helpers/TextureUtils.h"

#include "engine/render/Drawing.h"

namespace game {

void TextureUtils::EnsureRenderTexture(std::shared_ptr<RenderTarget>& target, int width, int height,
                                       TextureFormat format, RenderTarget::DepthKind depth) {
    // A change of size keeps the same object, so others who share it see the new size. Another
    // format or depth puts a new object into the caller's pointer, and other holders keep the old
    // one.
    if (target && target->Format() == format && target->Depth() == depth)
        target->Resize(width, height);
    else
        target = RenderTarget::Create(width, height, format, depth);
}

static std::shared_ptr<Texture> Resized(const std::shared_ptr<const Texture>& source, int width, int height,
                                        TextureFilter filter) {
    // The copy passes through an RGBA8 target, whatever the format of the source, and is read back
    // before the temporary goes out of scope.
    const RenderTarget::Temporary copy(width, height, TextureFormat::Rgba8);
    Drawing::Copy(source, copy.Shared());
    return Texture::Create({.Width = width, .Height = height, .Filter = filter}, Drawing::ReadNow(*copy));
}

std::shared_ptr<Texture> TextureUtils::ResizeTexture(const std::shared_ptr<const Texture>& source, int width,
                                                     int height) {
    return Resized(source, width, height, TextureFilter::Linear);
}

std::shared_ptr<Texture> TextureUtils::ResizeTextureWithMipMaps(const std::shared_ptr<const Texture>& source, int width,
                                                                int height) {
    return Resized(source, width, height, TextureFilter::Mipmaps);
}

}  // namespace game
