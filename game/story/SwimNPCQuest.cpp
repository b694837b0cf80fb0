/*
 * Runs a rescue from the water: Begin puts the person in place, UpdateMe watches him frame by
 * frame, and Resolve ends it as picked, lost or timed out. Cancel is the other way out. Both clear
 * the marker and the time bar, and UpdateMe does nothing once _isRunning is off.
 */
#include "game/story/SwimNPCQuest.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "game/city/WaterManager.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/PedestrianAnimHashes.h"
#include "game/hud/ScreenMarker.h"
#include "game/people/GenericPedestrian.h"
#include "game/population/CityAliveManager.h"

namespace game {

void SwimNPCQuest::OnCreated() {
    if (swimScreenMarker) swimScreenMarker->Object()->SetActive(false);
}
void SwimNPCQuest::OnStarted() {
    if (AutoStart) Begin();
}

void SwimNPCQuest::Begin(Listener onSwimResolved) { Begin(nullptr, Object()->Position(), onSwimResolved); }
void SwimNPCQuest::Begin(Vec3 swimPosition, Listener onSwimResolved) { Begin(nullptr, swimPosition, onSwimResolved); }

void SwimNPCQuest::Begin(const Ref<GenericPedestrian>& victim, Vec3 swimPosition, Listener onSwimResolved) {
    // A call while it runs is ignored, and its listener isn't added either.
    if (_isRunning) return;
    if (onSwimResolved) OnSwimResolved.Add(onSwimResolved);
    _isRunning = true;
    // The listener has been added by now, so he hears of Lost even when nobody can be found.
    if (!Take(victim)) return Resolve(SwimNPCResult::Lost);
    if (snapToWaterLevel) swimPosition.y = WaterManager::WATER_LEVEL;
    const Vec3 way = X0Z_Normalize(Random::Direction());
    _victim->Object()->SetPose({swimPosition, LookRotation(way)});
    _victim->PlayInOverrideLayer(PedestrianAnimHashes::StruggleSwim, 0.1f, 0);
    ShowMarker(swimScreenMarker, markerOffset);
    _remainingTime = useTimer ? timerDuration : 0;
    if (useTimer) _bar.Create(timerBarPrefab);
    RefreshTimerBar();
}

void SwimNPCQuest::UpdateMe() {
    if (!_isRunning) return;
    if (useTimer) {
        _remainingTime = std::max(0.f, _remainingTime - Time::Delta());
        RefreshTimerBar();
        // Time is judged before the arms: whoever is picked up in the very frame in which it runs
        // out counts as TimedOut.
        if (_remainingTime <= 0) return Resolve(SwimNPCResult::TimedOut);
    }
    if (!_victim) return Resolve(SwimNPCResult::Lost);
    if (IsInHeroesArms()) Resolve(SwimNPCResult::Picked);
}

void SwimNPCQuest::RefreshTimerBar() { _bar.ShowTime(_remainingTime, timerDuration); }

void SwimNPCQuest::Resolve(SwimNPCResult result) {
    _isRunning = false;
    ClearDisplays();
    // Told last, when the quest is idle again, so that a listener may call Begin at once.
    OnSwimResolved(result);
}

void SwimNPCQuest::ClearDisplays() {
    HideMarker(swimScreenMarker);
    _bar.Destroy();
}

void SwimNPCQuest::Cancel() {
    if (!_isRunning) return;
    _isRunning = false;
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    // Somebody from the spawner isn't handed to the city, for OnDestroyed still despawns him.
    if (_victim && !_victimFromSpawner && city) city->ManualToAutoPedestrian(_victim);
    _victim = nullptr;
    ClearDisplays();
}

}  // namespace game
