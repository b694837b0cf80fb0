// An incident begins once and ends once, whatever happens in it, and pays for what it was.
#include "content/Offered.h"
#include "content/interface/hud/Hud.h"
#include "engine/FrameLoop.h"
#include "engine/core/Routine.h"
#include "engine/ui/Text.h"
#include "game/hero/movement/VyrnInsideCheck.h"
#include "game/hud/CelebrationBox.h"
#include "game/hud/GameplayHUD.h"
#include "game/hud/ScreenMarker.h"
#include "game/language/Sentence.h"
#include "game/quests/QuestInstance.h"
#include "game/quests/SideQuestManager.h"
#include "game/races/TraversalChallengeManager.h"
#include "game/session/GameManager.h"
#include "game/session/progress/ProgressStore.h"
#include "tests/Near.h"

using namespace game;

namespace {

/// Does what a test asks of it, and keeps what was asked of it.
class TriedQuest : public QuestInstance {
public:
    // Each value picks one place where the quest throws: in BeginQuest, in TickQuest, in a routine
    // that BeginQuest started, or in OnQuestResult before anything is paid.
    enum class Mistake { None, AtBegin, InFrame, InRoutine, AtEnd };
    // Static, because the manager makes the quest itself and a test has no instance to set
    // beforehand. The value outlives a test, so SetUp puts it back.
    static inline Mistake Makes = Mistake::None;
    static inline std::vector<std::string> Asked;
    static inline bool Helps = true, MeetsHim = true;

private:
    bool CanMeetHim() const override { return MeetsHim; }
    bool HasHelped() const override { return Helps; }
    void OnQuestResult(QuestResult result) override {
        // Noted before the throw, so that Asked shows the call even when it fails. The throw comes
        // ahead of GrantRewards, so a mistake at the end pays nothing.
        Asked.push_back("result");
        if (Makes == Mistake::AtEnd) throw std::runtime_error("a mistake");
        GrantRewards(result);
    }
    void BeginQuest() override {
        Asked.push_back("begin");
        if (Makes == Mistake::AtBegin) throw std::runtime_error("a mistake");
        if (Makes == Mistake::InRoutine) StartRoutine(Fail());
        // The callback notes "near" once the hero is inside the radius and may be met.
        ArmStartRadius(10, {this, [] { Asked.push_back("near"); }});
    }
    void TickQuest() override {
        // Nothing is noted here: this runs again and again, and the tests compare Asked as a
        // whole.
        if (Makes == Mistake::InFrame) throw std::runtime_error("a mistake");
    }
    void CleanupQuest(QuestResult) override { Asked.push_back("clean"); }
    Routine Fail() {
        // The wait moves the throw out of BeginQuest and into a later frame, so the error comes
        // from the routine and not from the start.
        co_await Seconds(0.05);
        throw std::runtime_error("a mistake");
    }
};
using Mistake = TriedQuest::Mistake;

// Sets up a manager whose building fire is the quest above. Begin starts it through the manager
// like any other incident, Run lets frames pass, and Earned and Liked compare the store with the
// balances noted before. ProgressStore is static, so the tests count differences and not totals.
class Quests : public testing::Test {
protected:
    void SetUp() override {
        TriedQuest::Makes = Mistake::None;
        TriedQuest::Asked.clear();
        TriedQuest::Helps = true;
        Manager = NewObject("incidents")->Add<SideQuestManager>();
        // The key leads to the category Tried below, so StartQuest(BuildingFire) makes a
        // TriedQuest that is paid as a building fire.
        Manager->BuildingFirePreset = {"tried", "quest", 0};
        Credits = ProgressStore::Credits();
        Reputation = ProgressStore::Reputation();
    }
    void TearDown() override {
        for (const Ref<SceneObject>& object :
             {Ref<SceneObject>(Manager->Object()), Ref<SceneObject>(GameManager::Instance()->Object())})
            DestroyNow(object);
    }
    // Hands back whatever is active after the request. While one is still running, that is the old
    // one and not a new one.
    Ref<QuestInstance> Begin() {
        Manager->StartQuest(SideQuestType::BuildingFire);
        return Manager->CurrentActiveQuest;
    }
    int Earned() const { return ProgressStore::Credits() - Credits; }
    int Liked() const { return ProgressStore::Reputation() - Reputation; }
    static void Run(float seconds) {
        // Fifty frames make a second, so Run(0.1f) is five. Rounding keeps a small float error
        // from costing a frame.
        for (int i = 0; i < RoundToInt(seconds * 50); ++i) engine::FrameLoop::Run(0.02);
    }

