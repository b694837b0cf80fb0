#pragma once
#include "engine/render/RenderTarget.h"
#include "engine/scene/SceneObject.h"

namespace engine {

/// Pictures the surroundings of its object into a cube that shiny things mirror.
class ReflectionProbe : public Component {
public:
    int Resolution = 128;  ///< Pixels along a side.
    float Near = 0.05f, Far = 200;
    uint32_t Layers = ~0u;
    float Interval = 0;  ///< Seconds between two pictures; 0: only the first one and on request.

    /// Blurred in its smaller versions. None before the first picture.
    const std::shared_ptr<engine::Texture>& Texture() const { return _texture; }
    void Refresh() { _isDue = true; }  ///< With the next frame's picture.

    /// Step 9 of the frame, before the cameras.
    static void DrawDue();

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void Draw();

    std::shared_ptr<engine::Texture> _texture;
    double _next = 0;
    bool _isDue = true;
};

}  // namespace engine
