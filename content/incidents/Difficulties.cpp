// The table to play with. What is usual stands beside each number's meaning, in `SideQuestDifficultyData`.
#include "content/incidents/Difficulties.h"

#include "engine/core/Enum.h"
#include "game/quests/SideQuestDifficultyData.h"

namespace content {

using Data = game::SideQuestDifficultyData;
using engine::Int2, engine::Vec2;

/// Both what is won and what a loss costs.
static void Pay(Data& data, float share) {
    // Scales both ends of each range as floats, so the fraction counts until the result turns back
    // into whole numbers: {100, 150} at 0.8 becomes {80, 120}. A second call on the same data
    // would scale it again.
    for (Data::Earnings* earns :
         {&data.Crime.Earns, &data.SwimRescue.Earns, &data.StuckBetween.Earns, &data.BuildingFire.Earns,
          &data.Meteor.Earns, &data.PlaneFall.Earns, &data.Chase.Earns})
        for (Int2* range : {&earns->RandomCredits, &earns->RandomReputation, &earns->RandomFaliedReputation})
            *range = Int2(Vec2(*range) * share);
}

// Sets just what differs from the defaults of a new table; a field left out here keeps its usual
// value.
static void MakeGentle(Data& data) {
    data.Crime.SpawnCount = {3, 5};
    data.Crime.RandomNulliteStoneCount = {1, 1};
    data.Crime.ShieldRatio = {0, 0.25f};
    data.Crime.BlastShieldRatio = {0, 0};
    data.Crime.OutsideDuration = {12, 15};
    data.SwimRescue.TargetToSave = {1, 1};
    data.StuckBetween.SpawnCount = {2, 3};
    data.BuildingFire.SpawnCount = {4, 6};
    data.Meteor.MaxCount = {6, 9};
    data.Meteor.Cooldown = {4.5f, 6.5f};
    data.PlaneFall.InitialTimer = {120, 140};
    data.Chase.TimeOutTimer = {6.5f, 8};
    data.Chase.TimeOutDistance = {130, 150};
    Pay(data, 0.8f);
}

// Chase limits and OutsideDuration are not set here, so they stay as usual, while the pay for a
// chase still rises with the rest.
static void MakeRough(Data& data) {
    data.Crime.SpawnCount = {7, 9};
    data.Crime.RandomNulliteStoneCount = {2, 3};
    data.Crime.ShieldRatio = {0.4f, 0.65f};
    data.Crime.BlastShieldRatio = {0.2f, 0.4f};
    data.SwimRescue.TargetToSave = {3, 3};
    data.StuckBetween.SpawnCount = {4, 5};
    data.StuckBetween.QuestTimer = {200, 230};
    data.BuildingFire.SpawnCount = {12, 16};
    data.Meteor.MaxCount = {12, 15};
    data.Meteor.Cooldown = {2.8f, 4.2f};
    data.PlaneFall.InitialTimer = {80, 100};
    Pay(data, 1.3f);
}

// Each call builds a table of its own, so changing one leaves the others alone. Usual matches
// neither test below and returns the defaults.
std::shared_ptr<Data> CallsThatAre(Calling calling) {
    const auto data = std::make_shared<Data>();
    data->DifficultyName = engine::EnumName(calling);
    // Follows the order of the enumerators, so Gentle is 0, Usual 1 and Rough 2; a new one put
    // between them would shift the tiers.
    data->Tier = int(calling);
    if (calling == Calling::Gentle) MakeGentle(*data);
    if (calling == Calling::Rough) MakeRough(*data);
    return data;
}

}  // namespace content
