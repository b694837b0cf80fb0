/*
 * Keeps the one table of building materials; a failed load is logged and tried again at the next
 * call.
 */
#include "game/foundation/assets/MaterialHolder.h"

#include "engine/core/Log.h"

namespace game {

Ref<MaterialHolder> MaterialHolder::Instance() {
    static Ref<MaterialHolder> instance;
    if (!instance) instance = Resources::Load<MaterialHolder>(Path).get();
    if (!instance) Log::Error("no materials for buildings at ", Path);
    return instance;
}

}  // namespace game
