#pragma once
#include "engine/core/Maths.h"
#include "engine/core/RoutineHandle.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace engine {
class Animator;
}

namespace game {

class GenericPedestrian;
class VyrnController;

/// Aims at the hero, warns him once and fires bursts, as long as its pedestrian holds his gun.
class ShooterPedestrianAddon : public Component {
public:
    void Initailize(Ref<VyrnController> hero, Ref<Animator> animator, Ref<Transform> gun,
                    Ref<GenericPedestrian> pedestrian);
    void SetShooting(bool on) { _isOn = on; }
    void Shoot();            ///< A burst, if he is ready for another.
    void UpdateAimOffset();  ///< Once a frame.
    Vec3 ShootPoint(Vec3 targetDirection, float range) const;

private:
    void Warn();
    Routine BurstRoutine();
    Vec3 TowardsHero(Vec3 from) const;

    Ref<VyrnController> _hero;
    Ref<Animator> _animator;
    Ref<Transform> _muzzle;  // the gun's first child
    Ref<GenericPedestrian> _pedestrian;
    RoutineHandle _burst;
    double _nextBurst = 0;  // game time
    int _untilCurse = 1;    // bursts
    bool _isOn = true, _hasWarned = false;
};

}  // namespace game
