/*
 * Filters the given list down to its unlocked entries and draws from a shuffle bag that is
 * refilled when their number changes.
 */
#include "game/session/catalogue/UnlockedInteractionPool.h"

namespace game {

std::shared_ptr<VyrnInteractionData> UnlockedInteractionPool::GetNext(
    std::span<const std::shared_ptr<VyrnInteractionData>> interactions) {
    std::vector<std::shared_ptr<VyrnInteractionData>> unlocked;
    for (const auto& interaction : interactions)
        if (interaction && interaction->isUnlocked()) unlocked.push_back(interaction);
    if (unlocked.empty()) return nullptr;
    // Refilling at each call would forget what has been drawn already. The count starts at -1, so
    // the first list with something unlocked fills the bag.
    if (const int count = int(unlocked.size()); count != _count) {
        _count = count;
        _bag.Initialize(std::move(unlocked));
    }
    return _bag.GetNext();
}

}  // namespace game
