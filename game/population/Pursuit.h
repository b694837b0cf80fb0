#pragma once
#include "engine/core/Maths.h"
#include "engine/core/RoutineHandle.h"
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
    int HeatLevel = 0;    ///< 0..3
    int OutcryAfter = 0;  ///< Crimes after which the police come without a call; 0: they need one.

    /// Level 0 ends the pursuit, 1..3 raise it, −1 leaves it and moves its zone only.
    void SetHeatzone(Vec3 position, int level);
    void TryIncreasingHeat(Vec3 from);  ///< A crime was done there.
    /// The hero did something there that counts as so many crimes; what people see doesn't stay secret.
    static void Report(Vec3 from, int crimes);
    static void ReportDamage(Vec3 from);  ///< He broke something: one more crime, if they are after him anyway.

    void HeatTick(bool immediate);  ///< Once a second; `immediate`: whom they sent is gone at once.
    void SpawnSwatCopter(Vec3 from);
    void EscapeHeat();  ///< He got away.
    void Drop();        ///< At once, and nobody is left of it.

    bool IsOfficer(const Ref<SceneObject>& person) const;

private:
    CityAliveManager& City() const;
    void ShowHeat();
    Routine Outcry();
    float WorthOfCopterPlace(Vec3 place) const;
    void CallOffWhoIsFar(Vec3 hero);
    void CallOff(bool immediate);

    float escapeDeadline = 0;  // game time
    bool flyLimitApplied = false;
    RoutineHandle _outcry;
    Vec3 lastCrimePosition{0};
};

}  // namespace game
