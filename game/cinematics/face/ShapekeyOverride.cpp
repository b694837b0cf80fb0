/*
 * Writes a list of fixed weights to a renderer, which is looked up on the same object when none is
 * set and then remembered.
 */
#include "game/cinematics/face/ShapekeyOverride.h"

#include <algorithm>

namespace game {

Ref<SkinnedMeshRenderer> ShapekeyOverride::Renderer() {
    if (!_renderer) _renderer = Object()->Get<SkinnedMeshRenderer>();
    return _renderer;
}

void ShapekeyOverride::Apply() {
    const Ref<SkinnedMeshRenderer> renderer = Renderer();
    if (!renderer) return;
    for (const Entry& entry : _overrides)
        renderer->SetBlendWeight(entry.Index, _clampWeights ? std::clamp(entry.Value, 0.f, 100.f) : entry.Value);
}

// Changes each entry with that index; an index that isn't listed adds nothing.
void ShapekeyOverride::SetValue(int shapeKeyIndex, float value) {
    for (Entry& entry : _overrides)
        if (entry.Index == shapeKeyIndex) entry.Value = value;
    Apply();
}

// The entries keep their values, so `Apply` can bring them back.
void ShapekeyOverride::Clear() {
    const Ref<SkinnedMeshRenderer> renderer = Renderer();
    if (!renderer) return;
    for (const Entry& entry : _overrides) renderer->SetBlendWeight(entry.Index, 0);
}

}  // namespace game
