#pragma once
#include "engine/core/Maths.h"
#include "game/people/AISpawner.h"
#include "game/population/CityProfiles.h"

namespace game {

/// Fills the city with people and traffic, and sends the police after the hero. What is static does nothing while there
/// is none.
class CityAliveManager : public DispatchedBehaviour {
public:
    static Ref<CityAliveManager> Instance() { return nullptr; }  ///< None outside the game scene.

    AISpawner PedestrianSpawner, TrafficSpawner;

    static void APPLY_POPULATION_Profile(const CITY_POPULATION_PROFILE& profile) {}
    static void APPLY_VEHICLE_Profile(const CITY_TRAFFIC_PROFILE& profile) {}

    int heatLevel() const { return 0; }              ///< 0..3
    bool inHeat() const { return heatLevel() > 0; }  ///< The police are after him.
    /// Level 0 ends the pursuit, 1..3 raise it, −1 leaves it and moves its zone only.
    static void SetHeatZone(Vec3 position, int level) {}
    static void ScareFlee(Vec3 from, float radius) {}
    /// Tears apart who is near, throws over who is not quite.
    static void CreateBlastWave(Vec3 from, float blastRadius, float stumbleRadius) {}
};

}  // namespace game
