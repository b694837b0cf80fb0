#pragma once
#include "engine/render/ImageEffect.h"
#include "engine/scene/Component.h"

namespace engine {

/// Darkens corners and the ground under things, where less light arrives from around.
class AmbientOcclusion : public Component, public ImageEffect {
public:
    float Strength = 0.7f;  ///< 0: none, 1: deep corners get black.
    float Radius = 1.2f;    ///< Metres within which things take each other's light.

    int Place() const override { return Order::AntiAliasing - 50; }
    bool IsIdle() const override { return Strength <= 0; }
    bool DrawsOver() const override { return true; }
    void Draw(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) override;
};

}  // namespace engine