    Ref<SideQuestManager> Manager;
    int Credits = 0, Reputation = 0;
};

const content::Category<PrefabHolder> Tried{"tried", [] {
                                                const Ref<SceneObject> quest = NewTemplate("tried");
                                                quest->Add<TriedQuest>();
                                                return std::vector<PrefabHolder::Container>{{"quest", {quest}}};
                                            }};

}  // namespace

TEST_F(Quests, AMistakeEndsThem) {
    for (const Mistake mistake : {Mistake::AtBegin, Mistake::InFrame, Mistake::InRoutine, Mistake::AtEnd}) {
        SCOPED_TRACE(int(mistake));
        TriedQuest::Makes = mistake;
        TriedQuest::Asked.clear();
        std::vector<QuestResult> ends;
        // The event is static and the lambda holds a reference to a local of this pass, so the
        // listener has to be removed before the pass ends.
        const auto hear = QuestInstance::OnAnyQuestEnd.Add(
            &*Manager, [&ends](Ref<QuestInstance>, QuestResult result) { ends.push_back(result); });
        const Ref<QuestInstance> quest = Begin();
        // Five frames of 0.02 s: enough for the first TickQuest and for the routine that fails
        // after 0.05 s.
        Run(0.1f);
        // This mistake needs an end to happen in; the other three have ended the quest by
        // themselves.
        if (mistake == Mistake::AtEnd) Manager->AbortQuest();
        Run(0.1f);
        QuestInstance::OnAnyQuestEnd.Remove(hear);
        EXPECT_FALSE(quest);
        EXPECT_FALSE(Manager->isActiveQuest());
        EXPECT_EQ(ends, std::vector{QuestResult::Aborted});
        // The exact list shows that a mistake neither skips the cleaning nor brings a second
        // result, not even when OnQuestResult itself throws.
        EXPECT_EQ(TriedQuest::Asked, (std::vector<std::string>{"begin", "result", "clean"}));
    }
    TriedQuest::Makes = Mistake::None;
    EXPECT_TRUE(Begin()) << "another one can begin";
}

TEST_F(Quests, PayOnceForWhatTheyWere) {
    const auto difficulty = std::make_shared<SideQuestDifficultyData>();
    // Both ends of each range are equal, so the roll leaves nothing to chance.
    difficulty->BuildingFire.Earns = {{300, 300}, {-8, -8}, {0, 0}};
    struct Case {
        bool IsRolled;
        QuestResult Result;
        int Credits, Reputation;
    };
    // Without a difficulty a success pays 250 credits and 25 reputation, and a failure costs 25
    // reputation. With one, the 300 credits replace the 250 and reputation stays as it is.
    for (const Case& test : {Case{false, QuestResult::Success, 250, 25}, Case{false, QuestResult::Failed, 0, -25},
                             Case{false, QuestResult::Aborted, 0, 0}, Case{true, QuestResult::Success, 300, 0},
                             Case{true, QuestResult::Failed, 0, 0}}) {
        SCOPED_TRACE(Concat(test.IsRolled, " ", int(test.Result)));
        // Noted anew for each case, as the store keeps what the case before has paid.
        Credits = ProgressStore::Credits();
        Reputation = ProgressStore::Reputation();
        Manager->Difficulty = test.IsRolled ? difficulty : nullptr;
        const Ref<QuestInstance> quest = Begin();
        quest->EndQuest(test.Result);
        EXPECT_FALSE(Manager->isActiveQuest()) << "at once";
        // A second end with another result must change nothing: after Failed it would otherwise
        // add the credits of a success.
        quest->SucceedQuest();
        EXPECT_EQ(Earned(), test.Credits);
        EXPECT_EQ(Liked(), test.Reputation);
        Run(0.1f);
    }
}

