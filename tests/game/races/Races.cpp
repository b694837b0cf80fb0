// Races and the arena: who may fly what, what it pays, and that nothing of it stays behind.
#include "content/foes/swarms/Swarms.h"
#include "game/arena/BatSwarmChallenge.h"
#include "game/enemies/BatBunch.h"
#include "game/foundation/areas/BoxRegion.h"
#include "game/foundation/control/InputManager.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/fight/VyrnLaserTarget.h"
#include "game/races/TraversalChallengeManager.h"
#include "game/session/PhysicsTriggerEvent.h"
#include "game/session/progress/ProgressStore.h"
#include "tests/game/hero/HeroOnField.h"

using namespace game;

namespace {

/// A race of three gates with some levels, on a field.
class Races : public HeroOnField {
protected:
    void SetUp() override {
        HeroOnField::SetUp();
        Manager = NewObject("races")->Add<TraversalChallengeManager>();
        // No countdown, so that a race is under way within the 0.1 s that Fly allows for it.
        Manager->CountdownSteps = 0;
        Manager->Checkpoint = {"races", "gate", 0};
        Manager->TraveralBar = {"races", "bar", 0};
        Race = NewObject("race")->Add<TraversalChallenge>();
        Race->ID = "tried";
        // Records are static and decide which levels are open and what they pay, so those of an
        // earlier test have to go.
        ProgressStore::TraversalChallenge_SaveData.clear();
        Credits = ProgressStore::Credits();
    }
    void TearDown() override {
        // The races go before the field they were set up on, in the reverse order of SetUp.
        for (const Ref<SceneObject>& object : {Ref<SceneObject>(Manager->Object()), Ref<SceneObject>(Race->Object())})
            DestroyNow(object);
        HeroOnField::TearDown();
    }
    void AddLevel(bool isLocked) {
        const auto level = NewObject("level", Ref<SceneObject>(Race->Object()))->Add<TraversalChallengeInstance>();
        level->isLocked = isLocked;
        for (int i = 1; i <= 3; ++i) {
            level->Checkpoints.push_back(NewObject("place", Ref<SceneObject>(level->Object())));
            // The gates stand in a line at 100, 200 and 300.
            level->Checkpoints.back()->SetPosition({0, 30, 100.f * float(i)});
        }
        Race->Levels.push_back(level);
    }
    /// Flies a level through all its gates, if it begins.
    bool Fly(int level, float seconds = 0.1f) {
        Manager->StartChallenge(Race, level);
        Run(0.1f);
        // A locked level never gets into the challenge; the caller learns it from this result.
        if (!Manager->isInChallenge) return false;
        Run(seconds);
        // The gates are reported by hand, one call for each of the three, so the hero needn't
        // move.
        for (int i = 0; i < 3; ++i) Manager->OnCheckpointReached(nullptr);
        return true;
    }
    // Returns what came in since the last call and makes the present balance the new start, so
    // each step is counted by itself.
    int Earned() { return ProgressStore::Credits() - std::exchange(Credits, ProgressStore::Credits()); }

    Ref<TraversalChallengeManager> Manager;
    Ref<TraversalChallenge> Race;
    int Credits = 0;
};

}  // namespace

TEST_F(Races, OpenOneAfterTheOtherAndPayMostTheFirstTime) {
    for (const bool isLocked : {true, true, true, false, true}) AddLevel(isLocked);
    struct Step {
        int Level;
        bool Begins;
        int Pays;
    };
    // Level 0 opens although it is marked as locked, level 3 because it isn't, and the others once
    // the level before them is cleared. A first clear pays 300 and 25 more per level, so level 2
    // gives 350. A repeat pays a quarter, rounded: 325 gives 81, and 350 gives 87.5, so 88.
    for (const Step& step :
         {Step{1, false, 0}, Step{0, true, 300}, Step{2, false, 0}, Step{1, true, 325}, Step{1, true, 81},
          Step{0, true, 75}, Step{3, true, 375}, Step{4, true, 400}, Step{2, true, 350}, Step{2, true, 88}}) {
        SCOPED_TRACE(step.Level);
        EXPECT_EQ(Fly(step.Level), step.Begins);
        EXPECT_EQ(Earned(), step.Pays);
        EXPECT_FALSE(Manager->isInChallenge || Manager->currentCheckpoint);
    }
    // Level 19 leaves the even steps, which would give 775, and higher numbers pay the same as it
    // does.
    EXPECT_EQ(Manager->ComputeClearCredits(19, true), 1000);
    EXPECT_EQ(Manager->ComputeClearCredits(25, true), 1000) << "as the last one that is known";
    // 300 + 18 * 25 = 750, and a quarter of that is 187.5, rounded up.
    EXPECT_EQ(Manager->ComputeClearCredits(18, false), 188);
    // Numbers outside the five levels count as open.
    EXPECT_TRUE(Race->IsUnlocked(7) && Race->IsUnlocked(-1));
}

