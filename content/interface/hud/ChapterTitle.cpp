// The name of a chapter, once it has said for the first time what it wants.
#include "content/interface/Pieces.h"
#include "content/interface/hud/Hud.h"
#include "content/texts/Texts.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "game/hud/CelebrationBox.h"
#include "game/hud/QuestInstructionHUD.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/story/MainQuestProgress.h"

namespace content {

using namespace engine;

namespace {

class ChapterTitle : public Component {
public:
    Ref<CanvasGroup> Group;
    Ref<game::LocalizedGlyvex> Number, Name;

private:
    void OnStarted() override { StartRoutine(Watch()); }

    /// Whoever comes back to a chapter knows it already.
    static bool Begins() {
        const Ref<game::MainQuestProgress>& chapter = game::MainQuestProgress::ActiveChapter;
        return chapter && chapter->IsRunning() && chapter->CurrentStep == 0 && chapter->ProgressionCount() == 0 &&
               game::QuestInstructionHUD::Data();
    }

    Routine Watch() {
        constexpr float Settles = 1.2f, Shows = 3.4f, Fades = 0.6f;  // seconds
        int told = 0;
        while (true) {
            co_await Until([&told] {
                return Begins() && game::MainQuestProgress::ActiveChapter->ChapterIndex != told &&
                       ComesWithPlay::IsPlayed() && !game::CelebrationBox::IsBusy();
            });
            co_await Seconds(Settles);
            if (!Begins() || !ComesWithPlay::IsPlayed()) continue;
            told = game::MainQuestProgress::ActiveChapter->ChapterIndex;
            Number->tail = Concat(" ", told);
            Number->RefreshText(game::Language::EN);
            Name->SetSentence(Say(Concat("chapter/", told)));
            co_await FadeTo(1, Fades);
            for (float t = 0; t < Shows && ComesWithPlay::IsPlayed(); t += Time::Delta()) co_await NextFrame();
            co_await FadeTo(0, Fades);
        }
    }

    Routine FadeTo(float alpha, float seconds) {
        while (Group->Alpha != alpha) {
            Group->Alpha = MoveTowards(Group->Alpha, alpha, Time::Delta() / seconds);
            co_await NextFrame();
        }
    }
};

}  // namespace

void PutChapterTitle(const Panel& screen) {
    constexpr float Middle = -190;  // above him
    TextStyle large = type::Title;
    large.Size = 168;
    const Panel words = screen.Group("Words", {C, 0, Middle, 1500, 300});
    words.Plate("Shade", {C, 0, 0, 1500, 300}, {.Color = Ink.WithAlpha(0.34f), .Lean = 0, .Fade = {0, 0, 1, 1}});
    const auto title = screen.Add<ChapterTitle>();
    title->Number = Localized(words.Text("Number", {T, 0, 34, 900, 48}, Say("play/chapter"), type::Label,
                                         {.Color = Gold, .Align = TextAlign::Center}));
    title->Name = Localized(
        words.Text("Name", {T, 0, 84, 1400, 180}, Say("chapter/1"), large, {.Align = TextAlign::Center}));
    title->Group = words.Add<CanvasGroup>();
    title->Group->Alpha = 0;
    title->Group->BlocksPointers = false;
}

}  // namespace content
