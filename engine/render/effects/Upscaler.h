#pragma once
#include "engine/render/ImageEffect.h"
#include "engine/scene/Component.h"

namespace engine {

/// Lets the camera draw a smaller picture and enlarges it along its edges, so that these stay smooth and crisp.
class Upscaler : public Component, public ImageEffect {
public:
    /// 1: the picture has the size of the window, and only its edges are smoothed. 2 to 6: 77, 67, 59, 50 and 33 % of
    /// it. Less than 1: off.
    void SetQuality(int quality);
    int Quality() const { return _quality; }

    int Place() const override { return Order::Upscaler; }
    bool IsIdle() const override { return _quality < 1; }
    bool Enlarges() const override { return true; }
    void Draw(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) override;

private:
    void OnEnabled() override { Apply(); }
    void OnDisabled() override;
    void Apply() const;

    int _quality = 4;
};

}  // namespace engine
