/*
 * Checks what is remembered of a player: credits, reputation, story, kills and records, then the
 * modes, timed rewards and promotions of VariablePass, and last the analytics. Most tests change
 * something through ProgressStore, go through Restart and compare what comes back from the
 * preferences. Others write odd values straight into the preferences to see how they are read. All
 * of this state is global, so the fixture resets the store both before and after each test.
 */
#include "game/session/progress/ProgressStore.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/services/Analytics.h"
#include "engine/platform/services/StandIns.h"
#include "engine/scene/Scene.h"
#include "game/session/GameLoadManager.h"
#include "game/session/progress/KillTracker.h"
#include "game/session/progress/VariablePass.h"
#include "tests/Journal.h"
#include "tests/Victim.h"

#include <gtest/gtest.h>

#include <limits>

using namespace game;

namespace {

constexpr int Largest = std::numeric_limits<int>::max();

class Progress : public testing::Test {
protected:
    void SetUp() override {
        Journal.clear();
        StartAnew();
    }
    void TearDown() override { StartAnew(); }
    static void StartAnew() {
        Preferences::DeleteAll();
        ProgressStore::EndReplay();
        ProgressStore::ReloadData();
    }
    /// Everything that isn't stored is gone.
    static void Restart() {
        // The order matters: what wasn't stored is lost on reopening, and the store can only read
        // the old state again once the preferences are open.
        Preferences::StoreNow();
        Preferences::Reopen();
        ProgressStore::ReloadData();
    }
};

}  // namespace

TEST_F(Progress, WhatThePlayerEarnedIsThereAfterARestart) {
    EXPECT_EQ(ProgressStore::Credits(), 100) << "what everybody starts with";
    EXPECT_TRUE(ProgressStore::AddCredits(250) && ProgressStore::SpendCredits(30));
    ProgressStore::ReputationAdd(-40);
    ProgressStore::SetMainQuest(0, 3, 2, 1);
    ProgressStore::SetMainQuest(1, 7, 0, 0);
    // The name contains the colon and the bar that also separate entries in the stored text, so it
    // has to survive being written and read.
    ProgressStore::SetTraversalBestTime("harbour: east|west", 1, 81.237f);
    ProgressStore::SetSelectedSuit(4);
    ProgressStore::RecordKill(2, NPCGender::Thug);
    Restart();
    EXPECT_EQ(ProgressStore::Credits(), 320);
    EXPECT_EQ(ProgressStore::Reputation(), -40);
    EXPECT_EQ(ProgressStore::GetMainQuest(0).SubSteps, 2);
    EXPECT_EQ(Preferences::Text("MainQuest_SaveData"), "0:3,2,1|1:7,0,0");
    // Compared exactly, so the text must keep every digit the float needs. The same time again is
    // no new record, hence the refusal in the next line.
    EXPECT_EQ(ProgressStore::TryGetTraversalBestTime("harbour: east|west", 1), 81.237f);
    EXPECT_FALSE(ProgressStore::SetTraversalBestTime("harbour: east|west", 1, 81.237f));
    EXPECT_EQ(ProgressStore::SelectedSuit(), 4);
    EXPECT_EQ(ProgressStore::GetTotalKills(), 1);
}

TEST_F(Progress, CreditsThatSomebodyEditedAreWorthNothing) {
    const auto quiet = [](Log::Level level, const std::string&) {
        if (level == Log::Level::Warning) Note("warned");
    };
    // Each edit spoils one part of the stored credits: a flipped bit in the value, another nonce,
    // a wrong tag and a missing tag.
    void (*const edits[])() = {
        [] { Preferences::Set("Credits_Value_v1", Preferences::Int("Credits_Value_v1") ^ 1024); },
        [] { Preferences::Set("Credits_Nonce_v1", 0); },
        [] { Preferences::Set("Credits_Tag_v1", std::string_view("AAAA")); },
        [] { Preferences::Delete("Credits_Tag_v1"); }};
    for (void (*const edit)() : edits) {
        ProgressStore::SetCredits(5000);
        edit();
        Log::Forget();
        const Log::Reader reader = Log::SetReader(quiet);
        Restart();
        Log::SetReader(reader);
        // Not the 100 of a new game, even when the tag is missing altogether. The rejected amount
        // is replaced by zero, to which the 7 below are added.
        EXPECT_EQ(ProgressStore::Credits(), 0);
        EXPECT_EQ(TakeJournal(), "warned");
        Restart();
        EXPECT_TRUE(ProgressStore::AddCredits(7)) << "what comes after is sound again";
        Restart();
        EXPECT_EQ(ProgressStore::Credits(), 7);
    }
}

