#pragma once
// Random picks from lists and enumerations, and moving things about in a list.
#include "engine/core/Enum.h"
#include "engine/core/Random.h"
#include "game/Game.h"

#include <algorithm>
#include <span>
#include <vector>

namespace game::RandomExtensions {

/// From a generator of its own; `max` itself never comes.
inline float Range(RandomSource& random, float min, float max) { return min + (max - min) * float(random.Share()); }

/// The type's zero for an empty list.
template <class T>
T GetRandom(const std::vector<T>& list) {
    return list.empty() ? T{} : list[size_t(Random::Range(0, int(list.size())))];
}
/// Another one than at `lastIndex`, where the new place is kept.
template <class T>
T GetRandom(const std::vector<T>& list, int& lastIndex) {
    if (list.size() < 2) return GetRandom(list);
    int index = lastIndex;
    while (index == lastIndex) index = Random::Range(0, int(list.size()));
    return list[size_t(lastIndex = index)];
}

/// Any other value of an enumeration; the same if it has only this one.
template <Enumeration E>
E RandomExcept(E value) {
    std::vector<E> others(EnumValues<E>().begin(), EnumValues<E>().end());
    std::erase(others, value);
    return others.empty() ? value : GetRandom(others);
}
/// After the last comes the first.
template <Enumeration E>
E Next(E value) {
    const std::span<const E> values = EnumValues<E>();
    const auto found = std::ranges::find(values, value);
    return found == values.end() || found + 1 == values.end() ? values.front() : found[1];
}

/// Lets the item at `oldIndex` end exactly at `newIndex`. Nothing for a place that there is not.
template <class T>
void Move(std::vector<T>& list, int oldIndex, int newIndex) {
    const int count = int(list.size());
    if (oldIndex < 0 || newIndex < 0 || oldIndex >= count || newIndex >= count) return;
    const auto from = list.begin() + oldIndex, to = list.begin() + newIndex;
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
}
/// Puts an item before what stands at `newIndex`. Nothing when the list lacks it.
template <class T>
void MoveItem(std::vector<T>& list, const T& item, int newIndex) {
    const int oldIndex = int(std::ranges::find(list, item) - list.begin());
    Move(list, oldIndex, newIndex > oldIndex ? newIndex - 1 : newIndex);
}

}  // namespace game::RandomExtensions
