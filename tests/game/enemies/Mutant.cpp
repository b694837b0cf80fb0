/*
 * Puts a summoned SuperMutant before the hovering hero and checks which attacks he picks, whom
 * they hurt, how he takes blows and how he dies. The fixture hangs the hero in the air, and Call
 * sets the boss facing him at a chosen distance. Tests then step the simulation with Run and Wait
 * and read the animator's state to learn what he is doing. Since attacks throw the hero about,
 * most loops force him back to his place before they look again. Boss is shared by the helpers, so
 * one must be summoned before Attack or NextAttack is asked.
 */
#include "engine/animation/Animator.h"
#include "engine/scene/Scene.h"
#include "game/enemies/SuperMutant.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/projectiles/ProjectileBase.h"

#include "tests/game/hero/HeroOnField.h"

using namespace game;

namespace {

class Mutant : public HeroOnField {
public:
    void SetUp() override {
        HeroOnField::SetUp();
        Fps = 30;
        Hero->SetPositionForced({0, 13, 0});
        Self->state = Mode::Hover;
    }
    void TearDown() override {
        // A test may have destroyed him already, which leaves the reference empty. Balls are
        // objects of their own and are removed separately.
        if (Boss) DestroyNow(Boss->Object());
        for (const Ref<ProjectileBase>& ball : Scene::All<ProjectileBase>()) DestroyNow(ball->Object());
        HeroOnField::TearDown();
    }
    void Call(float away) {
        Boss = SelectorSpawner::SpawnSelector("mutant", "mutant", {{0, 0, away}, FromEuler(0, 180, 0)})
                   ->Get<SuperMutant>();
        // 13 is also the height at which SetUp holds the hero, so the two begin level.
        Boss->SetInstantAssend(13);
        Run(0.1f);
    }
    Name Attack() const {
        // During a blend the coming state already names the attack. Without a blend Next has no
        // name and the current state counts.
        const StateInfo& coming = Boss->Animator->Next(0);
        return coming.Name ? coming.Name : Boss->Animator->Current(0).Name;
    }
    /// The next one that begins.
    Name NextAttack() {
        const auto staysUntil = [this](bool busy) {
            Wait([&] {
                Hero->SetPositionForced({0, 13, 0});  // wherever he was thrown
                return Boss->IsBusy() == busy;
            });
        };
        // Waiting for idle first keeps an attack still under way from being taken for the next
        // one.
        staysUntil(false);
        staysUntil(true);
        Run(0.1f);
        // Harm done up to here is wiped out, so a test that reads Health afterwards measures this
        // attack alone.
        Self->Health = 100;
        return Attack();
    }

