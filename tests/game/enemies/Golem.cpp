/*
 * Plays out fights between the hero and a golem spawned from the game's own assets. A test places
 * the hero, calls the golem, and waits for a change in his attack layer, his rock target or his
 * stones; the simulated time this takes is often the result. Call switches the stones off, so
 * tests about them switch them on and then restart the component. The hero is put back or healed
 * wherever a blow would spoil the next measurement.
 */
#include "game/enemies/Nullem.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/tables/AnimHashes.h"
#include "game/hero/fight/VyrnCombatTarget.h"

#include "tests/game/hero/HeroOnField.h"

using namespace game;

namespace {

/// The hero stands in the middle; the golem stands where he was put: there is no ground for him to walk on.
class Golem : public HeroOnField {
public:
    void SetUp() override {
        HeroOnField::SetUp();
        Fps = 30;
    }
    void TearDown() override {
        // A golem that has died removes himself, so there may be none left to destroy.
        if (All) DestroyNow(All);
        HeroOnField::TearDown();
    }
    // Replaces any former golem. He stands `away` metres along z and is turned by 180 degrees to
    // face the hero's side.
    void Call(float away) {
        if (All) DestroyNow(All);
        All = SelectorSpawner::SpawnSelector("golem", "golem", {{0, 0, away}, FromEuler(0, 180, 0)});
        Boss = All->FirstInChildren<Nullem>();
        Boss->enableNulliteStones = false;
    }
    Name Attack() const {
        // During a blend the state he is going into counts, so an attack is seen from its first
        // moment and not when the blend is over.
        const StateInfo& coming = Boss->animator->Next(Nullem::AttackLayer);
        return coming.Name ? coming.Name : Boss->animator->Current(Nullem::AttackLayer).Name;
    }
    bool Stands() const { return Attack() == AnimHashes::Null; }
    void StandAt(Vec3 place) {
        Hero->SetPositionForced(place);
        // The hero's state must fit his height, since moving him by force doesn't change it: above
        // 2 m he hovers.
        Self->state = place.y > 2 ? VyrnState::State::Hover : VyrnState::State::Locomotion;
    }

