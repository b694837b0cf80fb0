// The way from the title into the game, with the menu's own screens and no city behind them.
#include "content/scenes/menu/MenuScene.h"
#include "engine/animation/SimpleAnimation.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/Controls.h"
#include "game/foundation/time/TavroTimeManager.h"
#include "game/menus/InitialSetupManager.h"
#include "game/menus/LoadingScreenManager.h"
#include "game/menus/MainMenuManager.h"
#include "game/menus/MenuPopupQueue.h"
#include "game/menus/play/PlayScreenSide.h"
#include "game/menus/play/PlayScreenSides.h"
#include "game/menus/play/PlayScreenTimeline.h"
#include "game/session/progress/ProgressStore.h"
#include "game/session/progress/VariablePass.h"
#include "tests/Journal.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

// Builds the title, main menu, play screen and loading screen under one inactive scene object,
// switches them on together, then drives them as a player would, with keys and clicks. Each test
// moves time on by hand with RunFrames or Settle and reads the result from the menu, the loading
// screen, the pass or the journal. Quest progress, pressed keys and the flags of the greetings are
// static and outlive the scene, so the destructor or the test itself puts back what it has
// changed.
Routine Meadow() { co_return; }

class Menus : public testing::Test {
protected:
    Menus() {
        Input::Bind(Controls::Table());
        // Nothing in the scene may begin before the panels hang in it and _menu knows them, so it
        // stays off until all is built. The one frame at the end lets the first screen come.
        _scene->SetActive(false);
        _menu = NewObject("menu", _scene)->Add<MainMenuManager>();
        _menu->Camera = NewObject("camera", _scene)->Add<SimpleAnimation>();
        _menu->Camera->Object()->Add<Camera>();
        for (const char* clip : {"Title", "Menu", "Away"}) _menu->Camera->Clips.push_back({clip, 1, {}});
        const content::Panel screen = content::Panel::Screen("screen", 0, _scene);
        content::PutTitle(screen, *_menu);
        content::PutMainMenu(screen, *_menu);
        content::PutPlayScreen(screen, *_menu);
        _loading = content::PutLoadingScreen(*_menu, _scene);
        _scene->SetActive(true);
        RunFrames(1);
    }
    ~Menus() override {
        // The time manager does not hang under _scene and has to go by itself. Keys and the two
        // quest slots are static: without these lines the next test would begin with a held key or
        // an unlocked card.
        DestroyNow(_scene);
        DestroyNow(TavroTimeManager::Instance()->Object());
        InputFeed::Reset();
        ProgressStore::ClearMainQuest(0);
        ProgressStore::ClearMainQuest(1);
    }

    // One frame down and one frame up, 0.04 s in all. The frame with the key up is needed, or a
    // second tap would look like the same long press.
    static void Tap(Control key) {
        InputFeed::Set(key, 1);
        RunFrames(1, 0.02f);
        InputFeed::Set(key, 0);
        RunFrames(1, 0.02f);
    }
    /// Until nothing moves any more; returns the seconds that it took.
    float Settle() {
        float seconds = 0;
        // The test for zero runs at least one frame, even when no transition has begun yet. Five
        // seconds are the limit, so a menu that never comes to rest fails a test instead of
        // hanging it.
        for (; seconds < 5 && (_menu->IsTransitioning() || seconds == 0); seconds += 0.02f) RunFrames(1, 0.02f);
        return seconds;
    }

    Ref<SceneObject> _scene = NewObject("scene");
    Ref<MainMenuManager> _menu;
    Ref<LoadingScreenManager> _loading;
};

}  // namespace

