#pragma once
#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"
#include "game/hero/laser/LaserType.h"

#include <map>

namespace engine {
class Collider;
}

namespace game {

/// Something that feels the hero's beam and breath.
class VyrnLaserTarget : public Component {
public:
    bool IncludeChildColliders = false;  ///< What lies below its object counts as it.
    bool SyncWithVyrnCombat = false;     ///< It also hurts the `VyrnCombatTarget` on the same object.
    bool VyrnCombatHitSFX = true;        ///< With that one's sound.
    float CooldownInterval = 0;          ///< Seconds until the beam can hit anything again.
    std::map<LaserType, float> DamageTable{{LaserType::Normal, 100.f},
                                           {LaserType::Freeze, 90.f},
                                           {LaserType::Air, 2.f},
                                           {LaserType::Fire, 10.f}};  ///< A second.

    /// Where it was hit, the beam's way or the surface's normal, and by what.
    Event<Vec3, Vec3, LaserType> OnProjectileHit;

    void TakeDamage(Vec3 from, Vec3 fwdOrNrm, LaserType type);

    /// The one that a collider belongs to.
    static bool TryGetTarget(const Ref<Collider>& collider, Ref<VyrnLaserTarget>& target);
    static Ref<VyrnLaserTarget> FindParentTarget(const Ref<Transform>& transform);
};

}  // namespace game
