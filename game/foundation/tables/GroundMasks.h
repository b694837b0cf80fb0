#pragma once
#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "game/foundation/tables/Layers.h"

namespace game {

/// Kinds of ground on the navigation mesh.
struct NavAreaKinds {
    enum Kind : int { Road = 0, Pavement = 1 };
};

struct GroundMasks {
    static constexpr LayerMask GroundMask = 1u << Layers::Ground;

    struct NavAreaMasks {
        static constexpr NavAreas PavementMask = 1u << NavAreaKinds::Pavement;
    };
};

}  // namespace game
