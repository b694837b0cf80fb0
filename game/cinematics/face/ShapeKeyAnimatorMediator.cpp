/*
 * Writes the weights to the shapes that the table names, mixing in a sequence's override on the
 * way. `Weights` itself is not changed by the override, so clearing that flag lets the animation
 * show again at the next `Apply`.
 */
#include "game/cinematics/face/ShapeKeyAnimatorMediator.h"

#include <algorithm>

namespace game {

void ShapeKeyAnimatorMediator::ResetWeights() {
    Weights.fill(0);
    Apply();
}

void ShapeKeyAnimatorMediator::SetRenderer(Ref<SkinnedMeshRenderer> renderer) {
    Face = renderer;
    Apply();
}

int ShapeKeyAnimatorMediator::GetShapeKey(int index) const {
    return index >= 0 && index < int(shapeKeys.size()) ? shapeKeys[size_t(index)] : -1;
}

std::string ShapeKeyAnimatorMediator::GetShapeKeyName(int index) const {
    const int shape = GetShapeKey(index);
    if (!Face || !Face->Mesh || shape < 0 || shape >= int(Face->Mesh->Data().BlendShapes.size())) return "(no shape)";
    return Face->Mesh->Data().BlendShapes[size_t(shape)].Name;
}

void ShapeKeyAnimatorMediator::SetTimelineOverride(std::span<const float> weights, float blend) {
    // A longer span is cut at 32; a shorter one leaves the entries behind it as they were.
    std::ranges::copy(weights.first(std::min<size_t>(weights.size(), MaxWeights)), _override.begin());
    _overrideBlend = Clamp01(blend);
    _isOverridden = true;
}

void ShapeKeyAnimatorMediator::Apply() {
    if (!Face || !Face->Mesh) return;
    for (int i = 0; i < Count(); ++i) {
        float weight = Weights[size_t(i)];
        // With a weight of 0.2, an override of 0.8 and a blend of 0.5 this gives 0.5, which the
        // default multiplier turns into 50.
        if (_isOverridden) weight += _overrideBlend * (_override[size_t(i)] - weight);
        weight *= weightMultiplier;
        Face->SetBlendWeight(shapeKeys[size_t(i)], clampWeights ? std::clamp(weight, 0.f, 100.f) : weight);
    }
}

}  // namespace game
