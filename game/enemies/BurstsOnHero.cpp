/*
 * Deals 100 damage to the `VyrnCombatTarget` beside it and shakes the camera when a fast enough
 * hero comes close.
 */
#include "game/enemies/BurstsOnHero.h"

#include "engine/physics/CharacterCapsule.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/view/CameraFeel.h"

namespace game {

void BurstsOnHero::OnTriggerStayed(const Ref<Collider>& other) {
    constexpr float Deadly = 100;
    const auto hero = other->Object()->Get<CharacterCapsule>();
    if (!hero || glm::length(hero->Velocity()) < Fast) return;
    // Being inside the trigger isn't enough; the test repeats while he stays in it.
    if (Distance(hero->Object()->Position(), Object()->Position()) > Touching) return;
    Object()->Get<VyrnCombatTarget>()->TakeDamage(Deadly, true);
    CameraFeel::CameraShake("impact", "flash", 1);
}

}  // namespace game