TEST_F(Progress, CreditsWaitForTheirKey) {
    ProgressStore::SetCredits(5000);
    const std::filesystem::path root = Files::Root();
    // The key isn't found under this root, so the stored 5000 can't be confirmed for the time
    // being.
    Files::SetRoot(root / "elsewhere");
    const Log::Reader reader = Log::SetReader([](Log::Level, const std::string&) {});
    Restart();
    EXPECT_TRUE(ProgressStore::AddCredits(7)) << "one can play, but nothing is stored";
    Log::SetReader(reader);
    Files::SetRoot(root);
    // Restart stores before it reads. Had the credits of the session without a key reached the
    // preferences, they would now replace the 5000.
    Restart();
    EXPECT_EQ(ProgressStore::Credits(), 5000);
}

TEST_F(Progress, NumbersStayWithinTheirLimits) {
    ProgressStore::SetCredits(Largest);
    // Each call is made only if the one before it returned false, so all three must refuse: a sum
    // beyond the largest int, an addition of nothing and a negative price.
    EXPECT_FALSE(ProgressStore::AddCredits(1) || ProgressStore::AddCredits(0) || ProgressStore::SpendCredits(-5));
    EXPECT_FALSE(ProgressStore::CanSpend(-1));
    EXPECT_EQ(ProgressStore::Credits(), Largest);
    ProgressStore::SetCredits(-3);
    EXPECT_EQ(ProgressStore::Credits(), 0);

    // Reputation stays between -1000 and 1000. The second and fourth changes are the largest and
    // the smallest int, which would overflow if they were simply added to 1000 or -1000.
    for (const auto& [change, then] : {std::pair(5000, 1000), {Largest, 1000}, {-5000, -1000}, {-Largest - 1, -1000}}) {
        ProgressStore::ReputationAdd(change);
        EXPECT_EQ(ProgressStore::Reputation(), then) << "after " << change;
    }
    Preferences::Set("Kills_v1_0_1", Largest);
    // A negative count is taken as none, so one kill makes it 1 and not -7. The full count beside
    // it stays where it is, and so does the total.
    Preferences::Set("Kills_v1_0_2", -8);
    ProgressStore::RecordKill(0, NPCGender::Male);
    ProgressStore::RecordKill(0, NPCGender::Female);
    ProgressStore::RecordKill(4, NPCGender::Female);
    EXPECT_EQ(ProgressStore::GetKills(0, NPCGender::Male), Largest);
    EXPECT_EQ(ProgressStore::GetKills(0, NPCGender::Female), 1);
    EXPECT_EQ(ProgressStore::GetTotalKills(), Largest);
}

TEST_F(Progress, BrokenTextsLoseOnlyWhatIsBroken) {
    Preferences::Set("MainQuest_SaveData",
                     std::string_view("0:3,2,1|junk||:4,4,4|5:1,2|1:x,2,3|2:4,5|2:1,1,1,9|0:4,0,0"));
    Preferences::Set("TraversalChallenge_SaveData", std::string_view("a_1:1.5e1|:3|b_1:|c:d_2:20"));
    ProgressStore::ReloadData();
    std::string slots;
    for (const auto& [slot, record] : ProgressStore::MainQuest_SaveData)
        slots += Concat(slot, ':', record.CurrentChapter, record.SubSteps, record.ProgressionSteps, ' ');
    // Of the three entries for slot 0 and 2 that could be read, the later ones win. Slot 1 reads
    // its x as 0 and keeps 2 and 3, the fourth number of slot 2 is ignored, and slot 5 is dropped
    // for having only two.
    EXPECT_EQ(slots, "0:400 1:023 2:111 ");
    EXPECT_EQ(ProgressStore::TryGetTraversalBestTime("a", 1), 15);
    // Two of four entries are kept. The time of a_1 is written as 1.5e1 and read as 15.
    EXPECT_EQ(ProgressStore::TraversalChallenge_SaveData.size(), 2u);
}

