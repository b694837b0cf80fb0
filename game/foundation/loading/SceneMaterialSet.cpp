/*
 * Answers which passes of a material need warming and how many materials a scene has in the index.
 */
#include "game/foundation/loading/SceneMaterialSet.h"

#include <algorithm>

namespace game {

bool SceneMaterialSet::WarmsPass(int index, int pass) const {
    constexpr int Bits = 31;  // later passes are always drawn
    const bool isListed = WarmPassMasks.size() == Materials.size() && index >= 0 && size_t(index) < Materials.size();
    // A mask of 5 picks passes 0 and 2. Without one mask for each material, every pass is warmed.
    return !isListed || pass < 0 || pass >= Bits || WarmPassMasks[size_t(index)] >> pass & 1;
}

int MaterialWarmupIndex::CountFor(std::string_view sceneName) const {
    const auto found = std::ranges::find(Scenes, sceneName, &Entry::SceneName);
    return sceneName.empty() || found == Scenes.end() ? -1 : found->MaterialCount;
}

}  // namespace game
