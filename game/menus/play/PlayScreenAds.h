#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"

#include <string>

namespace game {

class TavroInterstitialAd;
class TavroRewardedAd;

/// Short films on the way to the play screen: none the first few times, then two short ones and a long one in turn.
class PlayScreenAds : public Component, public OnlyOne<PlayScreenAds> {
public:
    Ref<TavroInterstitialAd> PlayScreenInterstitialAd;
    Ref<TavroRewardedAd> PlayScreenRewardedAd;
    static constexpr const char* Placement = "play";
    std::string PlayScreenAdPlacement = Placement;
    int PlayScreenAdGraceEntries = 3;  ///< So often there is none.

    static constexpr const char* ENTRIES_KEY = "PLAY_SCREEN_ENTRIES";

    void MaybeShowPlayScreenAd();  ///< The player has opened the play screen.
};

}  // namespace game
