/*
 * Passes each hit of the beam to the target above, or else to the `VyrnCombatTarget` beside it,
 * and then raises its own event in either case.
 */
#include "game/hero/fight/VyrnLaserTarget.h"

#include "engine/core/Time.h"
#include "game/hero/fight/ParentLookup.h"
#include "game/hero/fight/VyrnCombatTarget.h"

namespace game {

bool VyrnLaserTarget::TryGetTarget(const Ref<Collider>& collider, Ref<VyrnLaserTarget>& target) {
    return bool(target = TargetOf<VyrnLaserTarget>(collider));
}
Ref<VyrnLaserTarget> VyrnLaserTarget::FindParentTarget(const Ref<Transform>& transform) {
    return TargetAbove<VyrnLaserTarget>(transform);
}

void VyrnLaserTarget::TakeDamage(Vec3 from, Vec3 fwdOrNrm, LaserType type) {
    constexpr float SecondsPerHit = 0.1f;  // of those that are not hit in every frame
    if (const Ref<VyrnLaserTarget> parent = FindParentTarget(Object())) {
        parent->TakeDamage(from, fwdOrNrm, type);
    } else if (const Ref<VyrnCombatTarget> body = SyncWithVyrnCombat ? Object()->Get<VyrnCombatTarget>() : nullptr) {
        // The table holds damage per second, so it is cut to the time that one hit stands for: 100
        // gives 10 a hit with a cooldown, else 100 times the frame's length. A type without an
        // entry does no harm.
        if (const auto damage = DamageTable.find(type); damage != DamageTable.end())
            body->TakeDamage(damage->second * (CooldownInterval > 0 ? SecondsPerHit : Time::Delta()), VyrnCombatHitSFX);
    }
    OnProjectileHit(from, fwdOrNrm, type);
}

}  // namespace game
