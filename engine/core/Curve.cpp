#include "engine/core/Curve.h"

#include <algorithm>
#include <cmath>

namespace engine {

using Key = Curve::Key;

static float Slope(const Key& from, const Key& to) {
    return to.Time > from.Time ? (to.Value - from.Value) / (to.Time - from.Time) : 0;
}

/// Flat at peaks and valleys; elsewhere between the slopes of both sides and at most three times the flatter one,
/// which is the steepest that stays between the keys.
static float SmoothSlope(float before, float after) {
    if (before * after <= 0) return 0;
    const float steepest = 3 * std::min(std::abs(before), std::abs(after));
    return std::copysign(std::min(std::abs(before + after) / 2, steepest), before);
}

Curve::Curve(std::vector<Key> keys) : _keys(std::move(keys)) {
    std::ranges::stable_sort(_keys, {}, &Key::Time);
    for (size_t i = 0; i < _keys.size(); ++i) {
        Key& key = _keys[i];
        const bool first = i == 0, last = i + 1 == _keys.size();
        const float before = first ? 0 : Slope(_keys[i - 1], key);
        const float after = last ? 0 : Slope(key, _keys[i + 1]);
        const float smooth = first ? after : last ? before : SmoothSlope(before, after);
        if (std::isnan(key.In)) key.In = smooth;
        if (std::isnan(key.Out)) key.Out = smooth;
    }
}

Curve Curve::Linear(float startTime, float startValue, float endTime, float endValue) {
    return {{startTime, startValue}, {endTime, endValue}};
}
Curve Curve::EaseInOut(float startTime, float startValue, float endTime, float endValue) {
    return {{startTime, startValue, 0, 0}, {endTime, endValue, 0, 0}};
}

float Curve::At(float time) const {
    if (_keys.empty()) return 0;
    const auto next = std::ranges::upper_bound(_keys, time, {}, &Key::Time);
    if (next == _keys.begin()) return _keys.front().Value;
    if (next == _keys.end()) return std::isnan(time) ? _keys.front().Value : _keys.back().Value;

    const Key &a = next[-1], &b = *next;
    if (std::isinf(a.Out) || std::isinf(b.In)) return a.Value;
    const float length = b.Time - a.Time;
    const float t = (time - a.Time) / length, left = 1 - t;
    // The cubic between two points with a slope at each.
    return a.Value + t * t * (3 - 2 * t) * (b.Value - a.Value) + length * t * left * (left * a.Out - t * b.In);
}

}  // namespace engine
