#pragma once
#include "engine/core/Fresh.h"
#include "engine/core/Maths.h"
#include "engine/render/ImageEffect.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <array>
#include <vector>

namespace game {

/// Rings that run over the picture from a point of the world, and bend it. Stands beside the camera.
class ScreenShockwaveManager : public DispatchedBehaviour, public ImageEffect {
public:
    // In heights of the picture.
    float maxRadius = 1.5f;            ///< Where a ring ends.
    float distortionStrength = 0.05f;  ///< How far it pushes the picture aside.
    float ringThickness = 0.1f;

    float AdditiveBrightness = 0.5f, AdditiveBlur = 0.5f;  ///< Pulses that come with a ring.
    float maxEffectDistance = 50;                          ///< Metres from which on nothing of it is seen,
    float nearFadeDistance = 2;                            ///< and below which it fades.

    /// `speed` is in heights of the picture per second. Nothing happens while there are 15 of them.
    void SpawnShockwave(Vec3 worldPos, float speed);

    int Place() const override { return Order::Game + 20; }
    bool IsIdle() const override { return _seenCount == 0; }
    Vec2 Begin() override;
    void Draw(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) override;

private:
    static constexpr size_t MostRings = 15;
    struct Shockwave {
        Vec3 worldPosition;
        float currentRadius;
        float speed;
    };
    void UpdateMe() override;

    Fresh<std::vector<Shockwave>> _rings;
    std::array<Vec4, MostRings> _seen{};  // centre in the picture, radius, strength
    size_t _seenCount = 0;
};

}  // namespace game
