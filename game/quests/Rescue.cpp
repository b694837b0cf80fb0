/*
 * Looks after markers and people for quests in which somebody is rescued. A marker is copied from
 * a template, shown or hidden on screen and map together, and destroyed through the reference that
 * holds it. A person is put into a scripted state and later handed to the city again. Nothing is
 * kept here between calls, and a missing marker or person is passed over.
 */
#include "game/quests/Rescue.h"

#include "game/foundation/control/InputManager.h"
#include "game/foundation/tables/AnimHashes.h"
#include "game/hero/VyrnController.h"
#include "game/hud/MapMarker.h"
#include "game/hud/ScreenMarker.h"
#include "game/people/AIPedestrianController.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"

namespace game {

Ref<ScreenMarker> Rescue::CopyMarker(const Ref<ScreenMarker>& marker, const Ref<SceneObject>& mission,
                                     const Ref<Transform>& target, Vec3 offset) {
    if (!marker || !target) return nullptr;
    const Ref<ScreenMarker> copy = Instantiate(marker, mission);
    copy->Object()->SetActive(true);
    GameManager::SetMarkerTarget(copy->Object(), target, offset);
    return copy;
}

void Rescue::ShowMarker(const Ref<ScreenMarker>& marker, bool shown) {
    if (!marker) return;
    marker->Visible = shown;
    if (const auto onMap = marker->Object()->Get<MapMarker>()) onMap->Visible = shown;
}

void Rescue::DestroyMarker(Ref<ScreenMarker>& marker) {
    if (marker) Destroy(marker->Object());
    // The caller's own reference is emptied, so a second call does nothing.
    marker = nullptr;
}

void Rescue::SetScriptedState(const Ref<GenericPedestrian>& person, bool on) {
    if (const auto mind = person ? person->Object()->Get<AIPedestrianController>() : nullptr) mind->SetCustomState(on);
}

void Rescue::LetGo(const Ref<GenericPedestrian>& person) {
    if (!person) return;
    // The scripted state ends before the city takes him over.
    SetScriptedState(person, false);
    if (const Ref<CityAliveManager> city = CityAliveManager::Instance()) city->ManualToAutoPedestrian(person);
}

void Rescue::RestFists() {
    constexpr float Lasts = 0.8f;  // seconds
    const Ref<SceneObject> rest = NewObject("fists rest");
    InputManager::Input()->SetDisableAttack(true, rest);  // comes back when that has gone
    Destroy(rest, Lasts);
    // The lock is about input; an attack already set in the animation is cleared here.
    if (const Ref<VyrnController> hero = VyrnController::Instance()) hero->AnimatedBody->Set(AnimHashes::Attack, 0);
}

}  // namespace game
