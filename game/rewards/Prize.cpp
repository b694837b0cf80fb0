/*
 * Pays rewards into the player's progress and reports what really arrived, so that the caller can
 * show it.
 */
#include "game/rewards/Prize.h"

#include "engine/core/Log.h"
#include "game/hero/suits/SuitData.h"
#include "game/session/progress/ProgressStore.h"

#include <algorithm>
#include <limits>

namespace game {

Prize Prize::GiveCredits(int amount) {
    // With room for 50 more, 100 pays 50; a negative amount pays 0.
    const int fits = std::clamp(amount, 0, std::numeric_limits<int>::max() - ProgressStore::Credits());
    ProgressStore::AddCredits(fits);
    return {.Credits = fits};
}

Prize Prize::GiveSuit(const std::shared_ptr<SuitData>& suit, int duplicateCredits) {
    if (!suit) Log::Warning("a reward should be a suit and names none; the player gets credits");
    if (!suit) return GiveCredits(duplicateCredits);
    // Suit stays empty here, by which callers tell a new suit from a repeated one.
    if (suit->isUnlocked()) return {.Credits = GiveCredits(duplicateCredits).Credits, .Icon = suit->Icon};
    suit->Unlock();
    return {.Suit = suit, .Icon = suit->Icon, .Name = suit->Name};
}

}  // namespace game
