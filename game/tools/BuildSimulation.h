#pragma once

namespace game {

class BuildSimulation {
public:
    /// The game runs by itself, not inside an editor that starts single scenes.
    static bool IsBuildBehaviour() { return true; }
};

}  // namespace game
