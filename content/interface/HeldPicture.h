#pragma once
#include "engine/render/Camera.h"
#include "engine/ui/Graphic.h"

namespace content {

/// The game behind a menu: its last picture, which goes soft and dusky. While it shows, the city isn't drawn at all.
class HeldPicture : public engine::Graphic {
public:
    static constexpr float Seconds = 0.3f;

    void Hold();
    void Release();  ///< The game goes on at once, and shows through more and more.

    void Paint(engine::Painter& painter, engine::Vec2 size) override;

private:
    void OnFrame() override;
    void OnDisabled() override { Drop(); }
    void Drop();

    std::shared_ptr<engine::RenderTarget> _sharp, _soft, _softest;
    engine::Ref<engine::Camera> _camera;
    uint32_t _layers = 0;
    float _amount = 0, _goal = 0;
};

}  // namespace content
