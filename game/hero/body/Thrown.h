#pragma once
#include "engine/animation/Animator.h"
#include "game/foundation/tables/AnimHashes.h"

namespace game {

/// A blow throws the hero about: until that clip ends his body is its alone, he neither aims nor looks anywhere.
inline bool IsThrown(const Animator& hero) {
    const auto throws = [](const StateInfo& clip) {
        return clip.Name == AnimHashes::HitFly || clip.Name == AnimHashes::Push_Back_Ground ||
               clip.Name == AnimHashes::Push_Back_Air;
    };
    const StateInfo next = hero.Next(AnimatorLayers::Attack);
    return throws(next) || (!next.Name && throws(hero.Current(AnimatorLayers::Attack)));
}

}  // namespace game