TEST_F(Menus, TheTitleGivesWayToTheMenu) {
    EXPECT_EQ(_menu->CurrentScreen(), MenuScreen::TouchToStart);
    Tap(Control::Space);
    EXPECT_EQ(_menu->CurrentScreen(), MenuScreen::TouchToStart) << "it has just come";
    // The first tap came 0.1 s after the title and was ignored. Five more frames of 0.1 s are
    // enough for the title to listen.
    RunFrames(5);
    Tap(Control::Space);
    EXPECT_EQ(_menu->CurrentScreen(), MenuScreen::MainMenu);
    // The current screen changes with the tap itself, while the panels still need time: longer
    // than the handover delay, after which the title is off and the buttons have hardly begun to
    // show.
    EXPECT_GT(Settle(), _menu->TapToStartHandoverDelay);
    EXPECT_FALSE(_menu->TouchToStartPanel->Object()->IsActive());
    EXPECT_LT(_menu->MainMenuCenterButtons->Alpha, 0.1f) << "the lines come last";
    RunFrames(30);
    EXPECT_EQ(_menu->MainMenuCenterButtons->Alpha, 1);
}

TEST_F(Menus, OnlyTheLastWishWaits) {
    _menu->SetScreen(MenuScreen::MainMenu, true);
    // This starts a transition, and both wishes that follow fall into it. The main menu is
    // overwritten by the loading screen, which comes only after the play screen has finished.
    _menu->OpenPlayScreen();
    RunFrames(1, 0.02f);
    _menu->OpenMainMenu();
    _menu->SetScreen(MenuScreen::LoadingScreen);
    EXPECT_EQ(_menu->CurrentScreen(), MenuScreen::PlayScreen);
    Settle();
    EXPECT_EQ(_menu->CurrentScreen(), MenuScreen::LoadingScreen);
    // The constructor has put no panel for Notice, so the wish changes nothing.
    _menu->SetScreen(MenuScreen::Notice);
    EXPECT_EQ(_menu->CurrentScreen(), MenuScreen::LoadingScreen) << "there is no such screen";
}

TEST_F(Menus, GreetingsComeOneByOne) {
    bool isOpen = false;
    // All greetings share one isOpen by reference, so one that is open keeps the others back. The
    // value of wants is copied, because the queue asks for it long after this call has returned.
    const auto greet = [&](const char* id, int priority, bool wants) {
        MenuPopupQueue::Enqueue({.Id = id,
                                 .Priority = priority,
                                 .CanShow = [wants] { return wants; },
                                 .Show =
                                     [&isOpen, id] {
            isOpen = true;
            Note(id);
                                 },
                                 .IsBusy = [&isOpen] { return isOpen; },
                                 .Timeout = 20});
    };
    InitialSetupManager::ShownOnBoot = false;
    // The higher number goes first, and equal numbers go in the order in which they came. So gifts
    // (100) comes before notice (40), and nothing (200) is passed over because it does not want to
    // show.
    greet("notice", 40, true);
    greet("later notice", 40, true);
    greet("nothing", 200, false);
    greet("gifts", 100, true);
    RunFrames(30);
    EXPECT_EQ(TakeJournal(), "") << "the title is no place for it";
    _menu->SetScreen(MenuScreen::MainMenu);
    RunFrames(60);
    EXPECT_EQ(TakeJournal(), "gifts");
    isOpen = false;
    RunFrames(6);
    EXPECT_EQ(TakeJournal(), "notice");
    // The notice is never closed here. After 6 + 190 frames it has been open for at most 19.6 s,
    // within its 20; the next 20 frames take it past that, and the queue moves on although IsBusy
    // still says yes.
    RunFrames(190);
    EXPECT_EQ(TakeJournal(), "");
    RunFrames(20);
    EXPECT_EQ(TakeJournal(), "later notice") << "nobody waits for ever";
    // While the first setup is shown, the queue holds everything back, even with nothing open. The
    // flag is static and has to be taken back at the end.
    InitialSetupManager::ShownOnBoot = true;
    greet("first start", 1, true);
    isOpen = false;
    RunFrames(30);
    EXPECT_EQ(TakeJournal(), "");
    InitialSetupManager::ShownOnBoot = false;
}

