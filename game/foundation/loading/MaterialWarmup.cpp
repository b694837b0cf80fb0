/*
 * Prepares the materials of a scene over several frames and remembers the finished sets by scene
 * name. A set is loaded from the resources, its listed passes are warmed within a time budget, and
 * it is then kept until released. The combined routine builds the scene at the same time, but
 * holds back its activation until the warming is over.
 */
#include "game/foundation/loading/MaterialWarmup.h"

#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/render/Drawing.h"
#include "engine/scene/Scene.h"
#include "game/foundation/loading/SceneMaterialSet.h"
#include "game/foundation/loading/Stopwatch.h"

#include <algorithm>
#include <map>

namespace game {

constexpr float LeastBudgetMs = 0.5f;
constexpr float ProgressWhenBuilt = 0.9f;  // of a scene that waits for its leave to begin

// The shared pointers keep the warmed sets alive until they are released. The transparent
// comparison allows a search by string_view without making a string.
static std::map<std::string, std::shared_ptr<SceneMaterialSet>, std::less<>>& WarmSets() {
    static std::map<std::string, std::shared_ptr<SceneMaterialSet>, std::less<>> sets;
    return sets;
}

std::string MaterialWarmup::PathOf(std::string_view sceneName) { return Concat(ResourceFolder, "/", sceneName); }

bool MaterialWarmup::IsWarm(std::string_view sceneName) { return WarmSets().contains(sceneName); }

void MaterialWarmup::Release(std::string_view sceneName) {
    if (const auto found = WarmSets().find(sceneName); found != WarmSets().end()) WarmSets().erase(found);
}

void MaterialWarmup::ReleaseAll() { WarmSets().clear(); }

static void WarmUp(const SceneMaterialSet& set, size_t index) {
    const std::shared_ptr<Material>& material = set.Materials[index];
    if (!material || !material->Shader()) return;
    // An exception skips the remaining passes of this material, and the next material still gets
    // its turn.
    try {
        for (int pass = 0; pass < material->PassCount(); ++pass)
            if (set.WarmsPass(int(index), pass)) Drawing::WarmUp(*material, pass);
    } catch (const std::exception& error) {
        Log::Warning("cannot draw the material ", material->Name, " in advance: ", error.what());
    }
}

Routine MaterialWarmup::WarmSet(std::shared_ptr<SceneMaterialSet> set, Progress onProgress, float budgetMs) {
    if (!set || set->Materials.empty()) {
        if (onProgress) onProgress(1);
        co_return;
    }
    const size_t count = set->Materials.size();
    for (size_t next = 0; next < count;) {
        const Stopwatch watch;
        // At least one material is warmed in each frame, even if it alone exceeds the budget;
        // otherwise the loop might never end.
        do WarmUp(*set, next++);
        while (next < count && watch.Milliseconds() < std::max(budgetMs, LeastBudgetMs));
        if (onProgress) onProgress(float(next) / float(count));
        co_await NextFrame();
    }
    // The set counts as warm from here on, so a routine stopped earlier leaves no entry. WarmScene
    // looks it up by the scene name it was given, which must therefore equal this one.
    if (!set->SceneName.empty()) WarmSets()[set->SceneName] = set;
}

Routine MaterialWarmup::WarmScene(std::string sceneName, Progress onProgress, float budgetMs) {
    if (IsWarm(sceneName)) {
        if (onProgress) onProgress(1);
        co_return;
    }
    const auto request = Resources::LoadLater<SceneMaterialSet>(PathOf(sceneName));
    co_await Done(request);
    if (!request.Asset()) Log::Warning("no list of materials for the scene ", sceneName);
    co_await WarmSet(request.Asset(), onProgress, budgetMs);
}

Routine MaterialWarmup::LoadSceneWithWarmup(std::string sceneName, Progress onProgress, float budgetMs) {
    SceneLoad scene = Scene::LoadInSlices(sceneName);
    if (!scene.Exists()) {
        Log::Error("there is no scene ", sceneName);
        co_return;
    }
    // Must come before the first wait, or the scene could begin before its materials are warm.
    scene.AllowActivation(false);
    // Each half counts equally: with half of the materials warm and the scene at 0.45 of 0.9, the
    // share is 0.25 + 0.25 = 0.5.
    const Progress report = [scene, onProgress](float warm) {
        if (onProgress) onProgress(Clamp01(0.5f * warm + 0.5f * Clamp01(scene.Progress() / ProgressWhenBuilt)));
    };

    const auto request = Resources::LoadLater<SceneMaterialSet>(PathOf(sceneName));
    while (!request.IsDone()) {
        report(0);
        co_await NextFrame();
    }
    if (!request.Asset()) Log::Warning("no list of materials for the scene ", sceneName);
    co_await WarmSet(request.Asset(), report, budgetMs);
    // The materials may be done first; the share then climbs from 0.5 or more with the scene
    // alone.
    while (scene.Progress() < ProgressWhenBuilt) {
        report(1);
        co_await NextFrame();
    }
    if (onProgress) onProgress(1);
    scene.AllowActivation(true);
    co_await Done(scene);
}

}  // namespace game
