/*
 * Turns the reward ranges of a difficulty into the numbers of one incident. Both ways in end in
 * the same draw; they differ in how the ranges are found, by the kind of quest or directly for the
 * chase.
 */
#include "game/quests/SideQuestDifficultyData.h"

namespace game {

static SideQuestDifficultyData::RolledRewards Draw(const SideQuestDifficultyData::Earnings& earnings) {
    constexpr int Most = std::numeric_limits<int>::max();
    SideQuestDifficultyData::RolledRewards rewards;
    // Both ends can be drawn, so {400, 490} gives 400 to 490, and a result below zero counts as 0.
    rewards.Credits = RangeRoll::Roll(earnings.RandomCredits, 0, Most);
    rewards.Reputation = RangeRoll::Roll(earnings.RandomReputation, 0, Most);
    rewards.FailedReputation = RangeRoll::Roll(earnings.RandomFaliedReputation, 0, Most);
    return rewards;
}

bool SideQuestDifficultyData::TryRollRewards(SideQuestType quest, RolledRewards& rewards) const {
    rewards = {};
    const Earnings* earnings = nullptr;
    switch (quest) {
        case SideQuestType::Crime: earnings = &Crime.Earns; break;
        case SideQuestType::StuckBetween: earnings = &StuckBetween.Earns; break;
        case SideQuestType::WaterRescue: earnings = &SwimRescue.Earns; break;
        case SideQuestType::BuildingFire: earnings = &BuildingFire.Earns; break;
        case SideQuestType::PlaneFall: earnings = &PlaneFall.Earns; break;
        case SideQuestType::Meteor: earnings = &Meteor.Earns; break;
    }
    if (earnings) rewards = Draw(*earnings);
    return earnings;
}

// The chase is no SideQuestType, so no case above could lead to it.
SideQuestDifficultyData::RolledRewards SideQuestDifficultyData::RollChaseRewards() const { return Draw(Chase.Earns); }

}  // namespace game
