#include "game/destruction/props/TearsOut.h"

#include "game/city/grid/ChunkCollector.h"
#include "game/destruction/GoreManager.h"
#include "game/destruction/PropDestruction.h"
#include "game/foundation/assets/SelectorSpawner.h"

namespace game {

Ref<SceneObject> TearsOut::TearOut() const {
    const Pose here = Object()->Pose();
    const StaticRendererType kind = Object()->Get<PropDestruction>()->staticEntityType;
    if (!ChunkCollector::Cull_StaticRendererEntity(here.Position, kind)) return nullptr;
    GoreManager::SmokeImpact(here.Position + Up * 0.3f);
    return SelectorSpawner::SpawnSelector(InHands, here);
}

}  // namespace game
