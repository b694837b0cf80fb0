#pragma once
#include "engine/core/Maths.h"

#include <cmath>

namespace engine {

/// Where gravity and drag lead after any time: the exact way, so that a long frame ends where many short ones do.
struct Flight {
    Flight(Vec3 fall, float drag, float seconds) : _fall(fall), _seconds(seconds) {
        if (drag * seconds < 1e-4f) return;
        _kept = std::exp(-drag * seconds);
        _way = (1 - _kept) / drag;
        _final = fall / drag;
        _hasDrag = true;
    }
    void Move(Vec3& place, Vec3& velocity) const {
        if (_hasDrag) {
            place += _final * _seconds + (velocity - _final) * _way;
            velocity = _final + (velocity - _final) * _kept;
        } else {
            place += (velocity + _fall * (_seconds / 2)) * _seconds;
            velocity += _fall * _seconds;
        }
    }

private:
    Vec3 _fall, _final{0};
    float _seconds, _kept = 1, _way = 0;
    bool _hasDrag = false;
};

}  // namespace engine
