#pragma once
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/Holders.h"
#include "game/hero/laser/LaserType.h"

namespace engine {
class ParticleSystem;
}

namespace game {

/// A fire on a wall, which looks out of it. Breath of air or frost puts it out, heat feeds it. Needs a collider and a
/// `VyrnLaserTarget` beside it.
class BuidlingFireInstance : public DispatchedBehaviour {
public:
    float Health = 100;  ///< It is out below 0, and more than twice as large at 300.
    Ref<ParticleSystem> Fire, NormalSmoke, BlownSmoke;
    PrefabSelector OutEffect;  ///< Where it went out.
    PrefabSelector Stain;      ///< What it leaves on the wall.
    Ref<Transform> Wall;       ///< What it leaves goes with that.
    Event<> OnFinish;

    bool IsOut() const { return isOut; }

private:
    void OnCreated() override;
    void OnBeamHit(Vec3 from, Vec3 direction, LaserType type);
    void Feed();
    void Blow(float strength);
    void Rescale();
    void ShowBlown(bool blown);
    Routine RestoreSmokeAfterDelay();
    void Extinguish();
    void LeaveMark();

    RoutineHandle smokeRoutine;
    Fresh<bool> isOut{false}, _isBlown{false};
};

}  // namespace game
