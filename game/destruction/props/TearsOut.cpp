/*
 * Swaps a standing prop for the object that the hero then holds, spawned at the offset `Stands`
 * from the prop's pose.
 */
#include "game/destruction/props/TearsOut.h"

#include "game/city/grid/ChunkCollector.h"
#include "game/destruction/GoreManager.h"
#include "game/destruction/PropDestruction.h"
#include "game/foundation/assets/SelectorSpawner.h"

namespace game {

Ref<SceneObject> TearsOut::TearOut() const {
    const Pose here = Object()->Pose();
    const Ref<PropDestruction> prop = Object()->Get<PropDestruction>();
    // A generic prop is an object that can be destroyed; another one is culled as a static entity
    // at its place. If that fails, nothing is told or spawned.
    if (prop->GenericMode)
        Destroy(Object());
    else if (!ChunkCollector::Cull_StaticRendererEntity(here.Position, prop->staticEntityType))
        return nullptr;
    prop->TellOfEnd(here.Position, here.Rotation);
    GoreManager::SmokeImpact(here.Position + Up * 0.3f);
    return SelectorSpawner::SpawnSelector(InHands, {here.ToWorld(Stands.Position), here.Rotation * Stands.Rotation});
}

}  // namespace game
