/*
 * Hands kill counts on to ProgressStore, which keeps them; there is no state here. The RecordKill
 * that takes only a gender also tells VyrnAnalytics, while the one with a category changes the
 * stored counter alone.
 */
#pragma once
#include "game/session/progress/ProgressStore.h"
#include "game/session/progress/VyrnAnalytics.h"

namespace game {

/// Counts whom the hero kills.
class KillTracker {
public:
    // Taken over from ProgressStore, so that a category means the same in both.
    static constexpr int FreeModeCategory = ProgressStore::FreeModeCategory,
                         CategoryCount = ProgressStore::CategoryCount;
    static constexpr std::span<const NPCGender> AllGenders = ProgressStore::AllGenders;

    static int CurrentCategory() { return ProgressStore::CurrentCategory(); }
    static int StoryCategory(int slot) { return ProgressStore::StoryCategory(slot); }
    static std::string CategoryName(int category) { return ProgressStore::CategoryName(category); }

    static void RecordKill(NPCGender gender) {
        ProgressStore::RecordKill(gender);
        VyrnAnalytics::RecordKill(gender);
    }
    static void RecordKill(int category, NPCGender gender) { ProgressStore::RecordKill(category, gender); }
    static int GetKills(int category, NPCGender gender) { return ProgressStore::GetKills(category, gender); }
    static int GetTotalKills(int category) { return ProgressStore::GetTotalKills(category); }
    static int GetTotalKills() { return ProgressStore::GetTotalKills(); }
    // Removes the kills alone; ProgressStore::ClearTrackers also removes the side quests and
    // failed missions of a category.
    static void ClearCategory(int category) { ProgressStore::ClearKills(category); }
};

}  // namespace game