TEST_F(Races, GoOnUntilTheLastGateOrTheEndOfTheTime) {
    AddLevel(false);
    Race->Levels[0]->Time = 0;  // counts as one second
    Manager->StartChallenge(Race, 0);
    Run(0.2f);
    while (!Self->IsDead()) Self->TakeDamage(VyrnState::MaxHealth);
    // Together 0.4 s have passed, less than the one second allowed, so death alone would have to
    // be what ends the race.
    Run(0.2f);
    EXPECT_TRUE(Manager->isInChallenge) << "he may get up again";
    Self->Revive();
    // A whole second more is past the limit in any case. No gate was reached, so there is no
    // record and no pay, and the controls are his again.
    Run(1);
    EXPECT_FALSE(Manager->isInChallenge || Manager->currentCheckpoint);
    EXPECT_FALSE(ProgressStore::HasTraversalRecord("tried", 0));
    EXPECT_FALSE(InputManager::Input()->DisableInputs());
    EXPECT_EQ(Earned(), 0);
}

TEST_F(Races, ShowTheFirstGateBeforeItCounts) {
    AddLevel(false);
    // Three steps take longer than the 0.3 s below, so the gate is looked at while the start is
    // still being counted down.
    Manager->CountdownSteps = 3;
    Manager->StartChallenge(Race, 0);
    Run(0.3f);
    ASSERT_TRUE(Manager->isStarting && Manager->currentCheckpoint);
    Manager->OnCheckpointReached(nullptr);
    EXPECT_EQ(Manager->checkpointsReached, 0);
    // Switching the manager off in the middle of a countdown must clear both the start and the
    // gate that is already shown.
    Manager->Object()->SetActive(false);  // a chapter begins
    Run(0.1f);
    EXPECT_FALSE(Manager->isStarting || Manager->currentCheckpoint);
}

TEST_F(Races, WithoutAStartLeaveHimHisHands) {
    AddLevel(false);
    // The level keeps its entry in the list, but the place behind it is gone, so the race has
    // nowhere to start.
    DestroyNow(Race->Levels[0]->Checkpoints[0]);
    Manager->StartChallenge(Race, 0);
    Run(0.2f);
    EXPECT_FALSE(InputManager::Input()->DisableInputs());
    EXPECT_FALSE(TraversalChallengeManager::IsRunning()) << "he can try another one";
}

TEST_F(Races, WhoIsPutFarAwayLeavesHisTunnel) {
    Self->SetInsideBuilding(true);
    // Being put somewhere doesn't by itself end the stay in a building; two units are too little,
    // and the distance below is enough.
    Hero->SetPositionForced(Place() + Vec3(0, 0, 2));
    EXPECT_TRUE(Self->isInsideBuilding()) << "still in it";
    Hero->SetPositionForced({0, 40, 400});
    EXPECT_FALSE(Self->isInsideBuilding());
}

// ---- the arena ----

