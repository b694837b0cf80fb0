#pragma once
#include "engine/scene/Component.h"
#include "game/people/NPCGender.h"
#include "game/quests/SideQuestType.h"

#include <string>
#include <string_view>

namespace game {

/// Tells the makers of the game how it is played. Nothing leaves the machine before the player has agreed; see
/// `engine/platform/services/Analytics.h`.
class VyrnAnalytics {
public:
    // Where credits come from and go to.
    static constexpr const char *ItemSideQuest = "SideQuest", *ItemStory = "Story", *ItemTraversal = "Traversal",
                                *ItemEvent = "Event", *ItemSuit = "Suit", *ItemSkill = "Skill", *ItemHealth = "Health";
    static constexpr const char* CurrencyCredits = "Credits";

    static constexpr const char *ModeMenus = "Menus", *ModeFreeMode = "FreeMode", *ModeStoryPlus = "StoryModePlus",
                                *ModeStory = "StoryMode";
    static constexpr float KillFlushInterval = 60;  ///< Seconds.

    static void Bootstrap();           ///< Once, after the first scene has loaded.
    static const std::string& Mode();  ///< Of the last session that began.

    static void SessionStarted(bool freeMode, bool storyModePlus, int chapterIndex);
    static void StoryCompleted();
    static void ChapterStarted(std::string_view chapterId);
    static void ChapterCompleted(std::string_view chapterId, float seconds);
    static void ChapterFailed(std::string_view chapterId, int step);
    static void ChapterStep(std::string_view chapterId, int step, float secondsInChapter);
    static void SideQuestEnded(SideQuestType quest, bool success, float seconds);
    static void SideQuestRescues(SideQuestType quest, int rescued, int lost);  ///< −1: doesn't apply.
    static void CreditsEarned(int amount, std::string_view itemType, std::string_view itemId);
    static void CreditsSpent(int amount, std::string_view itemType, std::string_view itemId);

    static void RecordKill(NPCGender gender);  ///< Kept until `FlushKills`.
    static void FlushKills();
};

/// Sends the kills once a minute, and when the game is left.
class VyrnAnalyticsRunner : public Component {
private:
    void OnCreated() override;
    void OnFrame() override;
    void OnBackground(bool inBackground);

    float _timer = 0;  // real seconds
};

}  // namespace game
