/*
 * Enters a promotion in the popup queue by chance and shows a random one when its turn comes.
 * VariablePass keeps the flag that stops further ones and the ids already shown, so that fresh
 * ones are preferred.
 */
#include "game/menus/CrossPromotion.h"

#include "engine/core/Random.h"
#include "game/menus/MenuPopupQueue.h"
#include "game/session/progress/VariablePass.h"

#include <algorithm>

namespace game {

void CrossPromotion::OnStarted() {
    if (VariablePass::OTHER_PROMOTION_SHOWN || PickPromotion() < 0) return;
    // A chance of 0.3 goes on only for values above 0.7, and a chance of 0 never does.
    if (Random::Value() <= 1 - Clamp01(OtherPromotionChance)) return;
    // The queue calls these functions later, when this object may be gone, so they hold a
    // reference that can be tested.
    const Ref<CrossPromotion> self(this);
    MenuPopupQueue::Enqueue(
        {.Id = "promotion",
         .Priority = OtherPromotionPriority,
         .CanShow = [self] { return self && !VariablePass::OTHER_PROMOTION_SHOWN && self->PickPromotion() >= 0; },
         .Show = [self] { self->ShowOtherPromotion(); },
         .IsBusy = [self] { return self && self->IsPromotionShowing(); }});
}

int CrossPromotion::PickPromotion() const {
    const std::vector<std::string> shown = VariablePass::PromotionCycle();
    std::vector<int> valid, fresh;
    for (int i = 0; i < int(OtherPromotions.size()); ++i) {
        if (!OtherPromotions[size_t(i)].Valid()) continue;
        valid.push_back(i);
        if (std::ranges::find(shown, OtherPromotions[size_t(i)].Id) == shown.end()) fresh.push_back(i);
    }
    // With 0 and 2 valid and 2 already shown, only 0 is left to choose. Once all valid ones were
    // shown, any of them may come again.
    const std::vector<int>& choice = fresh.empty() ? valid : fresh;
    return choice.empty() ? -1 : choice[size_t(Random::Range(0, int(choice.size())))];
}

void CrossPromotion::ShowOtherPromotion() {
    // Picked anew, since what was valid when it was queued may no longer be.
    const int pick = PickPromotion();
    if (IsPromotionShowing() || pick < 0) return;
    _shown = pick;
    VariablePass::OTHER_PROMOTION_SHOWN = true;
    VariablePass::MarkPromotionShown(OtherPromotions[size_t(pick)].Id,
                                     int(std::ranges::count_if(OtherPromotions, &OtherPromotion::Valid)));
    OtherPromotions[size_t(pick)].Show();
}

}  // namespace game