/// Who only looked on is paid like anybody else, but nobody tells him that he did well.
TEST_F(Quests, ThankOnlyWhoHasHelped) {
    const Ref<SceneObject> hud = content::PutHud()->Object();
    const auto regret = std::make_shared<Sentence>("The fire was faster.");
    struct Case {
        QuestResult Result;
        bool HasHelped;
        std::shared_ptr<Sentence> Regret;
        std::string First;
        size_t Messages;  // with credits and reputation
    };
    // Taken from the box itself, so the test doesn't depend on the wording.
    const std::string done = CelebrationBox::Instance()->s_Completed->GetSentence(Language::EN),
                      lost = CelebrationBox::Instance()->s_Failed->GetSentence(Language::EN);
    // A helper's success shows the headline, the credits and the reputation, hence 3. A failure
    // has no credits to tell of, hence 2. The onlooker sees one line, the regret, although he is
    // paid. Without a regret a failure falls back on the box's own sentence.
    for (const Case& test : {Case{QuestResult::Success, true, regret, done, 3},
                             Case{QuestResult::Success, false, regret, "The fire was faster.", 1},
                             Case{QuestResult::Failed, true, regret, "The fire was faster.", 2},
                             Case{QuestResult::Failed, true, nullptr, lost, 2}}) {
        SCOPED_TRACE(Concat(int(test.Result), " ", test.HasHelped));
        Credits = ProgressStore::Credits();
        TriedQuest::Helps = test.HasHelped;
        const Ref<QuestInstance> quest = Begin();
        // Has to be set before EndQuest, which puts up the messages at once.
        quest->Regret = test.Regret;
        quest->EndQuest(test.Result);
        const auto messages = CelebrationBox::Instance()->ParentPanel->Children();
        ASSERT_EQ(messages.size(), test.Messages);
        EXPECT_EQ(messages[0]->FirstInChildren<Text>(true)->Get(), test.First);
        EXPECT_EQ(Earned() > 0, test.Result == QuestResult::Success);
        // Messages left in the panel would be counted in the next case.
        CelebrationBox::ClearAll();
        Run(0.1f);
    }
    DestroyNow(hud);
}

TEST_F(Quests, OnlyOneAtATime) {
    const Ref<QuestInstance> first = Begin();
    EXPECT_EQ(Begin(), first);
    Manager->AbortQuest();
    EXPECT_NE(Begin(), first);
}

TEST_F(Quests, WaitUntilHisRaceIsOverAndTheyCanMeetHim) {
    const auto races = NewObject("races")->Add<TraversalChallengeManager>();
    // Asked isn't cleared between the passes, so the last entry decides. Each pass adds "begin"
    // first, which keeps an older "near" from counting.
    const auto isMet = [] { return TriedQuest::Asked.back() == "near"; };
    for (const bool isRacing : {false, true})
        for (const bool flewOn : {false, true}) {
            SCOPED_TRACE(Concat(isRacing, " ", flewOn));
            races->isStarting = isRacing;
            // One obstacle at a time: either a race is starting and he could be met, or there is
            // no race and he can't be met.
            TriedQuest::MeetsHim = isRacing;
            const Ref<VyrnInsideCheck> radius = Begin()->StartRadius;
            const auto sign = NewObject("sign", Manager->CurrentActiveQuest->Object())->Add<ScreenMarker>();
            sign->Settings = std::make_shared<ScreenMarkerSettings>();
            // The radius is told by hand that the hero is inside; nobody has to fly there.
            radius->OnInsideStateChanged(true);
            Run(0.1f);
            EXPECT_FALSE(isMet());
            // A race hides the sign. That they can't meet him yet doesn't.
            EXPECT_EQ(sign->IsEnabled(), !isRacing);
            if (flewOn) radius->OnInsideStateChanged(false);
            races->isStarting = false;
            TriedQuest::MeetsHim = true;
            Run(0.1f);
            // Whoever is still inside when the obstacle goes is met without entering again;
            // whoever flew on in the meantime is not.
            EXPECT_EQ(isMet(), !flewOn);
            EXPECT_TRUE(sign->IsEnabled());
            // Without this the next Begin would hand back the same quest.
            Manager->AbortQuest();
        }
    DestroyNow(races->Object());
}
