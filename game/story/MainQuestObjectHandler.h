#pragma once
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

#include <compare>
#include <string>
#include <vector>

namespace game {

enum class QuestObjectRuleMode { AtOrPast, ExactOnly };

/// How far the story has come: a chapter, a step in it, goals of that step.
struct StoryPosition {
    int Chapter = 1, Step = 0, Quest = 0;
    auto operator<=>(const StoryPosition&) const = default;
};

/// Lets the city show what has happened in the story: a drawing on a stone, a dent in a lighthouse.
class MainQuestObjectHandler : public Component {
public:
    struct QuestObjectRule {
        std::string Label;  ///< For the reader of the list.
        StoryPosition From;
        QuestObjectRuleMode Mode = QuestObjectRuleMode::AtOrPast;
        std::vector<Ref<SceneObject>> Objects;          ///< There while it holds,
        std::vector<Ref<SceneObject>> InvertedObjects;  ///< and only while it doesn't.

        bool Applied = false, HasApplied = false;  ///< What was done last, if anything.
    };
    std::vector<QuestObjectRule> Rules;
    bool KeepWatching = true;       ///< Else it looks once each time that it is switched on.
    bool DisableWhenBehind = true;  ///< Else nothing is ever switched off.

    StoryPosition Current;

    void Refresh(bool force);
    bool IsReached(const QuestObjectRule& rule) const;

private:
    void OnEnabled() override;
    void OnStarted() override;
    void OnDisabled() override;
    void Watch(int, int, int) { Refresh(false); }
    void SetObjectsActive(std::vector<Ref<SceneObject>>& objects, bool on) const;

    bool _hadFirstFrame = false;
};

}  // namespace game
