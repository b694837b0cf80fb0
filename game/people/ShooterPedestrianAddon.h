#pragma once
#include "engine/core/Maths.h"
#include "engine/core/RoutineHandle.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

#include <optional>

namespace engine {
class Animator;
}

namespace game {

class GenericPedestrian;
class VyrnController;

/// Aims at the hero, warns him once and fires bursts, as long as its pedestrian holds his gun. Those who are many take
/// turns; whoever stands behind something low ducks between his bursts.
class ShooterPedestrianAddon : public Component {
public:
    void Initailize(Ref<VyrnController> hero, Ref<Animator> animator, Ref<Transform> gun,
                    Ref<GenericPedestrian> pedestrian);
    void SetShooting(bool on);
    void Shoot();            ///< A burst, if he is ready for another.
    void UpdateAimOffset();  ///< Once a frame.
    Vec3 ShootPoint(Vec3 targetDirection, float range) const;

    std::optional<Vec3> FindCover();  ///< A better place than this one, now and then.
    bool Ducks() const;

private:
    std::optional<Vec3> ComeNearer() const;
    bool SeesHero(Vec3 from) const;
    bool IsCover(Vec3 place) const;
    void Mark();
    void Warn();
    Routine BurstRoutine();
    Vec3 TowardsHero(Vec3 from) const;

    Ref<VyrnController> _hero;
    Ref<Animator> _animator;
    Ref<Transform> _muzzle;  // the gun's first child
    Ref<GenericPedestrian> _pedestrian;
    Ref<SceneObject> _marker;  // over him, and on the map
    RoutineHandle _burst;
    double _nextBurst = 0, _nextSearch = 0, _standsUntil = 0;  // game time
    static inline double _nextOfAll = 0, _nextWarning = 0;     // game time
    bool _isInCover = false;
    int _untilCurse = 1;  // bursts
    bool _isOn = true, _hasWarned = false;
};

}  // namespace game
