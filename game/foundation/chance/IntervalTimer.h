#pragma once
#include "game/Game.h"

#include <cmath>

namespace game {

/// Answers yes once for each interval that has passed; a step longer than several of them counts once.
class IntervalTimer {
public:
    float Interval = 1;  ///< Seconds; 0: every time.

    IntervalTimer() = default;
    explicit IntervalTimer(float interval) : Interval(interval) {}

    bool Check(float step) {
        _elapsed += step;
        if (_elapsed < Interval) return false;
        _elapsed = Interval > 0 ? std::fmod(_elapsed, Interval) : 0;
        return true;
    }
    void Reset() { _elapsed = 0; }

private:
    float _elapsed = 0;  // seconds
};

}  // namespace game
