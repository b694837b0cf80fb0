#pragma once
#include "game/foundation/tables/GameConstants.h"
#include "game/language/Sentence.h"

namespace engine {
struct Sprite;
}

namespace game {

class MessageBoxData;
class SuitTemplate;

/// One of the hero's outfits. Whether the player has it is kept in the preferences, under the asset's name.
class SuitData : public DataAsset {
public:
    std::shared_ptr<Sentence> Name, Description;
    std::shared_ptr<const Sprite> Icon;
    Ref<SuitTemplate> Template;
    bool UnlockByDefault = false;
    bool CustomUnlock = false;                      ///< Not for sale: a reward.
    std::shared_ptr<MessageBoxData> UnlockMessage;  ///< How to get it.
    int Credits = 100;
    bool TryUsingAds = false;  ///< It may be worn for a while after an ad.

    std::string SaveKey() const { return GameConstants::UNLOCKED_PREFIX + DataAsset::Name; }
    bool HasCape() const;
    bool IsPurchasable() const { return !UnlockByDefault && !CustomUnlock; }
    bool isUnlocked() const;
    bool CanAfford() const;

    void Unlock();
    bool Purchase();  ///< False: he has it, it is not for sale, or too few credits.
};

}  // namespace game
