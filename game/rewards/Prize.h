#pragma once
#include <memory>

namespace game {

class SuitData;

/// What a reward came to when the player got it.
struct Prize {
    int Credits = 0;
    std::shared_ptr<SuitData> Suit;  ///< None: credits.

    /// As many as his purse can hold.
    static Prize GiveCredits(int amount);
    /// Credits instead when he has it already, or when there is none.
    static Prize GiveSuit(const std::shared_ptr<SuitData>& suit, int duplicateCredits);
};

}  // namespace game
