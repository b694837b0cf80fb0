#pragma once
#include "engine/render/RenderTarget.h"
#include "engine/scene/SceneObject.h"

namespace engine {

/// Pictures the surroundings of its object into a cube that shiny things mirror.
class ReflectionProbe : public Component {
public:
    int Resolution = 128;               ///< Pixels along a side.
    float Near = 0.05f, Far = 200;
    uint32_t Layers = ~0u;
    float Interval = 0;                 ///< Seconds between two pictures; 0: only the first one and on request.

    /// None before the first picture.
    const std::shared_ptr<RenderTarget>& Texture() const { return _texture; }
    void Refresh() { _due = true; }     ///< With the next frame's picture.

private:
    void OnLateFrame() override;

    std::shared_ptr<RenderTarget> _texture;
    float _age = 0;
    bool _due = true;
};

}  // namespace engine
