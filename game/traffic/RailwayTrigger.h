#pragma once
#include "engine/physics/Touch.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <map>
#include <set>
#include <vector>

namespace engine {
class Collider;
}

namespace game {

class AIRailController;

enum class RailwayTriggerAction { TeleportToWaypoint = 0, DisableLayerCollision = 1 };

/// Does something with trains that touch the collider beside it: sends them to another place of their line, or lets
/// them through what is in their way.
class RailwayTrigger : public Component, public TriggerListener, public ContactListener {
public:
    RailwayTriggerAction action = RailwayTriggerAction::TeleportToWaypoint;
    int waypointIndex = 0;                         ///< Where they are sent.
    std::vector<Ref<Collider>> CollidersToIgnore;  ///< What lets them through; by default its own collider.
    bool oncePerTrain = true;

private:
    void OnCreated() override;
    void OnTriggerEntered(const Ref<Collider>& other) override { Enter(other); }
    void OnTriggerLeft(const Ref<Collider>& other) override { Leave(other); }
    void OnContactBegan(const Contact& contact) override { Enter(contact.Other); }
    void OnContactEnded(const Contact& contact) override { Leave(contact.Other); }

    static Ref<AIRailController> FindTrain(const Ref<Collider>& collider);
    void Enter(const Ref<Collider>& collider);
    void Leave(const Ref<Collider>& collider);
    void Ignore(AIRailController& train, bool ignore) const;

    Ref<Collider> ownCollider;
    std::set<std::pair<uint32_t, uint32_t>> teleportedTrains;  // by their slots
    std::map<std::pair<uint32_t, uint32_t>, int> contactCounts;
};

}  // namespace game
