#pragma once
#include "engine/core/Fresh.h"
#include "engine/render/particles/ParticleSystem.h"
#include "game/foundation/assets/LayerDatabase.h"

namespace game {

/// Keeps particles on the ground below somebody, turned with its slope: splashes of rain, dust. They rest where there
/// is no ground. It must move with whom it follows, as a child of his.
class GroundParticleEmitter : public DispatchedBehaviour {
public:
    Ref<engine::ParticleSystem> particleSystem;  ///< None: the one on its object.
    Ref<Transform> Follow;
    float raycastDistance = 2;                        ///< Metres down to the ground at most.
    LayerSelector Layer;                              ///< What counts as ground.
    Vec3 rotationOffsetMin{0}, rotationOffsetMax{0};  ///< Degrees, any between them.
    float heightOffset = 0.02f;                       ///< Metres above the ground.
    float updateDistance = 0.2f;                      ///< Metres that it must have moved,
    float updateInterval = 0.1f;                      ///< and seconds that must have gone by.

    void Detatch();  ///< Ends it: the last particles still live out their time.

private:
    void OnStarted() override;
    void LateUpdateMe() override;

    Vec3 _lastSnapPosition{0};
    Fresh<double> _nextUpdateTime{0};
};

}  // namespace game