namespace {

// Builds a whole arena with three bats, a region and a way in. A round begins with Enter, ends by
// KillAll, by death or by staying outside too long, and GoAwayAndBack is needed before the next
// Enter counts.
class Arena : public HeroOnField {
protected:
    void SetUp() override {
        HeroOnField::SetUp();
        const Ref<SceneObject> object = NewObject("arena");
        // Switched off while it is put together, so that nothing starts before all its fields and
        // children are there.
        object->SetActive(false);
        Fight = object->Add<BatSwarmChallenge>();
        Fight->ID = "tried";
        Fight->IntroSequenceKey = "";
        Fight->BatCount = 3;
        Fight->KillBar = {"arena", "bar", 0};
        Fight->Region = NewObject("region", object)->Add<BoxRegion>();
        // Reaches 100 to each side: the tests use 90 as inside and 150 as outside.
        Fight->Region->Size = Vec3(200);
        Fight->EnterPoint = NewObject("way in", object)->Add<PhysicsTriggerEvent>();
        const Ref<SceneObject> bats = NewObject("bats", object);
        Fight->Swarm = bats->Add<BatBunch>();
        Fight->Swarm->BatPrefab = {"swarm", "bat"};
        // All three bats are there within the 0.1 s that Enter waits.
        Fight->Swarm->SpawnInterval = 0.01f;
        object->SetActive(true);
        ProgressStore::TraversalChallenge_SaveData.clear();
        Run(0.1f);
        Credits = ProgressStore::Credits();
    }
    void TearDown() override {
        DestroyNow(Fight->Object());
        HeroOnField::TearDown();
    }
    void Enter() {
        // The trigger is fired by hand, so the hero's own place doesn't matter here.
        Fight->EnterPoint->EnterEvent(nullptr);
        Run(0.1f);
    }
    void KillAll() {
        // Each bat is found by one component and hit through another on the same object; one
        // normal hit is enough.
        for (const auto& bat : Fight->Swarm->Object()->InChildren<VyrnCombatTarget>())
            bat->Object()->Get<VyrnLaserTarget>()->TakeDamage(Vec3(0), Up, LaserType::Normal);
    }
    int Earned() { return ProgressStore::Credits() - std::exchange(Credits, ProgressStore::Credits()); }
    void GoAwayAndBack() {
        Hero->SetPositionForced({0, 2, 50});
        Run(0.1f);
        Hero->SetPositionForced({0, 2, 0});
        Run(0.1f);
    }

    Ref<BatSwarmChallenge> Fight;
    int Credits = 0;
};

}  // namespace

TEST_F(Arena, PaysMostForTheBestTime) {
    struct Round {
        float Seconds;
        int Pays;
    };
    // The first round sets a record and pays 1500. The second is slower and pays 500. The third
    // beats the first and pays 1500 again.
    for (const Round& round : {Round{1, 1500}, Round{2, 500}, Round{0.1f, 1500}}) {
        SCOPED_TRACE(round.Seconds);
        Enter();
        ASSERT_TRUE(Fight->isActive);
        EXPECT_EQ(Fight->Swarm->KilledCount(), 0) << "each round begins anew";
        Run(round.Seconds);
        KillAll();
        // The round is already won, so this must neither take the pay back nor end it a second
        // time.
        Fight->AbortChallenge();  // the first end counts
        Run(0.1f);
        EXPECT_EQ(Earned(), round.Pays);
        EXPECT_FALSE(BatSwarmChallenge::IsRunning() || Fight->Swarm->Object()->IsActive());
        Enter();
        EXPECT_FALSE(Fight->isActive) << "he has to go away first";
        GoAwayAndBack();
    }
}

TEST_F(Arena, IsLostOutsideAndByDeath) {
    Enter();
    Hero->SetPositionForced({0, 2, 150});
    Run(3);
    Hero->SetPositionForced({0, 2, 90});
    Run(0.1f);
    // Coming back sets the time outside to zero; the 3 s so far are forgotten.
    EXPECT_EQ(Fight->outsideTime, 0);
    Hero->SetPositionForced({0, 2, 150});
    Run(4);
    // 3 + 4 s would be too much if they were added up, but 4 s in one stretch are allowed. With
    // 1.5 more, 5.5 s, the round is lost.
    EXPECT_TRUE(Fight->isActive);
    Run(1.5f);
    EXPECT_FALSE(BatSwarmChallenge::IsRunning());

    GoAwayAndBack();
    Enter();
    EXPECT_TRUE(Fight->isActive);
    while (!Self->IsDead()) Self->TakeDamage(VyrnState::MaxHealth);
    // No frame runs in between. A race waits for him to get up again; the arena doesn't.
    EXPECT_FALSE(BatSwarmChallenge::IsRunning()) << "at once";
    EXPECT_EQ(Earned(), 0);
    EXPECT_FALSE(ProgressStore::HasTraversalRecord("tried", 0));
}
