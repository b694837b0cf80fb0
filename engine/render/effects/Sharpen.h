#pragma once
#include "engine/render/ImageEffect.h"
#include "engine/scene/Component.h"

namespace engine {

/// Makes edges crisp, and leaves alone those that are.
class Sharpen : public Component, public ImageEffect {
public:
    float Strength = 0.3f;  ///< 0 not at all .. 1 as much as there can be.

    int Place() const override { return Order::Sharpen; }
    bool IsIdle() const override { return Strength <= 0; }
    void Draw(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) override;
};

}  // namespace engine
