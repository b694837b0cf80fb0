#pragma once
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/Holders.h"
#include "game/hero/VyrnState.h"

namespace engine {
class ParticleSystem;
}

namespace game {

/// A fire on a wall. Breath of air or frost puts it out, heat feeds it, and left alone it grows. Needs a collider and a
/// `VyrnLaserTarget` beside it, and looks out of the wall.
class BuidlingFireInstance : public DispatchedBehaviour {
public:
    float Health = 100;  ///< It is out below 0, and three times as strong at 300.
    float Grows = 0.7f;  ///< A second, up to `GrowsTo`.
    float GrowsTo = 190;
    Ref<ParticleSystem> Fire, NormalSmoke, BlownSmoke;
    PrefabSelector OutEffect;  ///< Where it went out.
    PrefabSelector Stain;      ///< What it leaves on the wall.
    Ref<Transform> Wall;       ///< What it leaves goes with that.
    Event<> OnFinish;

    bool IsOut() const { return _isOut; }

private:
    using LaserType = VyrnState::LaserType;

    void OnCreated() override;
    void UpdateMe() override;
    void OnBeamHit(Vec3 from, Vec3 direction, LaserType type);
    void Rescale();
    void BlowAside();
    Routine RestoreSmokeAfterDelay();
    void Extinguish();

    RoutineHandle _smoke;
    Fresh<bool> _isOut{false}, _isBlown{false};
};

}  // namespace game
