#pragma once
#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/Holders.h"

namespace game {

class VyrnCombatTarget;
class VyrnController;

/// A launcher that stands where it came down. Its barrel follows the hero while he is near, and fires missiles. Needs a
/// `VyrnCombatTarget` beside it.
class DeployedTurret : public DispatchedBehaviour {
public:
    float UpdateInterval = 1;  ///< Seconds between looks.
    Vec2 DetectionRadius{0};   ///< The second: metres² within which it notices him.
    float RecoilSize = 15;     ///< Degrees.
    PrefabSelector DestroyEffect;
    std::vector<Ref<Transform>> ShootPoint;
    Vec2 ShootCooldown{0};  ///< Seconds.
    PrefabSelector Projectile, MuzzleFlash;
    Vec2 RotationClamp{-180, 180};  ///< Degrees of its pitch.
    float AngularSpeed = 100;       ///< Degrees a second.
    float AngularOffset = 180;      ///< Degrees, added to the pitch.
    Ref<Transform> Pivot;           ///< The barrel; turns about its x axis.
    float AimTime = 0;              ///< Seconds from the moment at which one sees that it will fire.
    Event<> OnAim;                  ///< That moment.

private:
    void OnStarted() override;
    void FixedUpdateMe() override;

    void TakeDamage(float damage);
    void Dead();
    void Aim(Vec3 way);
    void TryShoot();
    Routine Shoot();

    Ref<VyrnController> hero;
    Ref<Transform> pivotParent;
    bool heroDetected = false;
    float detectTimer = 0;    // seconds
    double nextShotTime = 0;  // game time
    float recoil = 0;         // 1..0
    float recoilSign = 1;
    Ref<VyrnCombatTarget> combatTarget;
    bool _isDead = false;
};

}  // namespace game
