#pragma once
#include "content/people/Pedestrian.h"
#include "content/people/Townsfolk.h"
#include "game/population/CityAliveManager.h"

namespace game {

/// Nobody comes but whom a test puts there.
inline Ref<CityAliveManager> MakeQuietCity(const Ref<SceneObject>& life) {
    life->SetActive(false);
    const auto city = life->Add<CityAliveManager>();
    city->SetEnabled(false);  // no spawners
    city->PedestrainZones = NewObject("people", life)->Add<AISpawnerZone>();
    city->PedestrainZones->Presets = content::Townsfolk::Everybody().Figures;
    city->PedestrainZones->PresetIndices = {3};
    city->Pursuit.HeatZone = NewObject("zone", life)->Add<ZoneInstance>();
    city->Pedestrain_Controller = content::PedestrianTemplate();
    life->SetActive(true);
    city->PedestrianSpawner.MaxSpawn = 0;  // nobody brings anybody along
    return city;
}

}  // namespace game
