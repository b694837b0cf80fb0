#pragma once
#include "engine/render/particles/ParticleSystem.h"
#include "game/foundation/assets/LayerDatabase.h"

namespace game {

/// Leaves blood on the ground below somebody who is wounded, until he loses the ground.
class BloodTrailParticleEmitter : public DispatchedBehaviour {
public:
    Ref<ParticleSystem> _particleSystem;  ///< By default the one beside it.
    Ref<Transform> Follow;
    float raycastDistance = 2;  ///< Metres down to the ground.
    LayerSelector Layer;
    Vec3 rotationOffsetMin{0}, rotationOffsetMax{0};  ///< Degrees.
    float heightOffset = 0.02f, updateDistance = 0.2f;
    float updateInterval = 0.1f;  ///< Seconds.

    void Detatch();  ///< It ends when its particles do.

    void FixedUpdateMe() override;

private:
    void OnCreated() override;
    void OnStarted() override;
    void LayFlat(Vec3 normal);
    void SetEmitting(bool on);

    float _rate = 0;
    Vec3 _lastPosition{0};
    double _nextUpdate = 0;
};

}  // namespace game
