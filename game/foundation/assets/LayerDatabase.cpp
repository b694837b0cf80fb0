/*
 * Keeps the masks in one map for the whole program, which RebuildCache fills from the entries. The
 * static lookups read that map and load nothing, so Instance has to run before them.
 */
#include "game/foundation/assets/LayerDatabase.h"

#include "engine/core/Log.h"

#include <map>

namespace game {

namespace {

std::map<std::string, LayerMask, std::less<>> Masks;

}  // namespace

std::shared_ptr<LayerDatabase> LayerDatabase::Instance() {
    static std::shared_ptr<LayerDatabase> instance;
    // A failed load leaves the instance empty, so the next call tries again.
    if (!instance && (instance = Resources::Load<LayerDatabase>(Path))) instance->RebuildCache();
    return instance;
}

void LayerDatabase::RebuildCache() {
    Masks.clear();
    for (const LayerEntry& entry : entries)
        if (!entry.ID.empty()) Masks[entry.ID] = entry.Mask;
}

bool LayerDatabase::isAvailable(std::string_view id) { return Masks.contains(id); }

LayerMask LayerDatabase::GetMask(std::string_view id) {
    const auto found = Masks.find(id);
    if (found != Masks.end()) return found->second;
    if (!id.empty()) Log::Warning("there is no mask of layers \"", id, '"');
    return 0;
}

}  // namespace game
