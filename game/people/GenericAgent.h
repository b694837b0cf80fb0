#pragma once
#include "engine/core/Delegate.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace engine {
class NavAgent;
}

namespace game {

class VyrnCombatTarget;
class VyrnController;

/// Anybody who walks on his own and whom the hero can fight: people, drones, golems. Sits beside his `NavAgent`.
class GenericAgent : public DispatchedBehaviour {
public:
    Ref<NavAgent> Agent;             ///< Both are found when he is created.
    Ref<game::VyrnController> Vyrn;  ///< The hero.
    Ref<VyrnCombatTarget> TargetCombat;
    Delegate<void(Ref<GenericAgent>)> CallOnDisable;  ///< Whenever he is switched off, also for good.

    bool isAttackingMe() const;  ///< The hero's blow of the moment is meant for him.
    bool isStopped() const;      ///< He has arrived, or goes nowhere.
    void ResetDestination();
    bool CanWalk() const;  ///< He is switched on and stands on the ground.

protected:
    void OnCreated() override;
    void OnDisabled() override;
};

}  // namespace game
