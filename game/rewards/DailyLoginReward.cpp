#include "game/rewards/DailyLoginReward.h"

#include "game/hero/suits/SuitData.h"
#include "game/session/progress/ProgressStore.h"

#include <algorithm>

namespace game {

bool DailyLoginReward::HasPendingReward() const {
    return std::ranges::find(_states, RewardDayState::Available) != _states.end();
}

void DailyLoginReward::Collect() {
    for (int day = 0; day < int(_states.size()); ++day) {
        if (_states[size_t(day)] != RewardDayState::Available) continue;
        _states[size_t(day)] = RewardDayState::Collected;
        Grant(Rewards[size_t(day)]);
        OnDayCollected(day);
    }
}

void DailyLoginReward::Grant(const DailyReward& reward) {
    const bool isNewSuit = reward.Type == DailyRewardType::Suit && reward.Suit && !reward.Suit->isUnlocked();
    if (isNewSuit)
        reward.Suit->Unlock();
    else
        ProgressStore::AddCredits(reward.Type == DailyRewardType::Suit ? reward.DuplicateCoins : reward.Coins);
}

}  // namespace game
