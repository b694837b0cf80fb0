#pragma once
#include "engine/render/RenderTarget.h"
#include "game/Game.h"

namespace game {

class TextureUtils {
public:
    /// Leaves a target alone that is as wanted, and makes it anew otherwise.
    static void EnsureRenderTexture(std::shared_ptr<RenderTarget>& target, int width, int height, TextureFormat format,
                                    RenderTarget::DepthKind depth);

    /// A copy of another size. It waits for everything that is being drawn.
    static std::shared_ptr<Texture> ResizeTexture(const std::shared_ptr<const Texture>& source, int width, int height);
    static std::shared_ptr<Texture> ResizeTextureWithMipMaps(const std::shared_ptr<const Texture>& source, int width,
                                                             int height);
};

}  // namespace game
