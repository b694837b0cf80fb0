#pragma once
#include "game/foundation/assets/LayerDatabase.h"
#include "game/hero/VyrnState.h"

namespace game {

/// What happens when the flying hero meets something: he breaks through it, or slams into it.
class Vyrn_Interaction : public Part {
public:
    LayerSelector FlightCheckMask{"FlightFront"};
    float FrontSurfaceCheckDistance = 2, FrontSurfaceCheckRadius = 0.5f;  ///< Metres ahead of him.

    void Initialize(Ref<VyrnController> controller) {}
    void UpdateState(VyrnState::State state) {}
    void SetCutsceneMode(bool on) {}

    /// Does his force to what was hit. False: it doesn't mind.
    bool EnvironmentDamage(const Hit& hit, bool buildingHole) { return false; }
    /// Opens a tunnel and puts him at its beginning.
    bool MakeBuidlingHole_FromVyrn(Ref<SingleBuilding> building, Vec3 from, Vec3 normal) { return false; }
    void DoWallHit(const Hit& hit, bool crack) {}
};

}  // namespace game
