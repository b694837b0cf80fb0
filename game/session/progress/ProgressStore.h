#pragma once
#include "engine/core/Enum.h"
#include "engine/core/Event.h"
#include "game/people/NPCGender.h"
#include "game/quests/SideQuestType.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace game {

/// How far a story has come.
struct MainQuestSlot {
    int CurrentChapter = 0;    ///< The one to play.
    int SubSteps = 0;          ///< The step in it.
    int ProgressionSteps = 0;  ///< Goals of the step that are reached.
};

/// How the cloud keeps a value.
enum class CloudValueType { Int, String };

/// What the player has earned and done: credits, reputation, story, race times, and what he is counted by. It lies in
/// the preferences, is read when somebody first asks, and stored with every change.
class ProgressStore {
public:
    static void LoadData();  ///< Does nothing the second time.
    static void SaveData();
    static void ReloadData();  ///< Needed after the preferences were changed from outside.

    // ---- credits ----
    // A balance that somebody has written into the preferences by hand becomes 0.

    static int Credits();
    static void SetCredits(int value);
    static bool CanSpend(int amount);
    static bool AddCredits(int amount);       ///< False for what isn't positive or doesn't fit.
    static bool SpendCredits(int amount);     ///< False for what isn't positive or is not there.
    static inline Event<int> CreditsChanged;  ///< The new balance.

    // ---- reputation, −1000..1000 ----

    static int Reputation();
    static bool isPositiveReputation() { return Reputation() >= 0; }
    static void ReputationAdd(int delta);
    static void ReputationUp(int amount);
    static void ReputationDown(int amount);
    static void ReputationOverrideValue(int value);
    static inline Event<int> onReputationChange;

    // ---- choices ----

    static bool GOOD_EVIL();  ///< He is kind to the people that he lifts.
    static void SetGOOD_EVIL(bool good);
    static bool HasSelectedSuit();
    static int SelectedSuit();  ///< Its number among all suits.
    static void SetSelectedSuit(int index);

    // ---- the story ----
    // Slot 0 is the story, slot 1 story plus. While a chapter is replayed, all that happens goes to a record in memory.

    static constexpr int MainQuestSlotCount = 3, ReplaySlot = -1;

    static int SelectedMainQuestSlot();
    static void SetSelectedMainQuestSlot(int slot);
    static bool IsReplaying();
    static void BeginReplay(int chapter);
    static void EndReplay();

    static bool HasMainQuest(int slot);
    static MainQuestSlot GetMainQuest() { return GetMainQuest(SelectedMainQuestSlot()); }
    static MainQuestSlot GetMainQuest(int slot);  ///< All 0 when there is none.
    static void SetMainQuest(int chapter, int subStep, int progression) {
        SetMainQuest(SelectedMainQuestSlot(), chapter, subStep, progression);
    }
    static void SetMainQuest(int slot, int chapter, int subStep, int progression);
    static void ClearMainQuest(int slot);  ///< With all that was counted in it.

    // ---- counters ----
    // One set for free mode, one for each story slot. A replay counts nothing.

    static constexpr int FreeModeCategory = 0, CategoryCount = 4;
    static constexpr std::span<const NPCGender> AllGenders = EnumValues<NPCGender>();
    static constexpr std::span<const SideQuestType> AllSideQuests = EnumValues<SideQuestType>();

    static int StoryCategory(int slot);
    static int CurrentCategory();  ///< −1 during a replay.
    static bool IsValidCategory(int category) { return category >= 0 && category < CategoryCount; }
    static std::string CategoryName(int category);
    static inline Event<> TrackersChanged;

    static void RecordKill(NPCGender gender) { RecordKill(CurrentCategory(), gender); }
    static void RecordKill(int category, NPCGender gender);
    static int GetKills(int category, NPCGender gender);
    static int GetTotalKills(int category);
    static int GetTotalKills();
    static void ClearKills(int category);

    static void RecordSideQuest(SideQuestType quest, bool success) {
        RecordSideQuest(CurrentCategory(), quest, success);
    }
    static void RecordSideQuest(int category, SideQuestType quest, bool success);
    static int GetSideQuests(int category, SideQuestType quest, bool success);
    static int GetTotalSideQuests(int category, bool success);
    static int GetTotalSideQuests(bool success);

    static void RecordMissionFailed() { RecordMissionFailed(CurrentCategory()); }
    static void RecordMissionFailed(int category);
    static int GetMissionFailed(int category);
    static int GetTotalMissionFailed();

    static void ClearTrackers(int category);

    // ---- races ----

    static bool HasTraversalRecord(std::string_view challengeID, int level);
    static std::optional<float> TryGetTraversalBestTime(std::string_view challengeID, int level);
    /// Seconds. False unless it is the best one so far.
    static bool SetTraversalBestTime(std::string_view challengeID, int level, float time);

    // ---- the cloud ----

    static constexpr const char *CLOUD_CREDITS_KEY = "Credits",  ///< Stands for `Credits` and `SetCredits`.
        *CLOUD_STORY_KEY = "MainQuest_SaveData";
    static int ChapterIn(std::string_view story);  ///< The one to play there; once it is told, the last one.
    struct CloudEntry {
        std::string Key;  ///< Of the preferences.
        CloudValueType Type = CloudValueType::Int;
        int Missing = 0;  ///< Counts as long as nothing is stored: what a new player has.
    };
    static std::vector<CloudEntry> CloudEntries();  ///< Everything that follows the player to another machine.

    // What of it is in memory: the story by slot, best times by race. Who wipes a player's progress empties both before
    // `ReloadData`.
    static inline std::map<int, MainQuestSlot> MainQuest_SaveData;
    static inline std::map<std::string, float, std::less<>> TraversalChallenge_SaveData;
};

}  // namespace game
