/*
 * Hands the level of detail on to a single listener, and is registered with `TavroLODManager`
 * between being enabled and disabled.
 */
#include "game/city/levels/LODComponent.h"

#include "game/city/levels/TavroLODManager.h"

namespace game {

void LODComponent::SetLOD(int newLOD) {
    CurrentLOD = newLOD;
    if (OnLODChanged) OnLODChanged(newLOD);
}

void LODComponent::Tell(const Delegate<void(int)>& listener) {
    OnLODChanged = listener;
    // Below 0 no level has been set yet, and the listener first hears from `SetLOD`.
    if (*CurrentLOD >= 0) OnLODChanged(*CurrentLOD);
}

void LODComponent::OnEnabled() {
    if (TavroLODManager::Instance()) TavroLODManager::Instance()->Register(this);
}

void LODComponent::OnDisabled() {
    if (TavroLODManager::Instance()) TavroLODManager::Instance()->Unregister(this);
}

}  // namespace game
