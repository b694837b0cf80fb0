#pragma once
#include "engine/core/Maths.h"
#include "game/population/ZoneInstance.h"

#include <vector>

namespace game {

class CityAliveManager;

/// Who hunts the hero. His crimes are counted and reported; the police want him more and more, and look for him in a
/// zone, with helicopters and officers. He escapes by staying out of it. Belongs to the `CityAliveManager`.
class Pursuit : public Part {
public:
    Ref<ZoneInstance> HeatZone;
    std::vector<Ref<SceneObject>> HeatVehicles, HeatNPCs;
    int HeatLevel = 0;  ///< 0..3

    /// Level 0 ends the pursuit, 1..3 raise it, −1 leaves it and moves its zone only.
    void SetHeatzone(Vec3 position, int level);
    /// The hero killed or maimed somebody there. The first few are forgiven, as long as nobody calls the police.
    void TryIncreasingHeat(Vec3 from);
    static void Report(Vec3 from);  ///< The same, wherever the police may be.

    void HeatTick(bool immediate);  ///< Once a second; `immediate`: whom they sent is gone at once.
    void SpawnSwatCopter(Vec3 from);
    void EscapeHeat();  ///< He got away.
    void Drop();        ///< At once, and nobody is left of it.

    bool IsOfficer(const Ref<SceneObject>& person) const;

private:
    CityAliveManager& City() const;
    void ShowHeat();
    float WorthOfCopterPlace(Vec3 place) const;
    void CallOffWhoIsFar(Vec3 hero);
    void CallOff(bool immediate);

    float escapeDeadline = 0;  // game time
    bool flyLimitApplied = false;
    Vec3 lastCrimePosition{0};
};

}  // namespace game
