// How a chapter goes from step to step, counts what the hero has done for the city, and goes on another day.
#include "game/cinematics/SequenceInstance.h"
#include "game/hud/QuestInstructionHUD.h"
#include "game/quests/QuestInstance.h"
#include "game/story/MainQuestObjectHandler.h"
#include "game/story/MainQuestProgress.h"

#include "engine/core/Raised.h"
#include "engine/core/Text.h"
#include "tests/Journal.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

// A chapter of three steps: 0 waits for the bell, 1 waits for the calls in Progression, and 2
// completes the chapter. Each entry into a step is noted, and the note tells a start or a
// resumption from a move onward.
class Chapter : public MainQuestProgress {
public:
    Chapter() {
        // With these off, a chapter does nothing until a test starts it and sends it quests.
        AutoStart = ShowProgressionOnHUD = AutoRequestQuests = ProgressionOnChapterStart = false;
        UseProgression = true;
        // The flag on meteors lets failed ones count as well; aborted ones don't.
        Progression = {{SideQuestType::Crime, 3}, {SideQuestType::Meteor, 2, true}};
    }
    using MainQuestProgress::BeginsAgainHere, MainQuestProgress::TriesAgain;
    Event<> Bell;
    bool Breaks = false;
    std::shared_ptr<QuestInstructionData> Calls;

private:
    Routine EnterStep(int step, bool first) override {
        Note(Concat(first ? "begins at " : "step ", step));
        if (step == 0) return Waits();
        return step == 1 ? AnswerCalls(Calls) : End();
    }
    Routine Waits() {
        co_await Raised(Bell);
        // Missing never gets an object, so with Breaks set the step fails here and the NextStep
        // below isn't reached.
        if (Breaks) Missing->NextStep();
        NextStep();
    }
    Routine End() {
        CompleteChapter();
        // Makes this a coroutine, so that it can return a Routine although it waits for nothing.
        co_return;
    }
    Ref<Chapter> Missing;
};

class Call : public QuestInstance {
    void BeginQuest() override {}
    void OnQuestResult(QuestResult) override {}
};

// The store outlives each test, so slot 0 is cleared before and after. Only the scene is rebuilt
// by Begin.
struct Story : testing::Test {
    Story() {
        Journal.clear();
        ProgressStore::SetSelectedMainQuestSlot(0);
        ProgressStore::ClearMainQuest(0);
        Begin();
    }
    ~Story() override {
        DestroyNow(Scene);
        ProgressStore::ClearMainQuest(0);
    }
    // Acts like a new start of the game: the chapter object is new and remembers nothing, while
    // the store keeps what was saved.
    void Begin() {
        if (Scene) DestroyNow(Scene);
        Scene = NewObject("story");
        It = Scene->Add<Chapter>();
    }
    // The type must be set before the quest ends, since it decides which entry of Progression
    // counts it. The two frames let the chapter react.
    void Answer(SideQuestType type, QuestResult result) {
        const auto call = NewObject("call", Scene)->Add<Call>();
        call->QuestType = type;
        call->EndQuest(result);
        RunFrames(2);
    }
    // Chapter, step and the number of counted quests, in this order.
    static std::string Saved() {
        const MainQuestSlot slot = ProgressStore::GetMainQuest(0);
        return Concat(slot.CurrentChapter, " ", slot.SubSteps, " ", slot.ProgressionSteps);
    }

    Ref<SceneObject> Scene;
    Ref<Chapter> It;
};

}  // namespace

TEST_F(Story, GoesFromStepToStepAndKeepsWhereThePlayerIs) {
    It->StartChapter();
    EXPECT_EQ(Saved(), "1 0 0");
    RunFrames(2);
    It->Bell();
    RunFrames(2);
    EXPECT_EQ(Saved(), "1 1 0");
    for (int i = 0; i < 3; ++i) Answer(SideQuestType::Crime, QuestResult::Success);
    Answer(SideQuestType::Crime, QuestResult::Success);  // it has enough of these
    Answer(SideQuestType::Meteor, QuestResult::Aborted);
    EXPECT_EQ(Saved(), "1 1 3");
    // Each kind weighs the same, however many quests it asks for: 3 of 3 and 0 of 2 give (1 + 0) /
    // 2 = 0.5, not 3 / 5.
    EXPECT_FLOAT_EQ(It->Progress01, 0.5f);
    for (int i = 0; i < 2; ++i) Answer(SideQuestType::Meteor, QuestResult::Failed);
    // The second meteor fills the last entry, so step 2 follows and completes the chapter. The
    // slot then points to the start of chapter 2.
    EXPECT_EQ(Saved(), "2 0 0");
    EXPECT_EQ(It->State, ChapterState::Completed);
    EXPECT_FALSE(MainQuestProgress::ActiveChapter);
    EXPECT_EQ(TakeJournal(), "begins at 0, step 1, step 2");
}

