#pragma once
#include "engine/core/Event.h"
#include "engine/physics/Touch.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

using ColliderEvent = Event<const Ref<Collider>&>;

/// Lets content wire what happens when something enters, leaves or stays in a trigger:
///
///     hedge->EnterEvent.Wire(hedge, &PhysicsTriggerEvent::LeavesOnPlayer);
class PhysicsTriggerEvent : public Component, public TriggerListener {
public:
    ColliderEvent EnterEvent, ExitEvent, StayEvent;  ///< Each with the other collider.
    bool OnlyPlayer = false;

    // What such an event can lead to.
    void LeavesOnPlayer(const Ref<Collider>& other);   ///< Leaves whirl up around the hero.
    void DestroyBuilding(const Ref<Collider>& other);  ///< If it is one.

private:
    void OnTriggerEntered(const Ref<Collider>& other) override { Raise(EnterEvent, other); }
    void OnTriggerLeft(const Ref<Collider>& other) override { Raise(ExitEvent, other); }
    void OnTriggerStayed(const Ref<Collider>& other) override { Raise(StayEvent, other); }
    void Raise(ColliderEvent& event, const Ref<Collider>& other) const;
};

}  // namespace game
