/*
 * Passes the game time to each registered pool once a frame, and lets pools come and go meanwhile.
 */
#include "game/foundation/pooling/GlobalPoolManager.h"

#include "engine/core/Time.h"
#include "game/foundation/helpers/KeptAcrossScenes.h"

#include <algorithm>

namespace game {

Ref<GlobalPoolManager> GlobalPoolManager::Instance() { return KeptAcrossScenes<GlobalPoolManager>("Pools"); }

Ref<GlobalPoolManager> GlobalPoolManager::Existing() { return OnlyOne::Instance(); }

/// What a pool switches off may make others come or go.
void GlobalPoolManager::Unregister(ITimedPool* pool) {
    // Leaves a gap instead of erasing, so that the places in a running `OnFrame` loop don't shift;
    // the gaps are removed after it.
    std::ranges::replace(_pools, pool, static_cast<ITimedPool*>(nullptr));
}

void GlobalPoolManager::OnFrame() {
    for (size_t i = 0; i < _pools.size(); ++i)
        if (_pools[i]) _pools[i]->Tick(Time::Now());
    std::erase(_pools, nullptr);
}

}  // namespace game
