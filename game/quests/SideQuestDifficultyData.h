#pragma once
#include "engine/core/Random.h"
#include "engine/scene/Resources.h"
#include "game/quests/SideQuestType.h"

namespace game {

/// How hard incidents are and what they earn. Pairs are ranges, in either order; each incident draws its own numbers.
class SideQuestDifficultyData : public DataAsset {
public:
    struct RolledRewards {
        int Credits = 0, Reputation = 0, FailedReputation = 0;  ///< The last one is what a loss costs.
    };
    struct Earnings {
        Int2 RandomCredits{0}, RandomReputation{0}, RandomFaliedReputation{0};
    };
    struct BuildingFireSettings {
        Vec2 TotalTime{145, 170};  ///< Seconds.
        Int2 SpawnCount{9, 13};    ///< Fires.
        Earnings Earns{{400, 490}, {15, 21}, {26, 34}};
    };
    struct PlaneFallSettings {
        Vec2 InitialTimer{100, 120};            ///< Seconds until it is too late to reach the plane.
        Vec2 CatchDistanceThreshold{280, 330};  ///< Metres from it at which it breaks up.
        Earnings Earns{{440, 540}, {17, 23}, {28, 38}};
    };
    BuildingFireSettings BuildingFire;
    PlaneFallSettings PlaneFall;

    /// False and all zero for a kind without settings.
    bool TryRollRewards(SideQuestType quest, RolledRewards& rewards) const;
};

namespace RangeRoll {
inline float Roll(Vec2 range) { return Random::Range(std::min(range.x, range.y), std::max(range.x, range.y)); }
inline int Roll(Int2 range) { return Random::Range(std::min(range.x, range.y), std::max(range.x, range.y) + 1); }
}  // namespace RangeRoll

}  // namespace game
