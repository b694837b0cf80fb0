/*
 * Answers for anybody who walks whether he can walk, has arrived, or is the one whom the hero
 * attacks.
 */
#include "game/people/GenericAgent.h"

#include "engine/navigation/NavAgent.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/session/GameManager.h"

namespace game {

void GenericAgent::OnCreated() {
    if (GameManager::IsInitiated()) Vyrn = GameManager::Instance()->VyrnController;
    Agent = Object()->Get<NavAgent>();
}
void GenericAgent::OnDisabled() {
    if (CallOnDisable) CallOnDisable(this);
}

bool GenericAgent::isAttackingMe() const {
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    return hero && hero->isAttacking && TargetCombat && hero->LastCombatTarget == TargetCombat;
}

bool GenericAgent::CanWalk() const { return Agent && Agent->IsActiveAndEnabled() && Agent->IsOnMesh(); }

// Who can't walk counts as stopped. Near his goal he must also have lost his path or be slower
// than 0.1 m/s; squares are compared, which saves the root.
bool GenericAgent::isStopped() const {
    constexpr float Rests = 0.1f;  // m/s
    if (!CanWalk()) return true;
    if (Agent->IsPathPending() || Agent->RemainingDistance() > Agent->StoppingDistance) return false;
    return !Agent->HasPath() || SquaredLength(Agent->Velocity()) <= Rests * Rests;
}

// Does nothing while he is off the mesh.
void GenericAgent::ResetDestination() {
    if (CanWalk()) Agent->DropPath();
}

}  // namespace game
