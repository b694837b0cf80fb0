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
    struct CrimeSettings {
        Int2 SpawnCount{5, 8};               ///< Thugs.
        Int2 RandomNulliteStoneCount{1, 3};  ///< Stones of nullite around them.
        Vec2 ShieldRatio{0.25f, 0.5f};       ///< Share of them that has a shield,
        Vec2 BlastShieldRatio{0.1f, 0.3f};   ///< or one that throws him back.
        Vec2 OutsideDuration{8, 12};         ///< Seconds that he may stay away.
        Earnings Earns{{400, 490}, {15, 21}, {26, 34}};
        static CrimeSettings Default() { return {}; }
    };
    struct SwimRescueSettings {
        Vec2 QuestTimer{400, 440};  ///< Seconds.
        Int2 TargetToSave{2, 3};    ///< Swimmers.
        Earnings Earns{{600, 730}, {23, 31}, {38, 52}};
        static SwimRescueSettings Default() { return {}; }
    };
    struct StuckBetweenSettings {
        Vec2 QuestTimer{240, 270};  ///< Seconds.
        Int2 SpawnCount{3, 4};      ///< People under stones.
        Earnings Earns{{340, 420}, {13, 18}, {22, 29}};
        static StuckBetweenSettings Default() { return {}; }
    };
    struct BuildingFireSettings {
        Vec2 TotalTime{145, 170};  ///< Seconds.
        Int2 SpawnCount{9, 13};    ///< Fires.
        Earnings Earns{{400, 490}, {15, 21}, {26, 34}};
        static BuildingFireSettings Default() { return {}; }
    };
    struct MeteorSettings {
        Int2 MaxCount{9, 13};
        Vec2 Cooldown{3.5f, 5.5f};  ///< Seconds between two of them.
        Earnings Earns{{280, 340}, {11, 14}, {18, 24}};
        static MeteorSettings Default() { return {}; }
    };
    struct PlaneFallSettings {
        Vec2 InitialTimer{100, 120};            ///< Seconds until it is too late to reach the plane.
        Vec2 CatchDistanceThreshold{280, 330};  ///< Metres from it at which it breaks up.
        Earnings Earns{{440, 540}, {17, 23}, {28, 38}};
        static PlaneFallSettings Default() { return {}; }
    };
    struct ChaseSettings {
        Vec2 TimeOutTimer{5.5f, 7};      ///< Seconds that he may stay
        Vec2 TimeOutDistance{115, 140};  ///< farther away than so many metres.
        Earnings Earns{{360, 440}, {14, 19}, {23, 31}};
        static ChaseSettings Default() { return {}; }
    };

    std::string DifficultyName = "usual";  ///< For whoever looks for it,
    int Tier = 0;                          ///< and its rank among others.
    CrimeSettings Crime;
    SwimRescueSettings SwimRescue;
    StuckBetweenSettings StuckBetween;
    BuildingFireSettings BuildingFire;
    MeteorSettings Meteor;
    PlaneFallSettings PlaneFall;
    ChaseSettings Chase;

    /// False and all zero for a kind without settings.
    bool TryRollRewards(SideQuestType quest, RolledRewards& rewards) const;
    RolledRewards RollChaseRewards() const;
};

/// A number out of a range, whose ends may come in either order and can both be drawn.
namespace RangeRoll {
inline float Roll(Vec2 range) { return Random::Range(std::min(range.x, range.y), std::max(range.x, range.y)); }
inline int Roll(Int2 range) { return Random::Range(std::min(range.x, range.y), std::max(range.x, range.y) + 1); }
inline float Roll(Vec2 range, float min, float max) { return std::clamp(Roll(range), min, max); }
inline int Roll(Int2 range, int min, int max) { return std::clamp(Roll(range), min, max); }
}  // namespace RangeRoll

}  // namespace game
