#pragma once
#include "engine/core/Random.h"
#include "game/Game.h"

namespace game {

/// Answers yes from its `Limit`th question on, each time with a chance; then it begins to count anew.
class LimitedTrigger {
public:
    int Limit = 1;
    float RandomChance = 1;  ///< 0..1

    LimitedTrigger() = default;
    LimitedTrigger(int limit, float chance) : Limit(limit), RandomChance(Clamp01(chance)) {}

    bool TryTrigger() {
        if (++_callCount < Limit || Random::Value() > RandomChance) return false;
        Reset();
        return true;
    }
    void Reset() { _callCount = 0; }

private:
    int _callCount = 0;
};

}  // namespace game
