#pragma once
#include "engine/core/Fresh.h"
#include "engine/scene/Component.h"
#include "game/people/NPCGender.h"
#include "game/quests/SideQuestType.h"

#include <string>
#include <vector>

namespace engine {
class RectTransform;
class Text;
}  // namespace engine

namespace game {

class LocalizedGlyvex;

enum class TrackedValue {
    Kills,
    SideQuestsCleared,
    SideQuestsFailed,
    MissionsFailed,
    CurrentChapter,
    CurrentChapterName,
    ChapterSubSteps,
    ChapterProgression,
    Credits,
    Reputation,
};
enum class SlotSource { Current, FreeMode, SelectedStorySlot, StorySlot, Everything };
enum class LabelPosition { After, Before, Only };

/// Shows a number from the player's progress, alone or beside a word for it.
class TrackerText : public Component {
public:
    TrackedValue Value = TrackedValue::Kills;
    SlotSource From = SlotSource::Current;
    int Slot = 0;  ///< For `StorySlot`.
    bool FilterGender = false;
    NPCGender Gender = NPCGender::Male;
    bool FilterQuestType = false;
    SideQuestType QuestType{};

    Ref<engine::Text> Text;  ///< The first below it when it isn't set, like the label.
    Ref<LocalizedGlyvex> Label;
    LabelPosition Position = LabelPosition::After;  ///< Of the number.
    std::string Separator = " ";
    std::string Format = "{0}";
    Ref<RectTransform> LayoutRoot;

    static void UpdateTrackerTexts();  ///< All of them.
    void Refresh();
    std::string ReadText() const;
    int ReadValue() const;

private:
    void OnCreated() override;
    void OnEnabled() override { Refresh(); }
    void OnStarted() override { Refresh(); }
    void OnDestroyed() override;

    void Relayout();

    static inline std::vector<Ref<TrackerText>> _liveTexts;
};

}  // namespace game
