/*
 * Hands out copies of the listed materials, made at the first request and again when the list's
 * size no longer matches.
 */
#include "game/sky/TavroMaterials.h"

#include "engine/core/Log.h"

namespace game {

std::span<const std::shared_ptr<Material>> TavroMaterials::Materials() {
    if (materials.empty()) Log::Warning("no materials to copy in ", Name);
    if (_instancedMaterials.size() == materials.size()) return _instancedMaterials;
    _instancedMaterials.clear();
    for (const std::shared_ptr<Material>& source : materials) {
        // Empty entries stay empty, so an index means the same in both lists.
        _instancedMaterials.push_back(source ? source->Copy() : nullptr);
        if (source) _instancedMaterials.back()->Name += " (own)";
    }
    return _instancedMaterials;
}

}  // namespace game
