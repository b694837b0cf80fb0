/*
 * Colour and opacity are looked up separately, each in its own list of keys, which the constructor
 * sorts by time because the search relies on it.
 */
#include "engine/core/Gradient.h"

#include <algorithm>

namespace engine {

template <class Key>
static auto ValueAt(const std::vector<Key>& keys, float t) {
    const auto next = std::ranges::upper_bound(keys, t, {}, &Key::Time);
    // Keys must not be empty. Between keys at 0.2 and 0.6, 0.3 blends a quarter of the way.
    if (next == keys.begin()) return keys.front().Value;
    if (next == keys.end()) return keys.back().Value;
    const Key& before = next[-1];
    return Lerp(before.Value, next->Value, (t - before.Time) / (next->Time - before.Time));
}

Gradient::Gradient(std::vector<ColorKey> colors, std::vector<AlphaKey> alphas)
    : _colors(std::move(colors)), _alphas(std::move(alphas)) {
    std::ranges::stable_sort(_colors, {}, &ColorKey::Time);
    std::ranges::stable_sort(_alphas, {}, &AlphaKey::Time);
}

Color Gradient::At(float t) const {
    Color color = _colors.empty() ? White : ValueAt(_colors, t);
    if (!_alphas.empty()) color.a = ValueAt(_alphas, t);
    return color;
}

}  // namespace engine
