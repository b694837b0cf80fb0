#include "game/quests/SideQuestDifficultyData.h"

namespace game {

bool SideQuestDifficultyData::TryRollRewards(SideQuestType quest, RolledRewards& rewards) const {
    const Earnings* earnings = quest == SideQuestType::BuildingFire ? &BuildingFire.Earns
                               : quest == SideQuestType::PlaneFall  ? &PlaneFall.Earns
                                                                    : nullptr;
    rewards = {};
    if (!earnings) return false;
    rewards.Credits = std::max(0, RangeRoll::Roll(earnings->RandomCredits));
    rewards.Reputation = std::max(0, RangeRoll::Roll(earnings->RandomReputation));
    rewards.FailedReputation = std::max(0, RangeRoll::Roll(earnings->RandomFaliedReputation));
    return true;
}

}  // namespace game
