/*
 * Passes trigger contacts on to events that content has wired, and offers two ready-made reactions
 * to wire to them. Entering, leaving and staying all go through Raise, which applies the filter
 * for the player.
 */
#include "game/session/PhysicsTriggerEvent.h"

#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"
#include "game/destruction/SingleBuilding.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/hero/body/Vyrn_Visuals.h"
#include "game/session/GameManager.h"

namespace game {

void PhysicsTriggerEvent::Raise(ColliderEvent& event, const Ref<Collider>& other) const {
    // Without the filter even an empty collider is passed on, so handlers must check for that
    // themselves, as DestroyBuilding does.
    if (!OnlyPlayer || (other && other->Object()->Tag() == GameConstants::PLAYER_TAG)) event(other);
}

void PhysicsTriggerEvent::LeavesOnPlayer(const Ref<Collider>&) {
    // Instance() would create a manager; leaves alone shouldn't bring one into being.
    if (!GameManager::IsInitiated()) return;
    if (const Ref<Vyrn_Visuals> visuals = GameManager::Instance()->VyrnVisuals) visuals->PlayLeavesOneShot();
}

void PhysicsTriggerEvent::DestroyBuilding(const Ref<Collider>& other) {
    // Buildings with the special tag are left standing.
    if (!other || other->Object()->Tag() != GameConstants::BUILDING_TAG) return;
    if (const Ref<SingleBuilding> building = other->Object()->Get<SingleBuilding>())
        building->DestroyBuilding(true, false);
}

}  // namespace game
