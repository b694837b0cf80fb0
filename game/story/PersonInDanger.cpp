/*
 * Keeps hold of the one person a quest is about and offers what such quests share: getting him,
 * seeing whether the hero holds him, pointing a marker at him. Take has to succeed first, since
 * ShowMarker uses _victim without asking whether he is there; IsInHeroesArms and HideMarker work
 * without him.
 */
#include "game/story/PersonInDanger.h"

#include "engine/core/Log.h"
#include "game/hero/VyrnController.h"
#include "game/hud/ScreenMarker.h"
#include "game/people/GenericPedestrian.h"
#include "game/population/RuntimeManualSpawner.h"
#include "game/session/GameManager.h"

namespace game {

bool PersonInDanger::Take(Ref<GenericPedestrian> victim) {
    if (!victim && victimSpawner) {
        // Somebody whom the spawner has already made is used again, so a second call doesn't make
        // another.
        if (!victimSpawner->SpawnedObject()) victimSpawner->Spawn();
        const Ref<SceneObject> made = victimSpawner->SpawnedObject();
        victim = made ? made->Get<GenericPedestrian>() : nullptr;
        _victimFromSpawner = bool(victim);
    }
    _victim = victim;
    if (!victim) Log::Error("nobody is in danger at ", Object()->Name);
    return bool(victim);
}

bool PersonInDanger::IsInHeroesArms() const {
    const Ref<GameManager> game = GameManager::Instance();
    const Ref<VyrnController> hero = game ? game->VyrnController : nullptr;
    return hero && _victim && hero->Lifting.CurrentLiftingPed == _victim;
}

void PersonInDanger::ShowMarker(const Ref<ScreenMarker>& marker, Vec3 offset) const {
    if (!marker) return;
    marker->Object()->SetActive(true);
    GameManager::SetMarkerTarget(marker->Object(), _victim->Object(), offset);
}

void PersonInDanger::HideMarker(const Ref<ScreenMarker>& marker) const {
    if (!marker) return;
    marker->Object()->SetActive(false);
    marker->SetTarget(nullptr);
}

void PersonInDanger::OnDestroyed() {
    _bar.Destroy();
    // Only somebody from the spawner goes with the quest; a person who was handed in is left
    // alone.
    if (_victimFromSpawner && victimSpawner && victimSpawner->SpawnedObject()) victimSpawner->Despawn();
}

}  // namespace game
