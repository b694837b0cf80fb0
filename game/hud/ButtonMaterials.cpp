/*
 * Hands out one copy per button material and keeps the opacity of those copies the same, without
 * touching the source materials.
 */
#include "game/hud/ButtonMaterials.h"

#include "engine/core/Maths.h"
#include "engine/render/Material.h"

#include <algorithm>

namespace game {

static const PropertyId Opacity = "Opacity";

std::shared_ptr<Material> ButtonMaterials::CopyOf(const std::shared_ptr<Material>& source) {
    if (!source || source->Shader() != engine::Shader::Find(Shader)) return source;
    // A copy that comes back in is recognised as well, so no copy of a copy is made.
    const auto known =
        std::ranges::find_if(_copies, [&](const Copy& copy) { return copy.Source == source || copy.Worn == source; });
    if (known != _copies.end()) return known->Worn;
    const std::shared_ptr<Material> copy = source->Copy();
    copy->Set(Opacity, _opacity);
    _copies.push_back({source, copy});
    return copy;
}

std::shared_ptr<Material> ButtonMaterials::SourceOf(const std::shared_ptr<Material>& copy) const {
    const auto known = std::ranges::find(_copies, copy, &Copy::Worn);
    return known == _copies.end() ? copy : known->Source;
}

void ButtonMaterials::SetOpacity(float opacity) {
    // A nearly equal value is dropped and not even stored.
    if (Approximately(opacity, _opacity)) return;
    _opacity = opacity;
    for (const Copy& copy : _copies) copy.Worn->Set(Opacity, opacity);
}

}  // namespace game