    Ref<SceneObject> All;
    Ref<Nullem> Boss;
};

TEST_F(Golem, AnswersToWhereTheHeroIs) {
    struct Case {
        const char* What;
        Vec3 Hero;
        Name Attack;
        float After;  // seconds
    };
    // The golem is at z = 10, so the distances along the ground are 4, 9, 14 and 2 m. In the last
    // case the hero is 16 m up, and the golem throws although he is near.
    const Case cases[] = {{"at his feet", {0, 1, 6}, "Punch", 0},
                          {"near", {0, 1, 1}, "Slam", 0},
                          {"far", {0, 1, -4}, "Throw", 5},
                          {"above his head", {0, 16, 8}, "Throw", 5}};
    for (const Case& at : cases) {
        SCOPED_TRACE(at.What);
        StandAt(at.Hero);
        Call(10);
        EXPECT_NEAR(Wait([&] { return !Stands(); }), at.After, 0.2f);
        EXPECT_TRUE(Attack() == at.Attack);
    }
}

TEST_F(Golem, RestsAtLeastFiveSecondsBetweenAttacks) {
    StandAt({0, 1, 5});
    Call(10);
    Boss->globalAttackCooldown = 2;
    Boss->nearAttackCooldown = 0;
    Wait([&] { return !Stands(); });
    // Measured from the start of one attack to the start of the next; the shorter cooldown of 2
    // seconds doesn't lower the five.
    const double first = Time::Now();
    Wait([&] { return Stands(); });
    EXPECT_LT(Self->Health, 100);
    // The blow may have thrown him out of reach.
    StandAt({0, 1, 5});
    Wait([&] { return !Stands(); });
    EXPECT_NEAR(float(Time::Now() - first), 5, 0.15f);
}

TEST_F(Golem, RockComesDownWhereTheHeroStood) {
    // The dodge comes first, because a hit leaves the hero in the nullite state, which nothing
    // here clears.
    for (const bool moves : {true, false}) {
        Self->Health = 100;
        StandAt({0, 1, -6});
        Call(10);
        Boss->rockThrowCooldown = 0;
        // Vec3(0) means that no target is chosen yet. Once it is, it stays: 6 m to the side is
        // enough to escape.
        Wait([&] { return Boss->RockTarget() != Vec3(0); });
        if (moves) StandAt({6, 1, -6});
        Run(4);
        EXPECT_EQ(Self->isNulliteState, !moves);
        EXPECT_EQ(Self->Health < 100, !moves);
    }
}

TEST_F(Golem, StonesProtectHimUntilTheLastIsBroken) {
    StandAt({0, 1, -40});
    Call(10);
    // Puts throws off for longer than the test lasts.
    Boss->rockThrowCooldown = 1e6f;
    Boss->enableNulliteStones = true;
    Boss->SetEnabled(false);
    Boss->SetEnabled(true);
    VyrnCombatTarget& body = *Boss->TargetCombat;
    const auto hurt = [&] {
        const float before = body.Health;
        body.TakeDamage(100, false);
        return before - body.Health;
    };
    EXPECT_NEAR(hurt(), 100, 0.1f);
    Run(12.5f);
    ASSERT_TRUE(Boss->IsProtected());
    // Under protection 5 of 100 points get through.
    EXPECT_NEAR(hurt(), 5, 0.1f);
    Run(3);  // until all of them have grown
    // A copy, because the golem's own list changes while its stones are being broken.
    const std::vector<Ref<SceneObject>> ring(Boss->Stones().begin(), Boss->Stones().end());
    for (const Ref<SceneObject>& stone : ring) {
        EXPECT_TRUE(Boss->IsProtected());
        stone->Get<VyrnCombatTarget>()->TakeDamage(1000, false);
    }
    EXPECT_NEAR(hurt(), 100, 0.1f);
    Run(5);
    EXPECT_FALSE(Boss->IsProtected());
    // The next ring protects him about 6 seconds after the last stone broke.
    EXPECT_NEAR(Wait([&] { return Boss->IsProtected(); }), 1, 0.8f);
}

TEST_F(Golem, GrowsNoStonesBelowAHillThatIsNotThereYet) {
    StandAt({0, 1, -40});
    Call(10);
    All->SetPosition({0, 25, 10});
    Boss->enableNulliteStones = true;
    Boss->SetEnabled(false);
    Boss->SetEnabled(true);
    // Longer than the 12.5 seconds after which he is protected on level ground.
    Run(16);
    EXPECT_FALSE(Boss->IsProtected());
}

TEST_F(Golem, AttacksWhoBreaksHisStonesAsTheyGrow) {
    StandAt({0, 1, 5});
    Call(10);
    Boss->enableNulliteStones = true;
    Boss->SetEnabled(false);
    Boss->SetEnabled(true);
    int attacks = 0;
    for (int i = 0; i < 400; ++i) {
        const bool stood = Stands();
        Run(0.1f);
        // Counts the change from standing to attacking, so an attack that spans several slices of
        // 0.1 seconds counts once. His agro state is no attack.
        attacks += stood && !Stands() && Attack() != Boss->agroState;
        while (Boss->IsProtected()) Boss->Stones().front()->Get<VyrnCombatTarget>()->TakeDamage(1000, false);
        StandAt({0, 1, 5});
        // 40 seconds of blows would otherwise kill the hero.
        Self->Health = 100;
    }
    EXPECT_GT(attacks, 2);
}

TEST_F(Golem, DiesOnceAndLeavesOnlyStones) {
    StandAt({0, 1, -6});
    Call(10);
    Boss->rockThrowCooldown = 0;
    Wait([&] { return Boss->RockTarget() != Vec3(0); });
    // Gives the throw time to go on, so that he dies with the rock in his hand.
    Run(0.3f);
    const Ref<SceneObject> hand = Boss->animator->Bone(HumanBone::RightHand);
    const auto holdsRock = [&] { return bool(hand->Find("rock")); };
    EXPECT_TRUE(holdsRock());
    int deaths = 0;
    Boss->OnDead.Add(Boss.Raw(), [&deaths] { ++deaths; });
    // Each blow alone would be deadly, yet his death is announced once.
    for (int i = 0; i < 3; ++i) Boss->TargetCombat->TakeDamage(1e6f, false);
    EXPECT_EQ(deaths, 1);
    Run(0.1f);
    EXPECT_FALSE(holdsRock());
    EXPECT_LT(Wait([&] { return !All; }), 5);
}

}  // namespace