TEST_F(Progress, AReplayLeavesNoTrace) {
    const Ref<SceneObject> scene = NewObject("scene");
    scene->Add<GameLoadManager>();
    ProgressStore::SetMainQuest(0, 5, 1, 0);
    ProgressStore::RecordMissionFailed();
    ProgressStore::BeginReplay(0);
    // Without a slot this goes to the selected one, which is the replay's for now: chapter 1, step
    // 3.
    ProgressStore::SetMainQuest(1, 3, 2);
    ProgressStore::RecordMissionFailed();
    EXPECT_EQ(ProgressStore::GetMainQuest().SubSteps, 3);
    ProgressStore::ClearMainQuest(ProgressStore::ReplaySlot);
    // Clearing the replay slot has led back to slot 0. Writing to the replay slot afterwards must
    // not touch the chapter 5 that is stored there.
    ProgressStore::SetMainQuest(ProgressStore::ReplaySlot, 9, 9, 9);
    EXPECT_EQ(ProgressStore::GetMainQuest().CurrentChapter, 5);
    EXPECT_EQ(ProgressStore::GetTotalMissionFailed(), 1);
    EXPECT_EQ(ProgressStore::GetMissionFailed(1), 1);

    // In free mode a kill is counted under a category of its own, so it outlasts the clearing of
    // the story in slot 0, which does take the failed missions with it.
    GameLoadManager::Instance()->FreeMode = true;
    KillTracker::RecordKill(NPCGender::Police);
    EXPECT_EQ(ProgressStore::GetKills(ProgressStore::FreeModeCategory, NPCGender::Police), 1);
    ProgressStore::ClearMainQuest(0);
    EXPECT_EQ(ProgressStore::GetTotalMissionFailed(), 0);
    EXPECT_EQ(ProgressStore::GetTotalKills(), 1);
    DestroyNow(scene);
}

/// Each chapter pays a credit.
static void EarnForever() {
    Preferences::Reopen();
    ProgressStore::ReloadData();
    for (;;) {
        // Chapter and credit change with no frame between them, so credits are 100 plus the
        // chapter in any state saved during a frame.
        ProgressStore::SetMainQuest(0, ProgressStore::GetMainQuest(0).CurrentChapter + 1, 0, 0);
        ProgressStore::AddCredits(1);
        RunFrames(1);
    }
}
static const Victim Earner{"earning", EarnForever};

TEST_F(Progress, AGameKilledWhileSavingKeepsTheOldStateOrTheNewOne) {
    // Gives the first life a stored beginning at chapter 0 with 100 credits.
    Preferences::StoreNow();
    int chapter = 0;
    for (int life = 0; life < 12; ++life) {
        // Spreads the twelve kills from 0 to 11 * 977 = 10747, so that they fall at different
        // moments.
        Earner.KillWhileStoring(unsigned(life * 977 % 12000));
        Preferences::Reopen();
        ProgressStore::ReloadData();
        EXPECT_GE(ProgressStore::GetMainQuest(0).CurrentChapter, chapter);
        chapter = ProgressStore::GetMainQuest(0).CurrentChapter;
        // A mixture of an old and a new state would break this sum. It ends the test at once, as
        // the later lives build on this one.
        ASSERT_EQ(ProgressStore::Credits(), 100 + chapter);
    }
    EXPECT_GT(chapter, 12);
}

// ---- from scene to scene ----

TEST_F(Progress, ModesOpenWithTheStory) {
    // Free mode opens at chapter 2, step 1, and story mode plus at chapter 7, step 2. The chapter
    // counts before the step, so 8.0 is further than 7.2. Plus is completed at the same point in
    // slot 1.
    struct {
        int Slot, Chapter, Step;
        bool FreeMode, Plus, PlusCompleted;
    } const steps[] = {{0, 2, 0, false, false, false}, {0, 2, 1, true, false, false}, {0, 7, 1, true, false, false},
                       {0, 7, 2, true, true, false},   {0, 8, 0, true, true, false},  {1, 7, 2, true, true, true}};
    EXPECT_FALSE(VariablePass::FREEMODE_UNLOCKED());
    for (const auto& [slot, chapter, step, freeMode, plus, plusCompleted] : steps) {
        ProgressStore::SetMainQuest(slot, chapter, step, 0);
        EXPECT_EQ(VariablePass::FREEMODE_UNLOCKED(), freeMode) << chapter << '.' << step;
        EXPECT_EQ(VariablePass::STORYMODE_PLUS(), plus) << chapter << '.' << step;
        EXPECT_EQ(VariablePass::STORYMODE_PLUS_COMPLETED(), plusCompleted) << chapter << '.' << step;
    }
}

