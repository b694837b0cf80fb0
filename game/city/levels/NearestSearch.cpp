/*
 * Finds the smallest score or the nearest matrix in one pass, or a short list of the smallest
 * scores in rising order, always as indices.
 */
#include "game/city/levels/NearestSearch.h"

#include <algorithm>

namespace game {

namespace {

template <class T, class Score>
int Smallest(std::span<const T> all, Score score) {
    const auto found = std::ranges::min_element(all, {}, score);
    // Of equal scores the first wins; an empty input gives -1.
    return found == all.end() ? -1 : int(found - all.begin());
}

}  // namespace

int NearestSearch::GetNearestIndex(std::span<const float> scores) { return Smallest(scores, std::identity()); }

int NearestSearch::GetNearestIndex(std::span<const Mat4> matrices, Vec3 targetPosition) {
    return Smallest(matrices, [&](const Mat4& m) { return SquaredDistance(Vec3(m[3]), targetPosition); });
}

void NearestSearch::GetNearest(std::span<const float> scores, int count, std::span<int> result) {
    // A count of 0 still asks for one, and more than 5 for five. Entries of `result` beyond that
    // stay untouched, unused ones within it become -1.
    const auto wanted = result.first(std::min(size_t(std::clamp(count, 1, 5)), result.size()));
    std::ranges::fill(wanted, -1);
    size_t found = 0;
    for (int i = 0; i < int(scores.size()); ++i) {
        // Equal scores stay behind those that were there before.
        const auto place = std::ranges::find_if(wanted.first(found),
                                                [&](int other) { return scores[size_t(i)] < scores[size_t(other)]; });
        // Grows before the shift to make room for one more; once full, the shift drops the last.
        // Scores 5, 3, 4 with count 2 give indices 0, then 1 0, then 1 2.
        if (found < wanted.size()) ++found;
        if (place == wanted.end()) continue;
        std::move_backward(place, wanted.begin() + ptrdiff_t(found) - 1, wanted.begin() + ptrdiff_t(found));
        *place = i;
    }
}

}  // namespace game
