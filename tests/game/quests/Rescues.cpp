// People who wait for the hero: under stones, in the water, in the air.
#include "content/people/Pedestrian.h"
#include "content/people/Townsfolk.h"
#include "game/destruction/PropDestruction.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/people/AIPedestrianController.h"
#include "game/population/CityAliveManager.h"
#include "game/quests/Onlookers.h"
#include "game/quests/StuckBetweenInstance.h"
#include "game/quests/SwimRescueQuest.h"
#include "game/story/FallingNPCQuest.h"
#include "game/story/SwimNPCQuest.h"
#include "tests/engine/physics/Stage.h"
#include "tests/game/people/QuietCity.h"

namespace game {
namespace {

// Every test gets a stage with a quiet city on it. The city also serves as the owner of the
// listeners, since it stays when a quest or a heap is gone.
class Rescues : public Stage {
protected:
    Rescues() { City = MakeQuietCity(Empty()); }
    Ref<CityAliveManager> City;
};

TEST_F(Rescues, WhoeverLiesUnderStonesIsFreeOnceOrLost) {
    // Two ways to be freed, by breaking the stones or by their simply vanishing, and two without a
    // rescue: the person dies, or the heap is aborted. The first two are told once, the others not
    // at all.
    enum class Fate { Broken, NoStones, Dies, TakenAway };
    struct Case {
        Fate Happens;
        int Told;
        bool Lives;
    };
    for (const Case& test : {Case{Fate::Broken, 1, true}, Case{Fate::NoStones, 1, true}, Case{Fate::Dies, 0, false},
                             Case{Fate::TakenAway, 0, true}}) {
        SCOPED_TRACE(int(test.Happens));
        const auto heap =
            SelectorSpawner::SpawnSelector({"under stones", "somebody", 0}, Pose{})->Get<StuckBetweenInstance>();
        int told = 0;
        heap->OnFinish.Add(&*City, [&told] { ++told; });
        // Held apart from the heap, which is gone by the time the person is looked at.
        const Ref<GenericPedestrian> person = heap->SpawnedNPC;
        ASSERT_TRUE(person);
        if (test.Happens == Fate::NoStones)
            for (const Ref<PropDestruction>& stone : heap->Stones) DestroyNow(stone->Object());
        Steps(5);
        if (test.Happens == Fate::Dies) person->UnRegisterDestroy();
        if (test.Happens == Fate::TakenAway) heap->Abort();
        // Runs over a copy of the list, so that it doesn't matter what breaking a stone does to
        // the heap's own. Before each blow, the last one included, nobody may have been told.
        if (test.Happens == Fate::Broken)
            for (const Ref<PropDestruction>& stone : std::vector(heap->Stones)) {
                EXPECT_EQ(told, 0) << "the last stone still lies there";
                stone->DestroyPropInstant(Vec3(0));
            }
        Steps(5);
        EXPECT_EQ(told, test.Told);
        // After a rescue the heap outlives the news by a while; after a death or an abort it has
        // gone within these five steps.
        EXPECT_EQ(bool(heap), told > 0) << "it stays until he has got up";
        Steps(400);
        EXPECT_FALSE(heap);
        EXPECT_EQ(bool(person), test.Lives);
        // Whoever lives must have left the state Custom, or he would stay bound to a heap that no
        // longer exists.
        if (person) EXPECT_NE(static_cast<AIPedestrianController&>(*person).state, PedestrianState::Custom);
    }
}

TEST_F(Rescues, SwimmersGetEnoughTimeAndTheirLivesBack) {
    const auto difficulty = std::make_shared<SideQuestDifficultyData>();
    // The range asks for 150, but the time expected below is the number of swimmers times
    // SecondsPerTarget.
    difficulty->SwimRescue.QuestTimer = {150, 150};
    // The count is drawn from 2 to 9 and must still not exceed MaxTargetToSave.
    difficulty->SwimRescue.TargetToSave = {2, 9};
    const auto quest = Empty()->Add<SwimRescueQuest>();
    quest->Difficulty = difficulty;
    quest->StartQuest();
    EXPECT_GE(quest->targetToSave, 2);
    EXPECT_LE(quest->targetToSave, SwimRescueQuest::MaxTargetToSave);
    EXPECT_EQ(quest->questTimer, float(quest->targetToSave) * SwimRescueQuest::SecondsPerTarget);
    // Fetched before the abort, because the quest is destroyed soon after while its swimmers stay.
    const auto swimmers = quest->Swimmers();
    ASSERT_EQ(int(swimmers.size()), quest->targetToSave);
    quest->AbortQuest();
    Steps(5);
    EXPECT_FALSE(quest);
    for (const Ref<GenericPedestrian>& swimmer : swimmers) {
        EXPECT_EQ(static_cast<AIPedestrianController&>(*swimmer).state, PedestrianState::Locomotion);
        // The city may clear them away again like other people; a skip left behind would keep them
        // for good.
        EXPECT_FALSE(City->PedestrianSpawner.IsAutoDestroySkipped(swimmer->Object()));
    }
}

TEST_F(Rescues, WhoHasOnlyJustComeRunsToTheHeroToo) {
    const auto crowd = Empty()->Add<Onlookers>();
    crowd->Invite({20, 0, 0}, Vec3(0), PedestrianPreset::Default);
    // No step lies between the two calls, so the person invited a moment ago has to hear this one
    // as well.
    crowd->ComeTo(Vec3(0), 1);
    Steps(5);
    const auto people = Scene::All<AIPedestrianController>();
    ASSERT_EQ(people.size(), 1u);
    EXPECT_TRUE(people[0]->IsCelebrating());
}

TEST_F(Rescues, TheStoryHearsOnceHowItEnds) {
    std::vector<SwimNPCResult> swam;
    std::vector<FallingNPCResult> fell;
    const auto swim = Empty()->Add<SwimNPCQuest>();
    const SwimNPCQuest::Listener hearSwim(&*City, [&swam](SwimNPCResult result) { swam.push_back(result); });
    const auto fall = Empty()->Add<FallingNPCQuest>();
    const FallingNPCQuest::Listener hearFall(&*City, [&fell](FallingNPCResult result) { fell.push_back(result); });
    const auto person = [this] { return City->ManualSpawnPedestrian(Vec3(0), NoRotation, false, 3, false, false); };

    // With a listener alone and no person, the end is Lost, and it is told within the call, before
    // any step.
    swim->Begin(hearSwim);  // nobody is there to be saved
    fall->Begin(hearFall);
    EXPECT_EQ(swam, std::vector{SwimNPCResult::Lost});
    EXPECT_EQ(fell, std::vector{FallingNPCResult::Lost});

    swim->useTimer = true;
    swim->timerDuration = 0.5f;
    const Ref<GenericPedestrian> swimmer = person(), falls = person();
    // No listener is passed this time: the one from the first Begin still hears the result.
    swim->Begin(swimmer, {3, 9, 3});
    fall->Begin(falls, {0, 0, 0});
    // The person is lifted to dropHeight as soon as the quest begins, again before any step.
    EXPECT_NEAR(falls->Object()->Position().y, fall->dropHeight, 0.1f);
    Steps(100);
    EXPECT_EQ(swam, (std::vector{SwimNPCResult::Lost, SwimNPCResult::TimedOut}));
    // The swimmer's time has run out by now, but the fall has no such end and goes on until its
    // person is lost.
    EXPECT_TRUE(fall->IsRunning());
    falls->UnRegisterDestroy();
    Steps(100);
    EXPECT_EQ(fell, (std::vector{FallingNPCResult::Lost, FallingNPCResult::Lost}));

    fall->Begin(person(), {0, 0, 0});
    // Unlike a loss, a cancelled quest tells no one, so the count stays at two.
    fall->Cancel();
    Steps(10);
    EXPECT_EQ(fell.size(), 2u) << "nobody is told";
}

}  // namespace
}  // namespace game
