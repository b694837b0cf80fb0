#pragma once
#include "engine/animation/Animator.h"
#include "game/Game.h"

namespace game {

/// Everything that an animator is in, to be taken up by another one with the same states.
struct AnimatorSnapshot {
    struct LayerState {
        Name hash;           ///< Of the state's row.
        float normTime = 0;  ///< 0..1
        float weight = 0;
    };
    std::vector<LayerState> layers;
    std::vector<float> parameters;  ///< Of every kind, in the order of the table.
    float speed = 1;
    bool applyRootMotion = false;

    static AnimatorSnapshot Capture(const Animator& animator);
    void Apply(Animator& animator) const;
};

}  // namespace game
