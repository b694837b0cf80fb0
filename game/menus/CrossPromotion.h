#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <functional>
#include <string>
#include <vector>

namespace game {

/// Tells the player of something else in the menu, in every other run and at most once in it. All that there is to tell
/// has its turn before anything comes again.
class CrossPromotion : public Component {
public:
    struct OtherPromotion {
        std::string Id;
        std::function<bool()> CanShow;  ///< None: always.
        std::function<void()> Show;
        std::function<bool()> IsBusy;  ///< It is still open.

        bool Valid() const { return !Id.empty() && Show && (!CanShow || CanShow()); }
    };
    std::vector<OtherPromotion> OtherPromotions;
    float OtherPromotionChance = 0.5f;
    int OtherPromotionPriority = -10;  ///< Among greetings.

    void ShowOtherPromotion();
    bool IsPromotionShowing() const { return _shown >= 0 && OtherPromotions[size_t(_shown)].IsBusy(); }

private:
    void OnStarted() override;
    int PickPromotion() const;  ///< −1: there is none.

    int _shown = -1;
};

}  // namespace game
