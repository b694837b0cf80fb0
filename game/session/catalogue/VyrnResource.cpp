/*
 * Loads the catalogue and answers what the player has chosen from it. Choices are kept in the
 * preferences as places in a list and checked against the present lists when read: projectile and
 * suit move to the nearest entry, while an interaction that is gone or locked falls back to the
 * random choice. GetInteraction turns that choice into an entry, and draws from a pool when no
 * particular one is selected.
 */
#include "game/session/catalogue/VyrnResource.h"

#include "engine/platform/Preferences.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/session/catalogue/VyrnProjectile.h"
#include "game/session/progress/ProgressStore.h"

#include <algorithm>

namespace game {

namespace {

const char* SelectionKey(bool good) {
    return good ? GameConstants::SELECTED_GOOD_INTERACTION : GameConstants::SELECTED_EVIL_INTERACTION;
}

/// None for a place that there is not.
std::shared_ptr<VyrnInteractionData> UnlockedAt(VyrnResource::InteractionList list, int index) {
    if (index < 0 || index >= int(list.size())) return nullptr;
    const std::shared_ptr<VyrnInteractionData>& interaction = list[size_t(index)];
    return interaction && interaction->isUnlocked() ? interaction : nullptr;
}

/// The stored number may come from elsewhere, or from a version that had more.
template <class T>
std::shared_ptr<T> Nearest(const std::vector<std::shared_ptr<T>>& list, int index) {
    // With 4 entries, 9 gives entry 3 and -2 gives entry 0. An empty list must be caught first, as
    // clamp needs an upper bound that is not below the lower.
    return list.empty() ? nullptr : list[size_t(std::clamp(index, 0, int(list.size()) - 1))];
}

}  // namespace

Ref<VyrnResource> VyrnResource::Data() {
    static Ref<VyrnResource> data;
    // A load that finds nothing leaves this empty, so the next call tries again.
    if (!data) data = Resources::Load<VyrnResource>(Path).get();
    return data;
}

std::shared_ptr<VyrnProjectile> VyrnResource::SavedProjectiles() {
    return Nearest(Data()->Projectiles, Preferences::Int(GameConstants::SELECTED_PROJECTILE));
}

std::shared_ptr<SuitData> VyrnResource::SavedSuit() { return Nearest(Data()->AllSuits, ProgressStore::SelectedSuit()); }

// ---- what the hero does with people ----

VyrnResource::InteractionList VyrnResource::Interactions(bool good) {
    return good ? Data()->GoodInteraction : Data()->EvilInteraction;
}

bool VyrnResource::HasUnlockedInteraction(bool good) {
    return std::ranges::any_of(Interactions(good), [](const auto& one) { return one && one->isUnlocked(); });
}

int VyrnResource::SelectedInteraction(bool good) {
    int selected = Preferences::Int(SelectionKey(good), GameConstants::RANDOM_INTERACTION);
    // Only numbers from 0 up are looked up as entries. The fallback is stored too, so an
    // interaction that is unlocked again later does not come back as the selection.
    if (selected >= 0 && !UnlockedAt(Interactions(good), selected)) {
        selected = GameConstants::RANDOM_INTERACTION;
        SetSelectedInteraction(good, selected);
    }
    // NO_INTERACTION is returned but not stored, so the stored choice counts again as soon as
    // something is unlocked.
    return HasUnlockedInteraction(good) ? selected : GameConstants::NO_INTERACTION;
}

void VyrnResource::SetSelectedInteraction(bool good, int index) { Preferences::Set(SelectionKey(good), index); }

std::shared_ptr<VyrnInteractionData> VyrnResource::GetInteraction(bool good) {
    const InteractionList list = Interactions(good);
    if (auto selected = UnlockedAt(list, SelectedInteraction(good))) return selected;
    // A pool notices a new list only by its count, so good and evil must not share one.
    return (good ? Data()->_goodPool : Data()->_evilPool).GetNext(list);
}

}  // namespace game
