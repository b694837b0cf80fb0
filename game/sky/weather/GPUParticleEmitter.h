#pragma once
#include "engine/core/Fresh.h"
#include "engine/render/InstancedBatch.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

/// Snow: flakes in a box around something. They sway as they fall.
class GPUParticleEmitter : public Component {
public:
    std::shared_ptr<Material> particleMaterial;
    std::shared_ptr<Mesh> quadMesh;         ///< None: a square of 1 m.
    Ref<Transform> followTransform;         ///< The middle of the box. None: the main camera.
    bool unscaledTime = true;               ///< It falls on while the game is slow or held.
    int particleCount = 5000;               ///< As it is when the snow begins.
    Vec3 emitterSize{20};                   ///< Metres.
    float fallSpeed = 1, windSpeed = 0.5f;  ///< Metres per second; the wind blows to the north.
    Vec2 noise{0.3f, 0.05f};                ///< How often and how far they sway.
    Vec2 speedRange{0.2f, 1};               ///< Factors for both speeds.
    Vec2 sizeRange{0.05f, 0.15f};           ///< Metres.

private:
    void OnStarted() override;
    void OnLateFrame() override;

    Fresh<std::vector<Vec3>> _positions;
    Fresh<std::vector<Vec2>> _seeds;  // speed and size
    Fresh<std::vector<Mat4>> _matrices;
};

}  // namespace game
