/*
 * Keeps chosen kinds of city life out of a place by registering itself with their spawners, which
 * then ask Contains about each spot. Registration waits for the start, is undone on disabling and
 * is repeated on enabling again.
 */
#include "game/population/AIRuntimeRadius.h"

#include "engine/core/Log.h"
#include "game/population/CityAliveManager.h"
#include "game/population/ZoneInstance.h"

namespace game {

bool AIRuntimeRadius::Contains(Vec3 position) const {
    return Global || ZoneInstance::IsWithin(position, Object()->Position(), Radius, _2DMode);
}

void AIRuntimeRadius::OnEnabled() {
    // An enabling before the start is passed over; OnStarted registers then.
    if (_started) RegisterWithSpawners();
}
void AIRuntimeRadius::OnStarted() {
    _started = true;
    RegisterWithSpawners();
}
void AIRuntimeRadius::OnDisabled() { UnregisterFromSpawners(); }

void AIRuntimeRadius::RegisterWithSpawners() {
    // Without a city the flag stays false, so a later enabling tries again.
    if (_registered) return;
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    if (!city) {
        Log::Error(Object()->Name, " keeps nobody away: the scene has no CityAliveManager");
        return;
    }
    const std::pair<SpawnBlockFlags::Flag, AISpawner*> kinds[] = {
        {SpawnBlockFlags::Pedestrians, &city->PedestrianSpawner},
        {SpawnBlockFlags::LandVehicle, &city->TrafficSpawner},
        {SpawnBlockFlags::AirVehicle, &city->AirTrafficSpawner},
        {SpawnBlockFlags::WaterVehicle, &city->WaterTrafficSpawner},
        {SpawnBlockFlags::Birds, &city->BirdsSpawner},
        {SpawnBlockFlags::SpaceVehicle, &city->SpaceTrafficSpawner}};
    _spawners.clear();
    for (const auto& [flag, spawner] : kinds)
        if (Has(flag)) _spawners.push_back(spawner);
    for (const Ref<AISpawner>& spawner : _spawners) {
        // Registered before the clearing, so that the place is already closed when it empties. The
        // clearing is repeated at each new enabling.
        spawner->RegisterExclusion(this);
        if (ClearOnStart) spawner->RemoveSpawnsInsideRadius(this);
    }
    _registered = true;
}

void AIRuntimeRadius::UnregisterFromSpawners() {
    // A spawner may be gone before the zone is, so each reference is tested.
    for (const Ref<AISpawner>& spawner : _spawners)
        if (spawner) spawner->UnRegisterExclusion(this);
    _spawners.clear();
    _registered = false;
}

}  // namespace game
