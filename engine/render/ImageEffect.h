#pragma once
#include "engine/render/RenderTarget.h"

namespace engine {

/// Changes the finished picture of the camera on its object. Derive a component from `Component` and from this; the
/// effects of a camera run one after the other, each from the picture that the one before left.
class ImageEffect {
public:
    virtual ~ImageEffect() = default;

    /// The order in which they work: what smooths edges with the help of light, then what a lens does. Then light is
    /// turned into colours: the game's own effects from `Game` on, and what only looks for steps, read half as many
    /// bytes. In the end the picture is enlarged and sharpened.
    struct Order {
        static constexpr int AntiAliasing = 100, DepthOfField = 200, MotionBlur = 300, Bloom = 400, Colors = 450,
                             Game = 500, Upscaler = 800, Sharpen = 900;
    };
    /// Lower ones first.
    virtual int Place() const = 0;
    /// An idle effect is left out and costs nothing.
    virtual bool IsIdle() const { return false; }
    /// Whether it turns light into colours for the screen. Before it a picture holds linear light, after it sRGB. When
    /// no effect does it, a plain one stands in.
    virtual bool MapsTones() const { return false; }
    /// Whether it works at the size of the window. From the first that does, all following do.
    virtual bool Enlarges() const { return false; }
    /// Whether it only adds to the picture: `source` and `target` are the same, and nothing is copied.
    virtual bool DrawsOver() const { return false; }
    /// When the camera's picture begins, and everything stands where it will be seen. Gives the pixels by which it
    /// wants the picture shifted.
    virtual Vec2 Begin() { return Vec2(0); }
    /// Fills `target` whole. Shaders find the depth of the picture as `SceneDepth`.
    virtual void Draw(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) = 0;
};

}  // namespace engine
