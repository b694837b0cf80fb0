#pragma once
#include "engine/render/SkinnedMeshRenderer.h"
#include "game/Game.h"

namespace game {

/// Holds some shapes of a mesh at fixed weights: a character who always frowns.
class ShapekeyOverride : public Component {
public:
    struct Entry {
        int Index = 0;
        float Value = 0;  ///< 0..100
    };

    Ref<SkinnedMeshRenderer> _renderer;  ///< None: the one beside it.
    std::vector<Entry> _overrides;
    bool _clampWeights = true;
    bool _applyEveryFrame = false;  ///< Needed where others also write them.

    Ref<SkinnedMeshRenderer> Renderer();
    void Apply();
    void SetValue(int shapeKeyIndex, float value);  ///< Of a shape that it holds already.
    void Clear();                                   ///< All to 0, until the next `Apply`.

private:
    void OnEnabled() override { Apply(); }
    void OnLateFrame() override {
        if (_applyEveryFrame) Apply();
    }
};

}  // namespace game