TEST_F(Menus, CardsOpenAndStartWhatTheyShow) {
    const auto sides = _scene->FirstInChildren<PlayScreenSides>(true);
    const Ref<PlayScreenSide> story = sides->Sides[0], free = sides->Sides[1];
    // No card is open by itself, so the selected index shows just what the clicks do.
    sides->DefaultSelected = -1;
    _loading->SceneToLoad = "nowhere";
    _loading->DelayBeforeLoadingScreen = 0;
    _menu->SetScreen(MenuScreen::PlayScreen, true);
    RunFrames(1);

    const Ref<Button> open = free->Object()->FirstInChildren<Button>();
    open->Click();
    EXPECT_EQ(sides->SelectedIndex(), -1) << "locked until the second chapter";
    ProgressStore::SetMainQuest(0, 7, 2, 0);
    // The screen is left and entered again, so the card can look at the new progress before the
    // next click.
    _menu->SetScreen(MenuScreen::MainMenu, true);
    _menu->SetScreen(MenuScreen::PlayScreen, true);
    open->Click();
    EXPECT_EQ(sides->SelectedIndex(), 1);
    free->SelectButton->Click();
    EXPECT_FALSE(_loading->IsLoading()) << "its words have not come in yet";
    RunFrames(10);
    EXPECT_TRUE(story->ExtraButton->Object()->IsActive() && !story->TimelineButton->Object()->IsActive());

    free->SelectButton->Click();
    EXPECT_TRUE(VariablePass::Current()->_freeMode && _loading->IsLoading());
    // Two seconds are enough for the load to find no scene called nowhere and to give up. Only
    // then does Back work again.
    RunFrames(20);
    EXPECT_FALSE(_loading->IsLoading()) << "there is no such scene";
    _menu->Back();
    Settle();
    EXPECT_EQ(_menu->CurrentScreen(), MenuScreen::MainMenu) << "the way out of a load that failed";

    // The pass still has _freeMode from the click above, so this also shows that a replay clears
    // the flags of the other modes.
    story->LaunchReplay(3);
    EXPECT_EQ(VariablePass::Current()->_replayChapter, 3);
    EXPECT_FALSE(VariablePass::Current()->_freeMode || VariablePass::Current()->_storyModePlus);
    // No frame runs between the launch and Back, so the load cannot have failed yet and still
    // blocks the way out.
    _menu->SetScreen(MenuScreen::PlayScreen, true);
    _menu->Back();
    EXPECT_EQ(_menu->CurrentScreen(), MenuScreen::PlayScreen) << "not while it loads";
}

TEST_F(Menus, TheBarNeverRunsAheadOfTime) {
    // Registered scenes outlive a test, so Meadow is added only when there is none. It does
    // nothing, as the bar is all that counts here.
    if (Scene::Count() == 0) Scene::Register("Meadow", Meadow);
    _loading->DelayBeforeLoadingScreen = _loading->RevealFadeDuration = 0;
    _loading->FadeToBlackDuration = 100;  // the scene must not begin here
    _loading->StartLoading(Scene::Name(0));
    // This call falls into the first load and must not disturb it: the bar still has to reach 1.
    _loading->StartLoading("another");
    float before = 0;
    // Each round runs 0.1 s before it looks, so the limit leaves 0.15 s of slack. At time 1.0 the
    // bar has had 1.1 s and may show at most 1.25 / MinimumLoadingTime.
    for (float time = 0; time < 2.9f; time += 0.1f) {
        RunFrames(1);
        EXPECT_GE(_loading->Progress(), before);
        EXPECT_LE(_loading->Progress(), (time + 0.25f) / _loading->MinimumLoadingTime);
        before = _loading->Progress();
    }
    EXPECT_GT(before, 0.8f);
    RunFrames(5);
    EXPECT_EQ(_loading->Progress(), 1);
}
