#pragma once
#include "engine/core/Maths.h"
#include "game/people/AISpawner.h"

namespace game {

class GenericPedestrian;

/// Fills the city with people and traffic, and sends the police after the hero. What is static does nothing while there
/// is none.
class CityAliveManager : public DispatchedBehaviour {
public:
    static Ref<CityAliveManager> Instance() { return nullptr; }  ///< None outside the game scene.

    AISpawner PedestrianSpawner, TrafficSpawner;

    int heatLevel() const { return 0; }              ///< 0..3
    bool inHeat() const { return heatLevel() > 0; }  ///< The police are after him.
    /// Level 0 ends the pursuit, 1..3 raise it, −1 leaves it and moves its zone only.
    static void SetHeatZone(Vec3 position, int level) {}
    static void ScareFlee(Vec3 from, float radius) {}
    static void FleeAllBirds() {}
    Ref<GenericPedestrian> ManualSpawnPedestrian(Vec3 position, Quat rotation, bool autoDestroy, int npcIndex,
                                                 bool skipNearFilter, bool trackHeat) {
        return nullptr;
    }
    /// Tears apart who is near, throws over who is not quite.
    static void CreateBlastWave(Vec3 from, float blastRadius, float stumbleRadius) {}
};

}  // namespace game
