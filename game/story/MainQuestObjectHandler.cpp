/*
 * Switches objects of the city on or off by how far the story has come. The first frame applies
 * each rule by force; later looks, when the component is switched on again or a slot is written,
 * touch just the rules whose answer has changed.
 */
#include "game/story/MainQuestObjectHandler.h"

#include "game/story/MainQuestProgress.h"

namespace game {

void MainQuestObjectHandler::OnEnabled() {
    if (KeepWatching) MainQuestProgress::OnSlotWritten.Add(this, &MainQuestObjectHandler::Watch);
    // Before the first frame OnStarted does it, with force.
    if (_hadFirstFrame) Refresh(false);
}

void MainQuestObjectHandler::OnStarted() {
    _hadFirstFrame = true;
    Refresh(true);
}

void MainQuestObjectHandler::OnDisabled() {
    MainQuestProgress::OnSlotWritten.Remove(this, &MainQuestObjectHandler::Watch);
}

/// While a chapter runs it knows best; its slot may not have been written yet.
static StoryPosition Position() {
    const Ref<MainQuestProgress>& chapter = MainQuestProgress::ActiveChapter;
    if (chapter && chapter->IsRunning())
        return {chapter->ChapterIndex, std::max(0, chapter->CurrentStep), chapter->ProgressionCount()};
    const MainQuestSlot slot = MainQuestProgress::Slot();
    return {std::max(1, slot.CurrentChapter), std::max(0, slot.SubSteps), std::max(0, slot.ProgressionSteps)};
}

bool MainQuestObjectHandler::IsReached(const QuestObjectRule& rule) const {
    // Compared by chapter, then step, then goals: chapter 2, step 0 is past chapter 1, step 5.
    return rule.Mode == QuestObjectRuleMode::ExactOnly ? Current == rule.From : Current >= rule.From;
}

/// What others have switched since stays so until the story crosses a rule.
void MainQuestObjectHandler::Refresh(bool force) {
    Current = Position();
    for (QuestObjectRule& rule : Rules) {
        const bool isReached = IsReached(rule);
        if (!force && rule.HasApplied && rule.Applied == isReached) continue;
        rule.Applied = isReached;
        rule.HasApplied = true;
        SetObjectsActive(rule.Objects, isReached);
        SetObjectsActive(rule.InvertedObjects, !isReached);
    }
}

void MainQuestObjectHandler::SetObjectsActive(std::vector<Ref<SceneObject>>& objects, bool on) const {
    // This holds for both lists: without DisableWhenBehind, inverted objects stay on too once the
    // rule is reached.
    if (!on && !DisableWhenBehind) return;
    for (const Ref<SceneObject>& object : objects)
        if (object && object->IsSwitchedOn() != on) object->SetActive(on);
}

}  // namespace game
