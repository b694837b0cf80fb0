#pragma once
#include "engine/render/RenderTarget.h"

namespace engine {

/// Changes the finished picture of the camera on its object. Derive a component from `Component` and from this; the
/// effects of a camera run one after the other, each from the picture that the one before left.
class ImageEffect {
public:
    virtual ~ImageEffect() = default;

    /// Lower ones first.
    virtual int Place() const = 0;
    /// An idle effect is left out and costs nothing.
    virtual bool IsIdle() const { return false; }
    /// Whether it turns light into colours for the screen. Before it a picture holds linear light, after it sRGB. When
    /// no effect does it, a plain one comes last.
    virtual bool MapsTones() const { return false; }
    /// Whether it works at the size of the window. From the first that does, all following do.
    virtual bool Enlarges() const { return false; }

    /// Fills `target` whole. Shaders find the depth of the picture as `SceneDepth`.
    virtual void Draw(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) = 0;
};

}  // namespace engine
