#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/language/Sentence.h"

#include <vector>

namespace game {

class SuitData;

enum class DailyRewardType { Coin, Suit };
enum class RewardDayState { Locked, Available, Collected, Missed };

struct DailyReward {
    DailyRewardType Type = DailyRewardType::Coin;
    int Coins = 100;
    std::shared_ptr<SuitData> Suit;
    int DuplicateCoins = 500;        ///< Instead of a suit that he has already.
    std::shared_ptr<Sentence> From;  ///< Who left it, and what for.
};

/// A row of gifts, one for each day. Today's can be had, and yesterday's, too.
class DailyLoginReward : public Component, public OnlyOne<DailyLoginReward> {
public:
    std::vector<DailyReward> Rewards;  ///< Of the row that shows.
    int LocalDay = 0;                  ///< Today's place in it.

    RewardDayState StateOf(int day) const { return _states[size_t(day)]; }
    bool HasPendingReward() const;
    /// What waits: yesterday's first.
    void Collect();
    Event<int> OnDayCollected;  ///< A day of the row.

    void SetStates(std::vector<RewardDayState> states) { _states = std::move(states); }

private:
    void Grant(const DailyReward& reward);

    std::vector<RewardDayState> _states;
};

}  // namespace game
