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

// Shows a chapter's number and name for a few seconds when that chapter begins. A routine started
// with the component watches the active chapter, waits for a calm moment and then runs Show, which
// fills both texts and fades their common group in and out. The watch waits for Show to end, so
// two titles don't overlap.
class ChapterTitle : public Component {
public:
    Ref<CanvasGroup> Group;
    Ref<game::LocalizedGlyvex> Number, Name;

private:
    void OnStarted() override { StartRoutine(Watch()); }

    Routine Watch() {
        const Ref<game::MainQuestProgress>& active = game::MainQuestProgress::ActiveChapter;
        Ref<game::MainQuestProgress> chapter;
        while (true) {
            co_await Until([&] { return active && active != chapter && active->CurrentStep >= 0; });
            // Remembered before the check below, or a chapter found in its middle would satisfy
            // the wait above again at once and the loop would spin.
            chapter = active;
            const bool begins = chapter->CurrentStep == 0 && chapter->ProgressionCount() == 0;
            if (!begins) continue;  // whoever comes back to the middle of it knows it already
            co_await Until([&] {
                const bool wantsSomething = game::QuestInstructionHUD::Data() && !game::CelebrationBox::IsBusy();
                // A chapter that is gone ends this wait too, and the check after it skips the
                // title.
                return !chapter || (wantsSomething && ComesWithPlay::IsPlayed());
            });
            if (chapter) co_await Show(chapter->ChapterIndex);
        }
    }

    Routine Show(int chapter) {
        constexpr float Settles = 1.2f, Stays = 3.4f, Fades = 0.6f;  // seconds
        const Ref<game::CelebrationBox> messages = game::CelebrationBox::Instance();
        if (messages) messages->Waits.Set(true, this);
        co_await Seconds(Settles);
        Number->tail = Concat(" ", chapter);
        Number->RefreshText(game::Language::EN);
        Name->SetSentence(Say(Concat("chapter/", chapter)));
        co_await FadeTo(1, Fades);
        for (float t = 0; t < Stays && ComesWithPlay::IsPlayed(); t += Time::Delta()) co_await NextFrame();
        co_await FadeTo(0, Fades);
        // Takes back what was set before the first wait, so an early return above would leave it
        // set.
        if (messages) messages->Waits.Set(false, this);
    }

    Routine FadeTo(float alpha, float seconds) {
        // The exact comparison ends because MoveTowards stops on the goal instead of passing it.
        // At 60 frames a second, a fade of 0.6 s moves 1/36 a frame.
        while (Group->Alpha != alpha) {
            Group->Alpha = MoveTowards(Group->Alpha, alpha, Time::Delta() / seconds);
            co_await NextFrame();
        }
    }
};

}  // namespace

void PutChapterTitle(const Panel& screen) {
    const Panel words = screen.Group("Title", {C, 0, -190, 1500, 230});  // above him
    // The number takes 0 to 56 and the name 64 to 214, which fits the 230 of the group.
    const auto plate = [&](const char* name, float below, float height, float room) {
        const Panel row = words.Row(name, {T, 0, below, Fit, height}, {.Padding = {room, room}});
        row.Add<Plate>()->Color = Glass;
        return row;
    };
    const Panel number = plate("Number", 0, 56, 30), name = plate("Name", 64, 150, 64);
    const auto title = screen.Add<ChapterTitle>();
    title->Number =
        Localized(number.Text("Words", {C, 0, 0, Fit, 56}, Say("play/chapter"), type::Label, {.Color = Gold}));
    title->Name = Localized(name.Text("Words", {C, 0, 0, Fit, 150}, Say("chapter/1"), type::Title));
    title->Group = words.Add<CanvasGroup>();
    title->Group->Alpha = 0;
    title->Group->BlocksPointers = false;
}

}  // namespace content
