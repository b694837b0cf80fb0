/*
 * Works out from the calendar which daily gifts can be had, pays them and remembers it. Refresh
 * turns the stored first and last collected days into a day count, finds the page for it, loads
 * that page's states and marks up to two days as collectible. StateOf, HasPendingReward and
 * Collect rely on what Refresh left behind, so it has to run first.
 */
#include "game/rewards/DailyLoginReward.h"

#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/platform/Crypto.h"
#include "engine/platform/Preferences.h"
#include "game/rewards/CalendarDay.h"
#include "game/rewards/RewardBox.h"

#include <algorithm>
#include <cmath>

namespace game {

namespace {

constexpr int DefaultGenericCoins[] = {200, 250, 300, 350, 400, 500, 1200};

// Numbers are kept as Base64 of a byte for their type and four bytes for each, the lowest first.
constexpr char WholeNumbers = 1;
constexpr size_t BytesEach = 4;

void StoreNumbers(const char* key, const std::vector<int>& numbers) {
    std::string bytes(1, WholeNumbers);
    for (const int number : numbers)
        for (size_t byte = 0; byte < BytesEach; ++byte) bytes += char(uint32_t(number) >> (8 * byte) & 0xFF);
    Preferences::Set(key, Crypto::ToBase64(bytes));
}

/// Empty when something else lies there.
std::vector<int> StoredNumbers(const char* key) {
    const std::string bytes = Crypto::FromBase64(Preferences::Text(key)).value_or("");
    // An empty text has remainder 0 and is refused here, before front() would read from nothing.
    // Nine bytes leave 1 and hold two numbers.
    if (bytes.size() % BytesEach != 1 || bytes.front() != WholeNumbers) {
        Log::Error("the preferences should hold a list of numbers under ", key, " and don't; it counts as empty");
        return {};
    }
    std::vector<int> numbers(bytes.size() / BytesEach);
    for (size_t i = 0; i < numbers.size() * BytesEach; ++i) {
        uint32_t value = uint32_t(numbers[i / BytesEach]);
        // The type byte comes first, hence i + 1. Without uint8_t a byte above 127 could turn
        // negative and set the higher bits as well.
        value |= uint32_t(uint8_t(bytes[i + 1])) << (8 * (i % BytesEach));
        numbers[i / BytesEach] = int(value);
    }
    return numbers;
}

/// What is stored, else `missing`, which then is stored.
int DayOr(const char* key, int missing) {
    const std::optional<int> stored = CalendarDay::Stored(key);
    if (!stored) CalendarDay::Store(key, missing);
    return stored.value_or(missing);
}

Prize Give(const DailyReward& reward) {
    return reward.Type == DailyRewardType::Suit ? Prize::GiveSuit(reward.Suit, reward.DuplicateCoins)
                                                : Prize::GiveCredits(reward.Coins);
}

}  // namespace

DailyReward DailyReward::WithCoins(int coins) const {
    DailyReward copy = *this;
    copy.Coins = coins;
    return copy;
}

// ---- what lies on which day ----

int DailyLoginReward::GenericLength() const {
    // CycleRewards picks its source by the same rule, and the two have to agree, since PageOf
    // divides by this length. It is at least 1, as empty sources fall through to the defaults.
    if (GenericPreset && !GenericPreset->IsEmpty()) return GenericPreset->Length();
    return int(GenericCoins.empty() ? std::size(DefaultGenericCoins) : GenericCoins.size());
}

std::vector<DailyReward> DailyLoginReward::CycleRewards(int cycle) const {
    std::vector<DailyReward> rewards;
    if (GenericPreset && !GenericPreset->IsEmpty())
        rewards = GenericPreset->Rewards;
    else
        for (const int coins : GenericCoins.empty() ? std::span<const int>(DefaultGenericCoins) : GenericCoins)
            rewards.push_back({.Coins = std::max(coins, 1), .ShowGlow = coins >= BigCoinThreshold});
    // Cycle 3 with a bonus of 0.1 pays 1.3 times as much, 260 for 200; with a cap of 10 it stays
    // at double from cycle 10 on. Suits and their duplicate coins don't grow.
    const float more = 1 + GenericCycleBonus * float(std::min(cycle, std::max(GenericBonusCycleCap, 0)));
    for (DailyReward& reward : rewards)
        if (reward.Type == DailyRewardType::Coin)
            reward.Coins = std::max(1, int(std::nearbyint(float(reward.Coins) * more)));
    return rewards;
}

// Expects a day of 0 or more. Presets of 7 and 5 days and a cycle of 7 put day 20 in cycle (20 -
// 12) / 7 = 1, so page 3 starts on day 19. Missing and empty presets take no number.
DailyLoginReward::SchedulePage DailyLoginReward::PageOf(int day) const {
    int start = 0, index = 0;
    for (const std::shared_ptr<DailyRewardPreset>& preset : Presets) {
        if (!preset || preset->IsEmpty()) continue;
        if (day < start + preset->Length()) return {.Index = index, .StartDay = start, .Rewards = preset->Rewards};
        start += preset->Length();
        ++index;
    }
    const int cycle = (day - start) / GenericLength();
    return {index + cycle, start + GenericLength() * cycle, CycleRewards(cycle), true, cycle};
}

DailyReward DailyLoginReward::RewardForDay(int absoluteDay) const {
    const SchedulePage page = PageOf(std::max(absoluteDay, 0));
    return page.Rewards[size_t(std::max(absoluteDay, 0) - page.StartDay)];
}

// ---- today ----

void DailyLoginReward::Refresh() {
    _today = CalendarDay::Today();
    int first = DayOr(FIRST_DAY_KEY, _today);
    // A new player counts as having collected yesterday, which leaves a gap of 1: today's gift
    // waits, and none before it.
    _collectedDay = DayOr(COLLECTED_DAY_KEY, _today - 1);
    if (first > _today) CalendarDay::Store(FIRST_DAY_KEY, first = _today);
    // After the clock was set back, the last day that he has collected is still today.
    const int effective = std::max(_today, _collectedDay);
    _absoluteDay = effective - first;
    _page = PageOf(_absoluteDay);
    _localDay = _absoluteDay - _page.StartDay;
    LoadStates();

    _collectible = {-1, -1};
    const auto isOpen = [this](int day) { return day >= 0 && _states[size_t(day)] != int(RewardDayState::Collected); };
    // Last collected on day 105 and today 107 gives 2, so 106 and 107 can be had; a longer absence
    // opens no more. On the first day of a page yesterday's place is -1, which isOpen refuses.
    const int gap = effective - _collectedDay;
    if (gap >= 1 && isOpen(_localDay)) _collectible[0] = _localDay;
    if (gap >= 2 && isOpen(_localDay - 1)) _collectible[1] = _localDay - 1;
    OnRefreshed();
}

void DailyLoginReward::RefreshIfNewDay() {
    if (CalendarDay::Today() != _today) Refresh();
}

// States from another page are dropped. On the same page with a changed length, the days that
// remain keep theirs and new ones start as Locked.
void DailyLoginReward::LoadStates() {
    const size_t length = size_t(_page.Length());
    const bool isSamePage = Preferences::Int(PAGE_KEY, -1) == _page.Index;
    _states.clear();
    if (isSamePage && Preferences::Has(STATES_KEY)) _states = StoredNumbers(STATES_KEY);
    if (isSamePage && _states.size() == length) return;
    _states.resize(length, int(RewardDayState::Locked));
    StoreStates();
}

void DailyLoginReward::StoreStates() const {
    Preferences::Set(PAGE_KEY, _page.Index);
    StoreNumbers(STATES_KEY, _states);
}

RewardDayState DailyLoginReward::StateOf(int day) const {
    if (day < 0 || day >= int(_states.size())) return RewardDayState::Locked;
    // The range check has to come first: -1 marks an empty place in _collectible and would be
    // found here. Available and Missed are worked out on asking; Collect and LoadStates themselves
    // write only Collected and Locked.
    if (std::ranges::find(_collectible, day) != _collectible.end()) return RewardDayState::Available;
    if (_states[size_t(day)] == int(RewardDayState::Collected)) return RewardDayState::Collected;
    return day < _localDay ? RewardDayState::Missed : RewardDayState::Locked;
}

bool DailyLoginReward::HasPendingReward() const {
    return std::ranges::any_of(_collectible, [](int day) { return day >= 0; });
}

void DailyLoginReward::Collect() {
    if (!HasPendingReward()) return;
    // Emptied before anything is paid, so a second call in between finds nothing.
    const auto [today, yesterday] = std::exchange(_collectible, {-1, -1});
    for (const int day : {yesterday, today}) {
        if (day < 0) continue;
        _states[size_t(day)] = int(RewardDayState::Collected);
        StartRoutine(TellOf(day, Give(_page.Rewards[size_t(day)])));
    }
    StoreStates();
    // Uses the day that Refresh saw: if midnight has passed since, the new day's gift is still to
    // be had.
    _collectedDay = std::max(_today, _collectedDay);
    CalendarDay::Store(COLLECTED_DAY_KEY, _collectedDay);
    Preferences::Flush();
    OnCollected();
}

Routine DailyLoginReward::TellOf(int day, Prize prize) {
    if (OnDayCollected) co_await Ended(OnDayCollected(day, prize));
    // A suit that he had already comes back without Suit, so neither it nor plain coins open a
    // box.
    if (prize.Suit) RewardBox::ShowCopy(RewardPopup, SuitWonSentence, prize.Name, {}, prize.Icon);
}

bool DailyLoginReward::RewardWaitingToday() {
    // Asks the preferences alone, so it works without a component in the scene.
    const std::optional<int> collected = CalendarDay::Stored(COLLECTED_DAY_KEY);
    return !collected || CalendarDay::Today() > *collected;
}

// ---- whether it greets him ----

bool DailyLoginReward::OpensByItself() const { return AutoOpen && Preferences::Int(AUTO_OPEN_KEY, 1) == 1; }

void DailyLoginReward::SetAutoOpen(bool opens) {
    Preferences::Set(AUTO_OPEN_KEY, int(opens));
    Preferences::Flush();
}

}  // namespace game