TEST_F(Story, StillWantsTheOtherCallsAfterTheFilmOfOne) {
    It->Calls = std::make_shared<QuestInstructionData>();
    It->StartChapter();
    It->GoToStep(1);
    // Takes away what step 1 has shown, so the instruction can only be back if the end of a
    // sequence shows it again.
    QuestInstructionHUD::Clear();
    SequenceInstance::OnAnySequenceEnd(nullptr);
    RunFrames(2);
    EXPECT_EQ(QuestInstructionHUD::Data(), It->Calls);
}

TEST_F(Story, GoesOnAnotherDay) {
    // Only the sum is stored. It is dealt out in the order of Progression: of 4, crimes take 3 and
    // meteors get the remaining 1.
    ProgressStore::SetMainQuest(0, 1, 1, 4);
    It->StartChapter();
    EXPECT_EQ(TakeJournal(), "begins at 1");
    EXPECT_EQ(It->Progression[0].Count, 3);
    EXPECT_EQ(It->Progression[1].Count, 1);

    // 5 is all that is asked for, so step 1 ends without another call.
    ProgressStore::SetMainQuest(0, 1, 1, 5);
    Begin();
    It->StartChapter();
    RunFrames(3);
    EXPECT_EQ(TakeJournal(), "begins at 1, step 2") << "all that was asked for had been done before";
}

TEST_F(Story, WhoHasLostAFightNeedNotCrossTheCityForItAgain) {
    It->StartChapter();
    // Leaves a mark for chapter 1, step 0. It outlives the chapter object, which Begin destroys.
    It->BeginsAgainHere();
    Begin();
    EXPECT_TRUE(It->TriesAgain());

    // Starting a chapter as a replay must not use up the mark of the real story.
    ProgressStore::BeginReplay(1);
    It->StartChapter();
    ProgressStore::EndReplay();
    Begin();
    EXPECT_TRUE(It->TriesAgain()) << "a chapter that is heard again is another story";
    // The mark holds only for the place where it was made, so a slot at step 1 doesn't match it.
    ProgressStore::SetMainQuest(0, 1, 1, 0);
    EXPECT_FALSE(It->TriesAgain()) << "he hears the chapter from elsewhere";
    ProgressStore::SetMainQuest(0, 1, 0, 0);
    It->StartChapter();
    It->Bell();
    RunFrames(2);
    Begin();
    EXPECT_FALSE(It->TriesAgain()) << "that one is won";
}

TEST_F(Story, AWaitEndsWithItsStep) {
    It->StartChapter();
    It->GoToStep(1);
    // Step 0 was still waiting for this bell when it was left. If its routine lived on, it would
    // call NextStep and the chapter would be at 2.
    It->Bell();
    RunFrames(2);
    EXPECT_EQ(It->CurrentStep, 1);
}

TEST_F(Story, AMistakeInAStepLosesTheMissionInsteadOfThePlayer) {
    // The total goes on from test to test, so only the difference counts.
    const int before = ProgressStore::GetTotalMissionFailed();
    It->Breaks = true;
    It->StartChapter();
    It->Bell();
    RunFrames(2);
    EXPECT_EQ(ProgressStore::GetTotalMissionFailed(), before + 1);
    EXPECT_EQ(Saved(), "1 0 0");
}

TEST_F(Story, TheCityShowsHowFarItHasCome) {
    const Ref<SceneObject> drawing = NewObject("drawing", Scene), bare = NewObject("bare stone", Scene),
                           once = NewObject("only then", Scene);
    const auto handler = NewObject("what stays", Scene)->Add<MainQuestObjectHandler>();
    // The first rule holds from chapter 4, step 1 onward: drawing appears and bare goes. Positions
    // are compared by chapter first, so {3, 5, 9} is before it and {5, 0, 0} after it. ExactOnly
    // shows its object at {4, 1, 2} and nowhere else.
    handler->Rules = {{.From = {4, 1}, .Objects = {drawing}, .InvertedObjects = {bare}},
                      {.From = {4, 1, 2}, .Mode = QuestObjectRuleMode::ExactOnly, .Objects = {once}}};
    struct Case {
        StoryPosition At;
        const char* Shows;
    };
    for (const auto& [at, shows] : {Case{{1, 0, 0}, "bare stone"},
                                    {{3, 5, 9}, "bare stone"},
                                    {{4, 1, 0}, "drawing"},
                                    {{4, 1, 2}, "drawing, only then"},
                                    {{5, 0, 0}, "drawing"}}) {
        ProgressStore::SetMainQuest(0, at.Chapter, at.Step, at.Quest);
        // The position is written to the store and then announced, so that the handler looks
        // again.
        MainQuestProgress::OnSlotWritten(at.Chapter, at.Step, at.Quest);
        RunFrames(1);
        for (const auto& object : {drawing, bare, once})
            if (object->IsActive()) Note(object->Name);
        EXPECT_EQ(TakeJournal(), shows);
    }
}
