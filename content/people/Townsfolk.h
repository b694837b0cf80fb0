#pragma once
#include "engine/scene/SceneObject.h"

#include <vector>

namespace content {

/// Everybody whom one can meet in the streets, as figures to put below a pedestrian: see
/// `game::AIPedestrianController::RandomizeOutfit`, which dyes their clothes anew each time.
struct Townsfolk {
    std::vector<engine::Ref<engine::SceneObject>> Figures;
    std::vector<int> Citizens, Women, Men, Swat, Thugs, Researchers, Doctors;  ///< Numbers of figures.
    int Olm = 0;  ///< The story's doctor; nobody looks like him.

    /// Made once a run; some 30 ms each.
    static const Townsfolk& Everybody();
    static bool MakeNext();  ///< One of them, for whoever can't wait for all. False: all are there.
};

}  // namespace content
