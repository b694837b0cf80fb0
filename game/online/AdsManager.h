#pragma once
#include "engine/platform/services/Ads.h"
#include "game/Game.h"

namespace game {

/// Brings advertising, and keeps it within bounds.
class AdsManager {
public:
    /// Whether ads may know the player. It may be told before or after they are there.
    static void SetConsent(bool granted) { Ads::Get().SetConsent(granted); }
};

}  // namespace game
