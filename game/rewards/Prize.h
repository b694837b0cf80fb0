#pragma once
#include <memory>

namespace engine {
struct Sprite;
}

namespace game {

class Sentence;
class SuitData;

/// What a reward came to when the player got it.
struct Prize {
    int Credits = 0;
    std::shared_ptr<SuitData> Suit;  ///< None: credits.

    // What a box shows and says of it, where that isn't so many credits.
    std::shared_ptr<const engine::Sprite> Icon;
    std::shared_ptr<Sentence> Name;

    /// As many as his purse can hold.
    static Prize GiveCredits(int amount);
    /// Credits instead when he has it already, or when there is none.
    static Prize GiveSuit(const std::shared_ptr<SuitData>& suit, int duplicateCredits);
};

}  // namespace game
