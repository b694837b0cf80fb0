#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/physics/Touch.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/Holders.h"

namespace game {

/// Something that flies and bursts where it hits hard, or after a while. Its object has a body.
class ImpactProp : public Component, public ContactListener {
public:
    float threshold = 10;  ///< m/s
    float timeOut = 10;    ///< Seconds.
    PrefabSelector trailParticle, destroyParticle;

    void ExecuteDestruction();

private:
    void OnStarted() override;
    void OnContactBegan(const Contact& contact) override;

    bool _isDestroyed = false;
    RoutineHandle _fuse;
    Ref<SceneObject> _trail;
};

}  // namespace game
