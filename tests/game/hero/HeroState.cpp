// What the hero's condition allows him.
#include "engine/FrameLoop.h"
#include "engine/scene/SceneObject.h"
#include "game/hero/VyrnState.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

class HeroState : public testing::Test {
protected:
    void SetUp() override { Hero = VyrnState::Instance(); }
    // The state is shared through Instance(), so it is destroyed lest energy or death pass to the
    // next test.
    void TearDown() override { DestroyNow(Hero->Object()); }
    static void Run(float seconds) {
        for (int i = 0; i < RoundToInt(seconds * 20); ++i) engine::FrameLoop::Run(0.05);
    }
    Ref<VyrnState> Hero;
};

using Energy = VyrnState::SkillEnergy;

}  // namespace

TEST_F(HeroState, AnEmptiedBarStaysEmptyForAWhile) {
    EXPECT_TRUE(Energy::SpendEnergy(100));  // all of it
    Run(4.9f);
    EXPECT_EQ(Hero->Energy, 0);
    // Six seconds in all: five of rest, then one that brings about 10.
    Run(1.1f);
    EXPECT_NEAR(Hero->Energy, 10, 1.1f);

    EXPECT_FALSE(Hero->ConsumeEnergy(50));  // more than there is: nothing is taken,
    EXPECT_GT(Hero->Energy, 0);
    EXPECT_FALSE(Energy::SpendEnergy(50));  // but who tries to use a power is drained
    EXPECT_EQ(Hero->Energy, 0);
    EXPECT_TRUE(Hero->isEnergyDrained());
    EXPECT_TRUE(Hero->ConsumeEnergy(0));
}

TEST_F(HeroState, HeHoldsAPunchBackWithoutGettingEnergy) {
    // Just short of what the punch needs: a second of refilling would make it up, but none comes
    // while he charges. Two frames without the flag are enough.
    Hero->Energy = 39.9f;
    Hero->isChargeAttacking = true;
    Run(1);
    EXPECT_FALSE(Energy::ChargePunch_Check());
    Hero->isChargeAttacking = false;
    Run(0.1f);
    EXPECT_TRUE(Energy::ChargePunch_Check());
}

TEST_F(HeroState, HeDiesOnceAndLivesTwice) {
    std::string heard;
    Hero->OnDead.Add(Hero.Raw(), [&heard](bool dead) { heard += dead ? "dead " : "alive "; });
    Hero->TakeDamage(-5);
    // However soon he dies, the blows that follow must not report it again.
    for (int blow = 0; blow < 3; ++blow) Hero->TakeDamage(60);
    Hero->Revive();
    Hero->Health = 10;
    // This would kill, were he not spared for a while after Revive(); 5.2 s later the same blow
    // does. The second Revive() adds nothing to what is heard.
    Hero->TakeDamage(60);
    EXPECT_FALSE(Hero->IsDead()) << "he lies in the fire that felled him";
    Run(5.2f);
    Hero->TakeDamage(60);
    Hero->Revive();
    EXPECT_EQ(heard, "dead alive dead ");
}

TEST_F(HeroState, NobodyIsCaughtWhileHeLiesDeadOrWhenHeGetsUp) {
    Hero->SetNulliteState(true, false);
    Hero->TakeDamage(1000);
    Hero->Revive();
    EXPECT_FALSE(Hero->isNulliteState);
    Run(5.2f);
    Hero->TakeDamage(1000);
    Hero->SetNulliteState(true, false);
    EXPECT_FALSE(Hero->isNulliteState);
}

TEST_F(HeroState, ItTellsOnceAFrameHowHeMoves) {
    int told = 0;
    Hero->OnStateChange.Add(Hero.Raw(), [&told](VyrnState::State) { ++told; });
    // Changed and changed back within one frame, it leaves nothing to tell.
    Hero->state = VyrnState::State::Flight;
    Hero->state = VyrnState::State::Locomotion;
    Run(0.05f);
    EXPECT_EQ(told, 0);
    Hero->state = VyrnState::State::Flight;
    Run(0.1f);
    EXPECT_EQ(told, 1);
}

TEST_F(HeroState, HeKnowsTheTunnelThatHeLeaves) {
    // The level part of the direction is what counts: (0, 5, 2) itself rises 68 degrees, yet a
    // heading 45 degrees aside is accepted.
    Hero->RegisterBuildingHoleExit({0, 5, 2});
    EXPECT_TRUE(Hero->IsLeavingBuildingHole(FromEuler(0, 45, 0) * Forward));
    EXPECT_FALSE(Hero->IsLeavingBuildingHole(FromEuler(0, 46, 0) * Forward));
    Run(0.15f);
    EXPECT_FALSE(Hero->IsLeavingBuildingHole(Forward));

    Hero->SetInsideBuilding(true);
    // One call holds for 0.15 s but not for 0.25, so it must be repeated while he is inside.
    Run(0.15f);
    EXPECT_TRUE(Hero->isInsideBuilding());
    Run(0.1f);
    EXPECT_FALSE(Hero->isInsideBuilding());
}
