/*
 * Draws colours or indices from a palette, either from shuffle bags or at random.
 */
#include "game/foundation/assets/ColorHolder.h"

#include "game/foundation/helpers/RandomExtensions.h"

#include <numeric>

namespace game {

Color ColorHolder::Palette::GetShuffledColor() {
    // The bag is filled from Colors at the first draw only, and apart from the bag of indices.
    if (!_colors.isInitialized()) _colors.Initialize(Colors);
    return _colors.GetNext();
}

int ColorHolder::Palette::GetShuffledIndex() {
    if (!_indices.isInitialized()) {
        std::vector<int> all(Colors.size());
        std::iota(all.begin(), all.end(), 0);
        _indices.Initialize(std::move(all));
    }
    return _indices.GetNext();
}

Color ColorHolder::Palette::GetRandomColor() const { return RandomExtensions::GetRandom(Colors); }

}  // namespace game
