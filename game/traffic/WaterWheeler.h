#pragma once
#include "game/traffic/GenericVehicleVisual.h"

namespace game {

class GenericPedestrian;

/// The body of a boat, with its wake and, if it has a seat, somebody who steers it. Without him it drifts.
class WaterWheeler : public GenericVehicleVisual {
public:
    Ref<SceneObject> LOD0, LOD1;  ///< From close by and from afar.
    bool NoController = false;    ///< Nobody steers.
    Ref<Transform> WaterWake;     ///< Stays on the surface.
    Ref<Transform> PedPoint;      ///< The seat, named like the clip of who sits there; may be none.

    void ManageLOD(int lod);
    void OnNPCLift();  ///< The hero has taken the driver, or he is gone.

protected:
    void OnStarted() override;
    void UpdateMe() override;
    void OnDestroyed() override;

private:
    Ref<GenericPedestrian> driver;
};

}  // namespace game
