#pragma once
#include "game/enemies/FlyingEnemy.h"

namespace engine {
class Animator;
}

namespace game {

/// An armed walker. Every second it chooses between a burst from afar and a missile from farther away; who stays at its
/// feet is punched.
class MechShooter : public FlyingEnemy {
public:
    Ref<engine::Animator> Animator;
    Ref<Transform> PivotRotate;  ///< Turns to the hero.
    std::vector<Ref<Transform>> ShooterPoints;
    Vec2 ShootCooldown{0};  ///< Seconds after a burst or a punch.
    Vec2 ShootRange{0};     ///< The second: metres² within which it fires bursts.
    bool useMissile = false;
    PrefabSelector Missile;
    Vec2 MissileCooldown{0};  ///< Seconds after a missile.
    std::vector<Ref<Transform>> MissilePoints;
    Int2 RandomMissileTries{0};  ///< Within `ShootRange` only every so manieth shot is a missile; below the second.
    Vec2 MissileRange{0};        ///< The second: metres².
    bool useMelee = false;
    float MeleeHitTime = 0.5f;  ///< Seconds from the begin of a punch to its hit.
    float MeleeCooldown = 1;    ///< Seconds that the hero may stay near.
    Vec2 MeleeRange{0};         ///< The second: metres².

    float BurstAimTime = 0, MissileAimTime = 0;  ///< Seconds in which one sees what will come.
    int HitsToStagger = 1;                       ///< Only every so manieth hit delays it.

    void DontRotateCooldown(float cooldown);  ///< For so many seconds it does not turn after him.
    bool MissileChance();                     ///< Whether it is a missile's turn.

private:
    void OnStarted() override;
    void UpdateMe() override;
    void FixedUpdateMe() override;

    void TakeDamage(float damage);
    void Dead();

    bool IsInMelee();
    void TryMissile();
    void TryBurst();
    void BeginAttack(Name state, Vec2 cooldown);
    void Shoot();
    Routine PunchRoutine();
    Routine MissileRoutine();
    Routine BurstRoutine();

    bool meleeActive = false;
    float tickTimer = 0, meleeTimer = 0;        // seconds
    double nextShotTime = 0, noTrackUntil = 0;  // game time
    Vec3 toHero{0};                             // from the pivot
    int missileTries = 0;
    RoutineHandle _shooting;  // a burst or a missile
    int _hits = 0;
    int _lastMuzzle = -1;
};

}  // namespace game
