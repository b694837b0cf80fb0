#pragma once
#include "engine/animation/Animator.h"
#include "game/foundation/tables/AnimHashes.h"

namespace game {

/// What the hero's animator is in, read once at the beginning of his frame: all his abilities see the same.
/// `_C` is a layer's current state, `_N` the one that it changes to.
struct AnimatorStateSnapshot {
    StateInfo Base_C, Base_N;
    StateInfo Air_C, Air_N;
    StateInfo Attack_C, Attack_N;
    StateInfo BothArms_C;

    void UpdateStateInfo(const Animator& animator) {
        Base_C = animator.Current(AnimatorLayers::Base);
        Base_N = animator.Next(AnimatorLayers::Base);
        Air_C = animator.Current(AnimatorLayers::Air);
        Air_N = animator.Next(AnimatorLayers::Air);
        Attack_C = animator.Current(AnimatorLayers::Attack);
        Attack_N = animator.Next(AnimatorLayers::Attack);
        BothArms_C = animator.Current(AnimatorLayers::BothArms);
    }
};

}  // namespace game
