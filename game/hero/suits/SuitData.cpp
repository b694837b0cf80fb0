/*
 * Tells whether the player has a suit and sells it for credits; a suit unlocked by default needs
 * no entry in the preferences.
 */
#include "game/hero/suits/SuitData.h"

#include "game/foundation/helpers/PrefsBool.h"
#include "game/hero/suits/SuitTemplate.h"
#include "game/session/progress/ProgressStore.h"
#include "game/session/progress/VyrnAnalytics.h"

namespace game {

bool SuitData::HasCape() const { return Template && Template->HasCape(); }
bool SuitData::isUnlocked() const { return UnlockByDefault || PrefsBool::Get(SaveKey()); }
bool SuitData::CanAfford() const { return Credits < 1 || ProgressStore::CanSpend(Credits); }

void SuitData::Unlock() {
    if (UnlockByDefault) return;
    PrefsBool::Set(SaveKey(), true);
    Preferences::Flush();
}

bool SuitData::Purchase() {
    if (isUnlocked() || !IsPurchasable()) return false;
    // The credits go first, so a refused payment leaves the suit locked. A price of 0 skips the
    // payment and still unlocks.
    if (Credits > 0 && !ProgressStore::SpendCredits(Credits)) return false;
    VyrnAnalytics::CreditsSpent(Credits, VyrnAnalytics::ItemSuit, DataAsset::Name);
    Unlock();
    return true;
}

}  // namespace game