TEST_F(Progress, RewardsRunOutInRealTime) {
    Time::Scale = 0;
    VariablePass::GrantUnlimitedEnergy(200);
    // Energy adds up, but to 300 at most: 200 + 200 gives 300, of which 298 are left after ten
    // frames of 0.2 seconds.
    VariablePass::GrantUnlimitedEnergy(200);
    VariablePass::GrantSuitTrial(250);
    RunFrames(10, 0.2f);
    Time::Scale = 1;
    EXPECT_NEAR(VariablePass::UnlimitedEnergyRemaining(), 298, 0.1f);
    EXPECT_NEAR(VariablePass::SuitTrialRemaining(), 248, 0.1f);
    // A suit trial replaces the one before it. If it were added to the 248 seconds left, it would
    // still run after the 1.2 seconds below.
    VariablePass::GrantSuitTrial(1);
    RunFrames(6, 0.2f);
    EXPECT_FALSE(VariablePass::SUIT_TRIAL());
    VariablePass::ClearUnlimitedEnergy();
    EXPECT_FALSE(VariablePass::UNLIMITED_ENERGY());
}

TEST_F(Progress, EachPromotionHasItsTurn) {
    // The repeated b and the empty id don't count, so two of the three promotions have been shown.
    // The third, c, completes the cycle and empties it.
    for (const char* id : {"a", "b", "b", ""}) VariablePass::MarkPromotionShown(id, 3);
    VariablePass::SetFREEMODE_INCIDENTS(false);
    Restart();
    EXPECT_EQ(VariablePass::PromotionCycle(), (std::vector<std::string>{"a", "b"}));
    VariablePass::LoadFreeModeIncidents();
    EXPECT_FALSE(VariablePass::FREEMODE_INCIDENTS());
    VariablePass::SetFREEMODE_INCIDENTS(true);
    VariablePass::MarkPromotionShown("c", 3);
    EXPECT_TRUE(VariablePass::PromotionCycle().empty());
}

// ---- analytics ----

TEST_F(Progress, AnalyticsTellShortlyHowTheGameIsPlayed) {
    std::deque<std::string>& events = StandIns::AnalyticsEvents;
    Analytics::Use(nullptr);
    events.clear();
    VyrnAnalytics::SessionStarted(false, true, 4);
    // This kill is dropped for good: no thug appears among the events expected below.
    VyrnAnalytics::RecordKill(NPCGender::Thug);
    VyrnAnalytics::FlushKills();
    EXPECT_TRUE(events.empty()) << "before they have begun";

    VyrnAnalytics::Bootstrap();
    VyrnAnalytics::SessionStarted(true, true, 4);
    // Characters such as the slash become underscores, and a half second goes to the even
    // neighbour: 12.5 gives 12 and 13.5 gives 14. A long name is cut after 64 characters.
    VyrnAnalytics::ChapterCompleted("The Fall/1!", 12.5f);
    VyrnAnalytics::ChapterCompleted(std::string(70, 'x'), 13.5f);
    VyrnAnalytics::CreditsEarned(0, "Event", "x");
    VyrnAnalytics::CreditsSpent(40, VyrnAnalytics::ItemSuit, "");
    // Amounts of zero or less send nothing, so neither the -1 here nor the credits of 0 above
    // leave an event.
    VyrnAnalytics::SideQuestRescues(SideQuestType::WaterRescue, 2, -1);
    for (int i = 0; i < 3; ++i) VyrnAnalytics::RecordKill(NPCGender::Police);
    VyrnAnalytics::RecordKill(NPCGender(7));
    // In these 62 seconds the kills go out by themselves, as one sum for each kind. The value 7
    // names no known kind and is left out.
    RunFrames(310, 0.2f);
    const std::deque<std::string> expected = {"dimension 1 = FreeMode",
                                              "Session:FreeMode = 0",
                                              "Complete FreeMode:The Fall_1_ = 12",
                                              "Complete FreeMode:" + std::string(64, 'x') + " = 14",
                                              "Sink Credits:Suit:unknown = 40",
                                              "Rescued:FreeMode:WaterRescue = 2",
                                              "Kills:FreeMode:Police = 3"};
    EXPECT_EQ(events, expected);
    DestroyNow(Scene::First<VyrnAnalyticsRunner>()->Object());
    Analytics::Use(nullptr);
}
