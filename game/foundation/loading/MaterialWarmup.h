#pragma once
#include "engine/core/RoutineHandle.h"
#include "game/Game.h"

#include <functional>
#include <memory>
#include <string>

namespace game {

class SceneMaterialSet;

/// Draws each material of a scene once, unseen, while a loading screen shows: the first draw of a material may take a
/// tenth of a second. It takes some milliseconds in each frame. Whoever calls a routine runs it.
class MaterialWarmup {
public:
    static constexpr const char* ResourceFolder = "MaterialWarmup";
    static constexpr float DefaultBudgetMs = 4;
    using Progress = std::function<void(float share)>;

    /// Where the set of a scene lies.
    static std::string PathOf(std::string_view sceneName);
    static bool IsWarm(std::string_view sceneName);

    static Routine WarmSet(std::shared_ptr<SceneMaterialSet> set, Progress onProgress = {},
                           float budgetMs = DefaultBudgetMs);
    /// Nothing to do when it is warm already.
    static Routine WarmScene(std::string sceneName, Progress onProgress = {}, float budgetMs = DefaultBudgetMs);
    /// Builds the scene meanwhile, and lets it begin when both are done.
    static Routine LoadSceneWithWarmup(std::string sceneName, Progress onProgress = {},
                                       float budgetMs = DefaultBudgetMs);

    static void Release(std::string_view sceneName);  ///< It may be warmed again.
    static void ReleaseAll();
};

}  // namespace game
