/*
 * Counts visits to the play screen in the preferences and lets that count choose which ad, if one,
 * is shown.
 */
#include "game/menus/play/PlayScreenAds.h"

#include "engine/platform/Preferences.h"
#include "game/online/ads/AdsManager.h"
#include "game/online/ads/TavroAdUnit.h"

#include <algorithm>

namespace game {

void PlayScreenAds::MaybeShowPlayScreenAd() {
    // With 3 free entries, stored counts 0 to 2 give a negative number, 3 and 4 a short ad, 5 a
    // long one.
    const int entries = Preferences::Int(ENTRIES_KEY), paid = entries - std::max(PlayScreenAdGraceEntries, 0);
    Preferences::Set(ENTRIES_KEY, entries + 1);
    Preferences::Flush();
    if (paid < 0) return;
    const bool isLong = paid % 3 == 2 && PlayScreenRewardedAd && PlayScreenRewardedAd->IsReady();
    if (isLong && !AdsManager::AdsRemoved())
        PlayScreenRewardedAd->ShowRewardedAd(PlayScreenAdPlacement);
    else if (PlayScreenInterstitialAd)
        PlayScreenInterstitialAd->TryShow(PlayScreenAdPlacement);
}

}  // namespace game
