#pragma once

namespace game {

/// Whether the game starts as players get it, or scene by scene inside an editor.
class BuildSimulation {
public:
    static constexpr const char* EditorPrefKey = "Vantrel_SimulateBuild";  ///< An editor keeps its switch there.

    static bool IsSimulatingBuild() { return false; }
    static bool IsBuildBehaviour() { return true; }
};

}  // namespace game
