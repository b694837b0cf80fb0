#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/render/lines/Ribbon.h"
#include "game/people/AIPedestrianController.h"
#include "game/traffic/AirWheeler.h"

namespace engine {
class RigidBody;
}

namespace game {

/// A helicopter of the police. It comes to where it was sent, hangs there in the air and lets armed officers down on a
/// rope, as long as the street has room for people; meanwhile it fires missiles at the hero. Needs an `AirWheeler`, a
/// `RigidBody` and a `VyrnCombatTarget` beside it.
class SwatCopter : public DispatchedBehaviour {
public:
    Ref<Transform> spawnPoint;      ///< Where the rope hangs.
    Ref<Line> Rope;                 ///< May be missing, like the next: without that it never fires.
    Ref<Transform> MuzzlePoint;     ///< From which missiles start.
    Vec2 MissileCooldown{5, 8};     ///< Seconds.
    int ropeResolution = 10;        ///< Points.
    float wiggleAmplitude = 0.25f;  ///< Metres that the rope swings.
    float wiggleFrequency = 5;
    float agentTwistAngle = 15;  ///< Degrees that somebody turns on it.
    float Approach = 0;          ///< Metres that it flies until it is there.

private:
    void OnStarted() override;
    void OnDestroyed() override;
    void FixedUpdateMe() override;

    void Fly();
    Pose Hover() const;
    void OnShotDown();
    void Fall();
    void Shoot();
    void Spawn();
    Routine LetDown(Ref<GenericPedestrian> officer, float speed);
    void ShowRope(Vec3 end, float swing) const;

    Ref<AirWheeler> _body;
    Ref<RigidBody> _rigidBody;
    Ref<GenericPedestrian> _rappeller;  // on the rope now
    RoutineHandle _rappel;
    bool _rappelBusy = false;
    double _nextMissileTime = 0;
    Pose _place;        // where it was sent
    float _flight = 0;  // seconds since then
};

}  // namespace game
