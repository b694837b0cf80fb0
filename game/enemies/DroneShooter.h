#pragma once
#include "game/enemies/FlyingEnemy.h"

namespace game {

/// A small drone with two guns. It keeps near the hero, fires short bursts, and comes down as a wreck.
class DroneShooter : public FlyingEnemy {
public:
    Ref<Transform> PivotAnimate;  ///< Below the pivot; jolts when it fires or is hit.
    PrefabSelector MuzzleFlash;
    Ref<Transform> LeftShooter, RightShooter;
    Vec2 ShootCooldown{0};             ///< Seconds between bursts.
    Vec2 ShootRange{0};                ///< Metres that it aims ahead; metres² within which it fires.
    Ref<SceneObject> DestroyedPrefab;  ///< Its wreck, a rigid body.
    float AimTime = 0;                 ///< Seconds from the moment at which one sees that it will fire.
    Event<> OnAim;                     ///< That moment.

private:
    void OnStarted() override;
    void UpdateMe() override;
    void FixedUpdateMe() override;

    void TakeDamage(float damage);
    void Dead();
    void LeaveWreck();
    void TryShoot();
    Routine BurstRoutine();
    void Shoot(Vec3 aim, bool left);

    Vec3 recoilEuler{0};  // degrees
    float tickTimer = 0;
    double nextShotTime = 0;  // game time
    Vec3 toHero{0};           // from the pivot
};

}  // namespace game
