/*
 * Finds the train behind a touching collider and either teleports it or switches off its
 * collisions while it is in touch. Triggers and solid contacts both end in `Enter` and `Leave`,
 * which keep their records by train, not by collider.
 */
#include "game/traffic/RailwayTrigger.h"

#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"
#include "game/traffic/AIRailController.h"

namespace game {

static std::pair<uint32_t, uint32_t> Identity(const AIRailController& train) {
    // With the generation, a later train in a used slot counts as a new one.
    return {train.Slot().Index, train.Slot().Generation};
}

void RailwayTrigger::OnCreated() { ownCollider = Object()->Get<Collider>(); }

/// Cars are no children of their engine.
Ref<AIRailController> RailwayTrigger::FindTrain(const Ref<Collider>& collider) {
    if (!collider) return nullptr;
    if (const auto engine = collider->Object()->InParents<AIRailController>()) return engine;
    for (const Ref<AIRailController>& train : Scene::All<AIRailController>())
        if (train->ContainsTrainCollider(collider)) return train;
    return nullptr;
}

void RailwayTrigger::Ignore(AIRailController& train, bool ignore) const {
    if (CollidersToIgnore.empty()) return train.IgnoreCollisionWith(ownCollider, ignore);
    for (const Ref<Collider>& blocker : CollidersToIgnore) train.IgnoreCollisionWith(blocker, ignore);
}

void RailwayTrigger::Enter(const Ref<Collider>& collider) {
    const Ref<AIRailController> train = FindTrain(collider);
    if (!train) return;
    if (action == RailwayTriggerAction::DisableLayerCollision) {
        // A train touches with many colliders: three of them count 1, 2, 3, and only the first
        // switches collisions off. `Leave` counts down and restores them at 0.
        if (contactCounts[Identity(*train)]++ == 0) Ignore(*train, true);
    } else if (!oncePerTrain || teleportedTrains.insert(Identity(*train)).second) {
        // The set is left untouched when trains may be teleported repeatedly.
        train->TeleportToWaypoint(waypointIndex);
    }
}

void RailwayTrigger::Leave(const Ref<Collider>& collider) {
    const Ref<AIRailController> train =
        action == RailwayTriggerAction::DisableLayerCollision ? FindTrain(collider) : nullptr;
    const auto count = train ? contactCounts.find(Identity(*train)) : contactCounts.end();
    // The end test comes first, so a train without a count is never counted down.
    if (count == contactCounts.end() || --count->second > 0) return;
    contactCounts.erase(count);
    Ignore(*train, false);
}

}  // namespace game
