#pragma once
#include "game/traffic/GenericVehicleVisual.h"

namespace game {

/// The body of a plane, helicopter or airship.
class AirWheeler : public GenericVehicleVisual {
public:
    bool ConfirmCrash = false;  ///< It goes down.
};

}  // namespace game
