#pragma once
#include "engine/timeline/Track.h"
#include "game/Game.h"

#include <functional>

namespace game {

/// What the clips of a track ask for at this moment, each by its weight.
template <class Value>
struct WeightedSum {
    Value Sum{0};
    float Weight = 0;

    template <class Clip, class Get>
    WeightedSum(std::span<ClipInput<Clip>> clips, Get get) {
        for (const ClipInput<Clip>& input : clips) {
            if (input.Weight <= 0) continue;
            Sum += std::invoke(get, input.Clip) * input.Weight;
            Weight += input.Weight;
        }
    }
    Value Mean() const { return Sum / Weight; }  ///< Only with a weight: then a clip that fades in counts whole.
};

}  // namespace game
