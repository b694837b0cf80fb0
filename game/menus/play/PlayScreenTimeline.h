#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace engine {
class Button;
class CanvasGroup;
}  // namespace engine

namespace game {

class PlayScreenSide;
class Sentence;

/// The chapters, to be played once more.
class PlayScreenTimeline : public Component {
public:
    Ref<PlayScreenSide> Side;           ///< The story's card; found when it isn't set.
    Ref<CanvasGroup> Panel;             ///< Its own when it isn't set.
    Ref<SceneObject> ChapterContainer;  ///< The template's parent when it isn't set.
    Ref<Button> ChapterTemplate;
    std::shared_ptr<Sentence> ChapterSentence;            ///< "Chapter"
    std::vector<std::shared_ptr<Sentence>> ChapterNames;  ///< For the second text of a button, if it has one.
    Ref<Button> CloseButton;
    float FadeDuration = 0.2f;  ///< Real seconds.

    void Open();
    void Close();

private:
    void OnCreated() override;

    void BuildChapters();
    void AddChapter(const Ref<SceneObject>& container, int number);
    void PickChapter(int chapter);
    void SetInput(bool takes);
    void FadeTo(float alpha, bool thenOff);
    Routine FadeRoutine(float alpha, bool thenOff);

    std::vector<Ref<Button>> _chapterButtons;
    RoutineHandle _fade;
};

}  // namespace game
