#pragma once
#include "engine/render/ImageEffect.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

/// The sun in the lens: corona, rays, ghosts and a halo over the whole picture. For close-ups of the sun; the cheaper
/// `engine::LensFlare` serves the rest of the game.
class StandaloneLensFlare : public Component, public ImageEffect {
public:
    Ref<Transform> sunTransform;                  ///< Where the sun stands.
    std::shared_ptr<const Texture> flareTexture;  ///< Dust on the lens; none: it is clean.
    Color sunTint = White;
    Vec4 sunData{1.5f, 0.01f, 1, 0.2f};  ///< Brightness, its size, and how fast and how softly it fades out.
    float coronaOpacity = 1, coronaRadius = 3.5f;
    // How strong the rays are, how many, how much they flicker, and where the first one stands.
    Vec4 coronaRays1{4, 6, 0.01f, 0}, coronaRays2{2.5f, 6, 0.01f, 0.52f};
    // Ghosts: strength, size, place on the way through the middle, and the width of their edge.
    Vec4 sunGhosts1{0, 0.15f, -0.4f, 0.015f}, sunGhosts2{0, 0.4f, -0.8f, 0.008f}, sunGhosts3{0}, sunGhosts4{0};
    Vec3 sunHalo{0.4f, 5, 0.02f};  ///< Radius, sharpness, strength.

    int Place() const override { return Order::Bloom + 10; }
    bool IsIdle() const override;
    bool DrawsOver() const override { return true; }
    void Draw(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) override;
};

}  // namespace game
