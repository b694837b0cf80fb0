/*
 * Shows a list of the story's chapters over the play screen and hands the one that is picked to
 * the story's card, which launches it. The buttons are copied from a template when the list first
 * opens and kept from then on. Open and Close switch the input at once and leave the picture to a
 * fade, which turns the object off when it ends a closing.
 */
#include "game/menus/play/PlayScreenTimeline.h"

#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Selectable.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/menus/play/PlayScreenSide.h"
#include "game/session/progress/VariablePass.h"

namespace game {

void PlayScreenTimeline::OnCreated() {
    if (!Panel) Panel = Object()->Get<CanvasGroup>();
    if (!Side)
        for (const Ref<PlayScreenSide>& side : Scene::All<PlayScreenSide>(true))
            if (!Side && side->Mode == PlaySideMode::Story) Side = side;
    if (CloseButton) CloseButton->OnClick.Add(this, &PlayScreenTimeline::Close);
    if (ChapterTemplate) ChapterTemplate->Object()->SetActive(false);
}

// ---- the chapters ----

void PlayScreenTimeline::BuildChapters() {
    // Opening the list again finds the buttons there and adds none.
    if (!_chapterButtons.empty() || !ChapterTemplate) return;
    const Ref<SceneObject> container =
        ChapterContainer ? ChapterContainer : Ref<SceneObject>(ChapterTemplate->Object()->Parent());
    for (int number = 1; number <= VariablePass::STORY_CHAPTER_COUNT; ++number) AddChapter(container, number);
    GameUtils::RefreshAllLayouts(container->Get<RectTransform>());
}

void PlayScreenTimeline::AddChapter(const Ref<SceneObject>& container, int number) {
    const Ref<Button> button = Instantiate(ChapterTemplate, container);
    button->Object()->Name = Concat("Chapter ", number);
    // The template was switched off in OnCreated, so its copy is switched on here.
    button->Object()->SetActive(true);
    const std::vector<Ref<LocalizedGlyvex>> words = button->Object()->InChildren<LocalizedGlyvex>(true);
    if (!words.empty()) {
        words[0]->pre.clear();
        words[0]->tail = Concat(" ", number);
        if (ChapterSentence)
            words[0]->SetSentence(ChapterSentence);
        else
            words[0]->RefreshText(Language::EN);
    }
    // Chapters count from 1, the names from 0: chapter 3 takes ChapterNames[2]. A chapter beyond
    // the list keeps the template's text.
    if (words.size() > 1 && size_t(number) <= ChapterNames.size())
        words[1]->SetSentence(ChapterNames[size_t(number) - 1]);
    button->OnClick.Add(this, [this, number] { PickChapter(number); });
    _chapterButtons.push_back(button);
}

void PlayScreenTimeline::PickChapter(int chapter) {
    if (!Side) return Log::Warning(*Object(), " has no card of the story to start from");
    SetInput(false);
    Side->LaunchReplay(chapter);
}

// ---- coming and going ----

void PlayScreenTimeline::Open() {
    // Has to come before FadeTo, which sets the alpha without a fade on an inactive object.
    Object()->SetActive(true);
    BuildChapters();
    SetInput(true);
    FadeTo(1, false);
}

void PlayScreenTimeline::Close() {
    if (!Object()->IsActive()) return;
    SetInput(false);
    FadeTo(0, true);
}

void PlayScreenTimeline::SetInput(bool takes) {
    if (Panel) Panel->Interactable = Panel->BlocksPointers = takes;
}

void PlayScreenTimeline::FadeTo(float alpha, bool thenOff) {
    // A closing fade left running would switch the list off after it had been opened again.
    _fade.Stop();
    if (Panel && FadeDuration > 0 && Object()->IsActive()) return StartRoutine(_fade, FadeRoutine(alpha, thenOff));
    if (Panel) Panel->Alpha = alpha;
    if (thenOff) Object()->SetActive(false);
}

Routine PlayScreenTimeline::FadeRoutine(float alpha, bool thenOff) {
    // Starts from what is visible now, so a list reopened at 0.4 goes on from there without a
    // jump.
    const float from = Panel->Alpha;
    for (float t = 0; t < FadeDuration;) {
        co_await NextFrame();
        t += Time::UnscaledDelta();
        Panel->Alpha = Lerp(from, alpha, t / FadeDuration);
    }
    if (thenOff) Object()->SetActive(false);
}

}  // namespace game
