#pragma once
#include "engine/core/Event.h"
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "engine/scene/Resources.h"
#include "game/Game.h"
#include "game/rewards/Prize.h"

#include <array>
#include <vector>

namespace game {

enum class DailyRewardType { Coin, Suit };
enum class RewardDayState { Locked, Available, Collected, Missed };

struct DailyReward {
    DailyRewardType Type = DailyRewardType::Coin;
    int Coins = 100;
    std::shared_ptr<SuitData> Suit;
    int DuplicateCoins = 500;  ///< Instead of a suit that he has already.
    bool ShowGlow = false;     ///< It is worth more than on other days, and one sees that.

    DailyReward WithCoins(int coins) const;
};

/// The gifts of some days in a row.
class DailyRewardPreset : public DataAsset {
public:
    std::vector<DailyReward> Rewards;

    bool IsEmpty() const { return Rewards.empty(); }
    int Length() const { return int(Rewards.size()); }
};

/// A gift for each day since the player's first one, whether he comes or not. The days lie in pages: first those of
/// content, then cycles without end that pay a little more each time. Today's gift can be had, and yesterday's, too,
/// when it lies on the same page.
class DailyLoginReward : public Component, public OnlyOne<DailyLoginReward> {
public:
    struct SchedulePage {
        int Index = 0, StartDay = 0;
        std::vector<DailyReward> Rewards;
        bool Generic = false;
        int Cycle = 0;

        int Length() const { return int(Rewards.size()); }
    };

    std::vector<std::shared_ptr<DailyRewardPreset>> Presets;
    std::shared_ptr<DailyRewardPreset> GenericPreset;  ///< Of a cycle; without it the coins below count.
    std::vector<int> GenericCoins{200, 250, 300, 350, 400, 500, 1200};
    int BigCoinThreshold = 500;      ///< From here on they glow, and their coin is larger.
    float GenericCycleBonus = 0.1f;  ///< So much more in each cycle, as a share of the first one…
    int GenericBonusCycleCap = 10;   ///< …until this one.
    bool ContinuousDayNumbers = true;
    bool AutoOpen = true;  ///< He is greeted with what waits, unless he has turned that off.
    int AutoOpenPriority = 100;
    Ref<SceneObject> RewardPopup;  ///< A hidden `RewardBox`, which tells of suits.
    std::shared_ptr<Sentence> SuitWonSentence;

    static constexpr const char *FIRST_DAY_KEY = "DailyReward_FirstDay_v1",
                                *COLLECTED_DAY_KEY = "DailyReward_CollectedDay_v1", *PAGE_KEY = "DailyReward_Page_v1",
                                *STATES_KEY = "DailyReward_States_v1", *AUTO_OPEN_KEY = "DailyReward_AutoOpen_v1";

    void Refresh();  ///< Looks at the calendar.
    void RefreshIfNewDay();
    Event<> OnRefreshed;

    const SchedulePage& Page() const { return _page; }
    int LocalDay() const { return _localDay; }  ///< Today's place on the page.
    int NumberOf(int day) const { return day + 1 + (ContinuousDayNumbers ? _page.StartDay : 0); }
    RewardDayState StateOf(int day) const;

    bool HasPendingReward() const;
    void Collect();  ///< All that waits, yesterday's first.
    /// A day of the page. What it starts is over before a box tells what was in the parcel.
    Delegate<RoutineHandle(int, Prize)> OnDayCollected;
    Event<> OnCollected;

    int AbsoluteDay() const { return _absoluteDay; }
    bool IsGenericCycle() const { return _page.Generic; }
    int GenericCycleNumber() const { return _page.Generic ? _page.Cycle + 1 : 0; }
    int GenericLength() const;
    DailyReward RewardForDay(int absoluteDay) const;

    bool OpensByItself() const;
    void SetAutoOpen(bool opens);

    static bool RewardWaitingToday();

private:
    void OnStarted() override { Refresh(); }

    SchedulePage PageOf(int absoluteDay) const;
    std::vector<DailyReward> CycleRewards(int cycle) const;
    Routine TellOf(int day, Prize prize);
    void LoadStates();
    void StoreStates() const;

    int _today = 0, _collectedDay = 0, _absoluteDay = -1, _localDay = -1;
    SchedulePage _page;
    std::vector<int> _states;                 // a `RewardDayState` for each day of the page
    std::array<int, 2> _collectible{-1, -1};  // today and the day before
};

}  // namespace game
