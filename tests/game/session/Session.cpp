// How the game scene opens, and what a session leads through.
#include "game/cinematics/SequenceManager.h"
#include "game/foundation/control/InputManager.h"
#include "game/hud/FaderIntro.h"
#include "game/quests/SideQuestManager.h"
#include "game/races/TraversalChallengeManager.h"
#include "game/session/GameLoadManager.h"
#include "game/session/GameManager.h"
#include "game/session/progress/ProgressStore.h"
#include "game/session/progress/VariablePass.h"
#include "game/story/MainQuestProgress.h"

#include "engine/audio/AudioListener.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "tests/Journal.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

// Stands in for a real chapter: it notes its start and has empty steps, so it ends only when a
// test completes it.
class Chapter : public MainQuestProgress {
public:
private:
    void OnChapterStarted() override {
        Note(Concat("chapter ", ChapterIndex, " in slot ", ProgressStore::SelectedMainQuestSlot()));
    }
    Routine EnterStep(int, bool) override { co_return; }
};

/// A game scene with two chapters and nothing else. It opens when `Begin` is called.
class Session : public testing::Test {
protected:
    Session() {
        Journal.clear();
        // Switched off while it is being built, so that nothing starts before the fields are set
        // and the test has chosen its mode.
        _scene->SetActive(false);
        // The second chapter is added first and its object is off. The session must therefore go
        // by the index and switch the object on itself.
        _second = AddChapter(2);
        _second->Object()->SetActive(false);
        _first = AddChapter(1);
        _session = NewObject("session", _scene)->Add<GameLoadManager>();
        _session->PlayIntroInFreeMode = false;
        const Ref<SceneObject> black = NewObject("black", _scene);
        _black = black->Add<CanvasGroup>();
        black->Add<FaderIntro>();
    }
    ~Session() override {
        // These flags and slots are global and would decide how the next test opens.
        VariablePass::Current()->_freeMode = VariablePass::Current()->_storyModePlus = false;
        VariablePass::Current()->_replayChapter = 0;
        ProgressStore::EndReplay();
        ProgressStore::ClearMainQuest(1);
        DestroyNow(GameManager::Instance()->Object());
        DestroyNow(_scene);
        Time::Scale = 1;
    }

    Ref<Chapter> AddChapter(int index) {
        const Ref<Chapter> chapter = NewObject("chapter", _scene)->Add<Chapter>();
        chapter->ChapterIndex = index;
        return chapter;
    }
    void Begin() {
        _scene->SetActive(true);
        // Enough to get past the opening black, which still holds after ten frames.
        RunFrames(12);
    }

    Ref<SceneObject> _scene = NewObject("scene");
    Ref<Chapter> _first, _second;
    Ref<GameLoadManager> _session;
    Ref<CanvasGroup> _black;
};

}  // namespace

TEST_F(Session, OpensAfterASecondOfBlackAlsoDuringAPause) {
    VariablePass::Current()->_freeMode = true;
    Time::Scale = 0;
    _scene->SetActive(true);
    RunFrames(10);
    EXPECT_EQ(_session->State, SessionState::Idle);
    EXPECT_FALSE(InputManager::Input()->LStickAvailable());
    EXPECT_EQ(_black->Alpha, 1);
    EXPECT_EQ(AudioListener::Volume.Total(), 0);

    RunFrames(2);
    EXPECT_EQ(_session->State, SessionState::FreeRoam);
    EXPECT_TRUE(InputManager::Input()->LStickAvailable());
    EXPECT_TRUE(_session->questTimer >= 25 && _session->questTimer <= 60) << _session->questTimer;
    RunFrames(4);
    // The sound fades in after the opening. Four frames later it is about half way, with a
    // tolerance for roughly one frame more or less.
    EXPECT_NEAR(AudioListener::Volume.Total(), 0.5f, 0.11f);
    RunFrames(6);
    EXPECT_EQ(AudioListener::Volume.Total(), 1);
    EXPECT_EQ(_black->Alpha, 0);
}

TEST_F(Session, ExplainsAMissedPromptOnceHeSeesTheCity) {
    const Ref<SceneObject> black = NewObject("black of films", _scene);
    black->Add<CanvasGroup>();
    const auto films = black->Add<SequenceManager>();
    // The assignment yields the flag itself, so the reference follows later changes to it.
    bool& isUnexplained = VariablePass::Current()->isFailedonQTE = true;
    Begin();
    films->InstantBlack(true);
    // The session has long opened by now, but the black of the films still hides the city, so the
    // explanation has to wait.
    RunFrames(20);
    EXPECT_TRUE(isUnexplained);
    films->InstantBlack(false);
    RunFrames(2);
    EXPECT_FALSE(isUnexplained);
}

TEST_F(Session, NobodyCallsForHelpDuringARace) {
    VariablePass::Current()->_freeMode = true;
    Begin();
    NewObject("calls", _scene)->Add<SideQuestManager>();
    const auto races = NewObject("races", _scene)->Add<TraversalChallengeManager>();
    for (const bool isRacing : {false, true}) {
        races->isInChallenge = isRacing;
        _session->questTimer = 10;
        RunFrames(2);
        // During a race the timer is set to a new delay above 10. A timer that merely stood still
        // would read 10 and fail here.
        EXPECT_EQ(_session->questTimer > 10, isRacing) << _session->questTimer;
    }
}

TEST_F(Session, LeadsThroughTheStory) {
    VariablePass::Current()->_storyModePlus = true;
    Begin();
    EXPECT_EQ(TakeJournal(), "chapter 1 in slot 1");
    _first->CompleteChapter();
    // The next chapter follows after a pause that is still running at 28 frames and over at 32.
    RunFrames(28);
    EXPECT_EQ(TakeJournal(), "");
    RunFrames(4);
    EXPECT_EQ(TakeJournal(), "chapter 2 in slot 1") << "its object had to be switched on";
    EXPECT_EQ(_session->ActiveChapter, Ref<MainQuestProgress>(_second));
    _second->CompleteChapter();
    RunFrames(32);
    EXPECT_EQ(_session->State, SessionState::StoryComplete);
}

TEST_F(Session, ReturnsToTheMenuAfterAReplay) {
    VariablePass::Current()->_replayChapter = 2;
    Begin();
    // The replay starts directly with chapter 2 and in slot -1, apart from both story slots.
    EXPECT_EQ(TakeJournal(), "chapter 2 in slot -1");
    EXPECT_FALSE(GameManager::CreditsLookup(100, true)) << "a replay earns nothing";
    _second->CompleteChapter();
    RunFrames(32);
    // No chapter follows and the story isn't completed: the end of a replay leads to the menu.
    EXPECT_TRUE(GameManager::Instance()->fadingToMenu);
}

TEST_F(Session, LeavesTimeBetweenIncidents) {
    struct Case {
        Vec2 Delay;
        float Shortest, Longest;
    };
    // A limit below zero counts as zero. If the upper limit is less than the lower one, it is the
    // delay: {60, 25} always gives 25.
    for (const Case& c : {Case{{25, 60}, 25, 60}, {{60, 25}, 25, 25}, {{-5, 10}, 0, 10}, {{-5, -2}, 0, 0}}) {
        _session->FreeModeQuestDelay = c.Delay;
        for (int i = 0; i < 20; ++i) {
            const float delay = _session->NextFreeRoamQuestDelay();
            EXPECT_TRUE(delay >= c.Shortest && delay <= c.Longest) << delay;
        }
    }
}
