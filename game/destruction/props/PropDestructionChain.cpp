/*
 * Looks for other breakable props within the radius and breaks them after a short random wait,
 * separate for each routine.
 */
#include "game/destruction/props/PropDestructionChain.h"

#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "game/destruction/PropDestruction.h"
#include "game/session/GameManager.h"

namespace game {

void PropDestructionChain::TriggerChainDestruction() {
    std::vector<Ref<Collider>> found;
    Physics::OverlapSphere(found, Object()->Position(), Radius);
    for (const Ref<Collider>& collider : found)
        if (collider->Object() != Object())
            if (const Ref<PropDestruction> prop = collider->Object()->Get<PropDestruction>())
                GameManager::Instance()->StartRoutine(BreakLater(prop));  // this object may be gone by then
}

// The reference is taken by value, because the routine outlives the list that it came from.
Routine PropDestructionChain::BreakLater(Ref<PropDestruction> prop) {
    co_await Seconds(double(Random::Range(0.1f, 0.5f)));
    // The prop may have gone during the wait. Its health is read only now, so the damage matches
    // what is left.
    if (prop) prop->DamageProp(prop->Object()->Position(), prop->Health, true);
}

}  // namespace game
