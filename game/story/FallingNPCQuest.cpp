/*
 * Drops a person from a height and keeps looking whether the hero holds him yet. The short forms
 * of Begin lead to the longest, which takes the victim, sets him in the air and puts up bar and
 * marker. From then on UpdateMe either measures the way down or hands a result to Resolve, which
 * clears the displays and tells the listeners; Cancel clears them too, but tells nobody.
 */
#include "game/story/FallingNPCQuest.h"

#include "engine/core/Random.h"
#include "engine/physics/Physics.h"
#include "game/city/WaterManager.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hud/ScreenMarker.h"
#include "game/people/GenericPedestrian.h"
#include "game/population/CityAliveManager.h"

namespace game {

void FallingNPCQuest::OnCreated() {
    if (fallScreenMarker) fallScreenMarker->Object()->SetActive(false);
}
void FallingNPCQuest::OnStarted() {
    if (AutoStart) Begin();
}

void FallingNPCQuest::Begin(Listener onFallResolved) { Begin(nullptr, Object()->Position(), onFallResolved); }
void FallingNPCQuest::Begin(Vec3 dropPosition, Listener onFallResolved) {
    Begin(nullptr, dropPosition, onFallResolved);
}

void FallingNPCQuest::Begin(const Ref<GenericPedestrian>& victim, Vec3 dropPosition, Listener onFallResolved) {
    // A call during a fall is dropped whole, its listener included.
    if (_isRunning) return;
    // Added before Take, so that the listener also hears of Lost when nobody could be taken.
    if (onFallResolved) OnFallResolved.Add(onFallResolved);
    _isRunning = true;
    if (!Take(victim)) return Resolve(FallingNPCResult::Lost);
    const Vec3 way = X0Z_Normalize(Random::Direction());
    _victim->Object()->SetPose({dropPosition + Up * dropHeight, LookRotation(way)});
    _victim->FallState(true);
    _bar.Create(questBarPrefab);
    ShowMarker(fallScreenMarker, markerOffset);
    UpdateDistance();
}

void FallingNPCQuest::UpdateMe() {
    if (!_isRunning) return;
    if (!_victim) return Resolve(FallingNPCResult::Lost);
    if (!IsInHeroesArms()) return UpdateDistance();
    // To be caught made a passer-by of him, whom he might kill with a click.
    if (const Ref<CityAliveManager> city = CityAliveManager::Instance())
        city->PedestrianSpawner.SkipAutoDestroy(_victim->Object());
    Resolve(FallingNPCResult::Caught);
}

void FallingNPCQuest::UpdateDistance() {
    constexpr float Lying = 2, Deepest = 100, Low = 70;  // metres
    const Vec3 here = _victim->Object()->Position();
    const Hit ground = Physics::CastRay(here, -Up, here.y + Deepest, GlobalAssets::GroundMask);
    // Ground 42 m below him leaves 40. Without ground the way is measured down to a height of
    // -100.
    _remainingDistance = std::max(0.f, ground ? ground.Distance - Lying : here.y + Deepest);
    const float toSea = std::max(0.f, here.y - WaterManager::WATER_LEVEL);  // its ground is no help
    _bar.ShowDistance(std::min(_remainingDistance, toSea), dropHeight, Low);
}

void FallingNPCQuest::Resolve(FallingNPCResult result) {
    // Cleared before the listeners are told, so that one of them may call Begin at once and isn't
    // turned away.
    _isRunning = false;
    ClearDisplays();
    OnFallResolved(result);
}

void FallingNPCQuest::ClearDisplays() {
    HideMarker(fallScreenMarker);
    _bar.Destroy();
}

void FallingNPCQuest::Cancel() {
    if (!_isRunning) return;
    _isRunning = false;
    _victim = nullptr;
    ClearDisplays();
}

}  // namespace game
