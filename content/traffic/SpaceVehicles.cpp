/*
 * Makes the space craft once, at the first call of SpaceCraft(), and keeps them. Each row becomes
 * a template with a box for every storey, a kinematic body that forces do not push, and a
 * SpaceWheeler with the speed and distance of that row.
 */
#include "content/traffic/Traffic.h"
#include "content/traffic/VehicleTemplate.h"
#include "game/foundation/scenery/AutoRotMove.h"
#include "game/traffic/SpaceWheeler.h"

namespace content {

static Fleet MakeAll() {
    constexpr float SeenFrom = 2000;
    struct SpaceKind {
        const char* Design;
        float Speed, Apart;  // m/s, metres
        int Share;
    };
    Fleet fleet;
    for (const SpaceKind& kind :
         {SpaceKind{"space liner", 16, 80, 1}, {"space hauler", 12, 60, 2}, {"space courier", 34, 30, 4}}) {
        const VehicleTemplate t(*FindVehicle(kind.Design), SeenFrom);
        t.AddStoreys(6);
        t.AddBody(1e6f, (t.Low + t.High) / 2.f)->IsKinematic = true;
        const auto craft = t.Object->Add<game::SpaceWheeler>();
        craft->FloatingSpeed = kind.Speed;
        craft->TurnSpeed = 1;
        craft->ArrivalDistance = 15;
        craft->MinimumSeparation = kind.Apart;
        // Three times the distance it keeps: 240 m for the 80 m of the liner.
        craft->AvoidanceDetectionRadius = 3 * kind.Apart;
        if (const auto ring = t.Part("ring")) ring->Add<game::AutoRotMove>()->Degree = {0, 0, 12};
        fleet.Add(t.Object, kind.Share);
    }
    return fleet;
}

const Fleet& SpaceCraft() {
    static const Fleet fleet = MakeAll();
    return fleet;
}

}  // namespace content
