/*
 * Goes through the chunks around a place and gives the first standing house whose box is within
 * reach, which needn't be the nearest one.
 */
#include "game/quests/HousesAround.h"

#include "game/city/grid/TavroChunksGlobal.h"
#include "game/destruction/SingleBuilding.h"

namespace game::HousesAround {

Ref<SingleBuilding> At(Vec3 place, float radius, const SceneObject* except) {
    for (const Int2& cell : TavroChunksGlobal::GetChunksInRing(place, 0, 1, false)) {
        const Ref<SingleChunk> chunk = TavroChunksGlobal::GetChunkAt(cell);
        if (!chunk) continue;
        for (const Ref<SingleBuilding>& house : chunk->BuildingsData) {
            if (!house || house->isDestroyed() || house->Object() == except) continue;
            // In the house's own frame its box is upright, so clamping gives the nearest point; a
            // place inside has distance 0.
            const Vec3 at = house->Object()->ToLocal(place);
            const Vec3 nearest = glm::clamp(at, house->localBounds.Min(), house->localBounds.Max());
            if (Distance(at, nearest) < radius) return house;
        }
    }
    return nullptr;
}

}  // namespace game::HousesAround