    Ref<SuperMutant> Boss;
};

TEST_F(Mutant, LungesEveryThirdTimeAndEveryThirdFireIsABarrage) {
    Call(20);
    // Punches stand at places 3, 6 and 9. Without them the fires run Shot, Shot, Barrage, twice
    // over.
    for (const Name attack : {"Shot", "Shot", "Punch", "Barrage", "Shot", "Punch", "Shot", "Barrage", "Punch"})
        EXPECT_TRUE(NextAttack() == attack);
}

TEST_F(Mutant, BurstsWhenTheHeroStaysNear) {
    Call(5);
    EXPECT_TRUE(NextAttack() == "Blast");
    EXPECT_EQ(Self->Health, 100);
    Run(1.7f);
    EXPECT_LT(Self->Health, 95);
    EXPECT_EQ(Scene::All<ProjectileBase>().size(), 5u);
}

TEST_F(Mutant, HurtsWhoeverIsBeforeHim) {
    // Three heights times two attacks make six rounds, each with a boss of its own.
    for (const float height : {1.f, 4.f, 8.f})
        for (const bool lunges : {false, true}) {
            SCOPED_TRACE(testing::Message() << (lunges ? "a lunge" : "a burst") << ", " << height << " m up");
            Self->Health = 100;
            const Vec3 place{0, height, 0};
            Hero->SetPositionForced(place);
            Call(5);
            for (int i = 0; i < 60; ++i) {  // he comes to the hero's height
                Hero->SetPositionForced(place);
                Run(1 / 30.f);
            }
            // The hero is 5 m away: a limit of 20 takes him in and calls for the burst, while 0
            // leaves him out, so that the lunge comes.
            Boss->NearBlastDistance = lunges ? 0 : 20;
            Boss->NearBlastCooldown = Boss->FireBlastCooldown = 0;
            Wait([&] {
                Hero->SetPositionForced(place);
                return Attack() == (lunges ? SuperMutant::PunchState : SuperMutant::BlastState);
            });
            // Balls still flying could do the harm instead, so they go and health is refilled
            // before the attack is measured.
            for (const Ref<ProjectileBase>& ball : Scene::All<ProjectileBase>()) ball->Destroy();
            Run(0.1f);
            Self->Health = 100;
            for (int i = 0; i < 50 && Self->Health == 100; ++i) {
                Hero->SetPositionForced(place);
                Run(1 / 30.f);
            }
            EXPECT_LT(Self->Health, 95);
            // Call overwrites Boss, so the old one must go before the next round.
            DestroyNow(Boss->Object());
        }
}

TEST_F(Mutant, AnswersBlowsThenStaggers) {
    Call(30);
    // With firing put off this long, being busy right after a blow can be read as his answer to
    // it.
    Boss->FireBlastCooldown = 1e6f;
    int hits = 0, hitsToCounter = 8;  // or he staggers first
    for (; hits < 20 && Attack() != SuperMutant::StaggerState; ++hits) {
        Wait([&] { return !Boss->IsBusy(); });
        Boss->TargetCombat->TakeDamage(1, false);
        Run(0.05f);
        // Keeps the earliest answer: busy after the blow at hits = 3 gives 4. If none comes, the 8
        // stands.
        if (Boss->IsBusy()) hitsToCounter = std::min(hitsToCounter, hits + 1);
    }
    EXPECT_GE(hitsToCounter, 3);
    EXPECT_GE(hits, 8);
    EXPECT_LE(hits, 13);
}

TEST_F(Mutant, HisLungeEndsAtTheFistThatMeetsIt) {
    // An unmet lunge must hurt the hero and leave the boss on his feet. A met one must spare the
    // hero, stagger the boss and cost him at least 100 health. Each check compares with isMet and
    // so covers both rounds.
    for (const bool isMet : {false, true}) {
        if (Boss) DestroyNow(Boss->Object());
        Call(20);
        Boss->FireBlastCooldown = 0.5f;
        const float whole = Boss->TargetCombat->Health;
        Wait([&] {
            Hero->SetPositionForced({0, 13, 0});
            return Attack() == SuperMutant::PunchState;
        });
        for (const Ref<ProjectileBase>& ball : Scene::All<ProjectileBase>()) ball->Destroy();
        Boss->IsLeapMet = isMet;
        Self->Health = 100;
        Run(1.6f);
        EXPECT_EQ(Self->Health == 100, isMet);
        EXPECT_EQ(Attack() == SuperMutant::StaggerState, isMet);
        EXPECT_EQ(Boss->TargetCombat->Health <= whole - 100, isMet);
    }
}

TEST_F(Mutant, FallsOutOfTheAirOnce) {
    Call(20);
    int deaths = 0;
    Boss->onDead.Add(Boss.Raw(), [&deaths] { ++deaths; });
    Wait([&] { return Boss->IsBusy(); });
    // Each of the three blows is deadly by itself, yet the death may be announced just once.
    for (int i = 0; i < 3; ++i) Boss->TargetCombat->TakeDamage(1e6f, false);
    EXPECT_LT(Wait([&] { return Boss->Animator->Bone(HumanBone::Hips)->Position().y < 1.5f; }), 4);
    EXPECT_EQ(deaths, 0) << "a film may follow: first one wants to see him fall";
    Run(3);
    EXPECT_EQ(deaths, 1);
    EXPECT_TRUE(Attack() == SuperMutant::DeathState);
    EXPECT_TRUE(Scene::All<ProjectileBase>().empty());
}

}  // namespace
