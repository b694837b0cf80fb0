#pragma once
#include "engine/physics/Touch.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

class VyrnCombatTarget;

/// A vehicle that the hero has thrown or punched away: whom it meets on its way takes a heavy blow, once.
class ThrownWeight : public Component, public ContactListener, public TriggerListener {
public:
    float Damage = 120;

private:
    void OnPhysicsStep() override;  // buildings far away are not solid by themselves
    void OnContactBegan(const engine::Contact& contact) override;
    void OnTriggerEntered(const Ref<engine::Collider>& other) override;  // swarms have no bodies
    void Strike(const Ref<engine::Collider>& other, Vec3 velocity);

    std::vector<Ref<VyrnCombatTarget>> _struck;
};

}  // namespace game
