#pragma once
#include "engine/core/Maths.h"
#include "engine/render/ImageEffect.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// Blurs the picture from a point outward, as speed does. Stands beside the camera.
class RadialBlurEffect : public Component, public ImageEffect {
public:
    float strength = 0.4f;  ///< 0.2 at the top speed of flight.
    Vec2 center{0.5f};      ///< In the picture, 0..1.

    int Place() const override { return Order::Game + 10; }
    bool IsIdle() const override { return strength <= 0.001f; }
    void Draw(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) override;
};

}  // namespace game
