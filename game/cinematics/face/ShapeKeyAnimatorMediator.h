#pragma once
#include "engine/render/SkinnedMeshRenderer.h"
#include "game/Game.h"

#include <array>
#include <span>

namespace game {

/// Lets clips and sequences move a face that may be exchanged: they set up to 32 weights, and a table says which shape
/// of the present face each of them means.
class ShapeKeyAnimatorMediator : public Component {
public:
    static constexpr int MaxWeights = 32;
    using WeightArray = std::array<float, MaxWeights>;

    Ref<SkinnedMeshRenderer> Face;
    std::vector<int> shapeKeys;    ///< For each weight a shape of the face; −1: none.
    float weightMultiplier = 100;  ///< Shapes run from 0 to 100, weights from 0 to 1.
    bool clampWeights = true;
    WeightArray Weights{};  ///< What the animation wants.

    int Count() const { return std::min(int(shapeKeys.size()), MaxWeights); }
    float GetWeight(int index) const { return index >= 0 && index < MaxWeights ? Weights[size_t(index)] : 0; }
    void SetWeight(int index, float value) {
        if (index >= 0 && index < MaxWeights) Weights[size_t(index)] = value;
    }
    void ResetWeights();
    void SetRenderer(Ref<SkinnedMeshRenderer> renderer);
    int GetShapeKey(int index) const;  ///< −1 outside the table.
    std::string GetShapeKeyName(int index) const;

    /// A sequence wants these instead, `blend` (0..1) of the way.
    void SetTimelineOverride(std::span<const float> weights, float blend);
    void ClearTimelineOverride() { _isOverridden = false; }

    void Apply();  ///< Runs by itself after animation.

private:
    void OnLateFrame() override { Apply(); }

    WeightArray _override{};
    float _overrideBlend = 0;
    bool _isOverridden = false;
};

}  // namespace game
