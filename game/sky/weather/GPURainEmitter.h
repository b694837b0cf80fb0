#pragma once
#include "engine/core/Fresh.h"
#include "engine/physics/CharacterCapsule.h"
#include "engine/render/InstancedBatch.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

/// Rain: streaks in a box that travels with the camera. What falls out below comes in again above.
class GPURainEmitter : public Component {
public:
    bool emit = false;
    std::shared_ptr<Material> rainMaterial;
    std::shared_ptr<Mesh> quadMesh;  ///< None: a square of 1 m.
    Ref<Transform> followTransform;  ///< The middle of the box. None: the main camera.
    bool unscaledTime = true;        ///< It falls on while the game is slow or held.
    int particleCount = 20000;
    Vec3 emitterSize{30, 20, 30};    ///< Metres.
    bool clampToCloudHeight = true;  ///< The box stays below the clouds.
    float cloudHeight = 200;
    Vec3 windVelocity{2, -15, 1};  ///< Metres per second.
    Vec2 speedVariance{0.8f, 1.2f};
    Vec2 sizeRange{0.02f, 0.05f};               ///< Metres.
    Ref<CharacterCapsule> characterController;  ///< Rain comes towards whom it belongs to.
    float velocityPercentage = 0.5f;            ///< How much.
    float downwardVelocity = 0;                 ///< How fast it falls then; negative.

    void SetHeightFade(float fade) { _heightFade = fade; }  ///< How much of it is seen, 0..1.
    void SetOverrideWindVelocity(Vec3 velocity);            ///< Zero: none.
    Vec3 CurrentWind() const { return _currentWind; }
    int DrawnCount() const { return _drawnCount; }  ///< In the last frame.

private:
    void OnStarted() override;
    void OnLateFrame() override;

    Vec3 Center() const;
    void Grow(int count);
    void UpdateWind();

    Fresh<std::vector<Vec4>> _particleData;  // place and size
    Fresh<std::vector<float>> _randomSpeeds;
    Fresh<std::vector<Mat4>> _instanceMatrices;
    Vec3 _currentWind{0}, _overrideWindVelocity{0};
    float _heightFade = 1;
    int _drawnCount = 0;
};

}  // namespace game
