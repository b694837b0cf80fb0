/*
 * Checks the helpers that bring chance into the game: shuffled picks, triggers with a limit,
 * repeating timers and the choice of a bump animation. The picks are random, so the tests ask for
 * properties that hold for any order of draws, such as a set or a sum, while triggers and timers
 * are fixed by chances of 0 or 1 and by steps that floats hold exactly.
 */
#include "game/foundation/chance/IntervalTimer.h"
#include "game/foundation/chance/LimitedTrigger.h"
#include "game/foundation/chance/ShuffleBag.h"
#include "game/foundation/tables/MechAnimHashes.h"
#include "game/foundation/tables/PedestrianAnimHashes.h"

#include <gtest/gtest.h>

#include <set>

using namespace game;

TEST(Chance, ABagDealsEachItemOnceAPass) {
    ShuffleBag<int> bag({1, 2, 3});
    // A set swallows duplicates, so an item dealt twice within a pass leaves fewer than three and
    // the comparison fails.
    for (int pass = 0; pass < 20; ++pass)
        EXPECT_EQ((std::set{bag.GetNext(), bag.GetNext(), bag.GetNext()}), (std::set{1, 2, 3}));

    ShuffleBag<int> empty, single({7});
    EXPECT_FALSE(empty.isInitialized());
    EXPECT_EQ(empty.GetNext(), 0);
    EXPECT_EQ(single.GetNext() + single.GetNext(), 14);
}

TEST(Chance, APickerNeverRepeatsItself) {
    Name last;
    std::set<int> hits;
    for (int i = 0; i < 50; ++i) {
        const Name hit = MechAnimHashes::Hit123();
        EXPECT_FALSE(hit == last);
        hits.insert((last = hit).Hash());
    }
    EXPECT_EQ(hits.size(), 3u);
    // The two draws must differ: a repeated 3 would add up to 6 and a repeated 4 to 8.
    EXPECT_EQ(PedestrianAnimHashes::LooseLegs() + PedestrianAnimHashes::LooseLegs(), 3 + 4);
    EXPECT_EQ(PedestrianAnimHashes::Pick("no such key"), 0);
}

TEST(Chance, TriggersFireFromTheirLimitOn) {
    struct Case {
        int Limit;
        float Chance;
        const char* Fired;
    };
    // With limit 3 and chance 1 the third call fires and the count starts over, so the sixth fires
    // next.
    for (const Case& c : {Case{3, 1, "--x--x"}, Case{0, 1, "xxxxxx"}, Case{3, 0, "------"}}) {
        LimitedTrigger trigger(c.Limit, c.Chance);
        std::string fired;
        for (int i = 0; i < 6; ++i) fired += trigger.TryTrigger() ? 'x' : '-';
        EXPECT_EQ(fired, c.Fired) << c.Limit;
    }
}

TEST(Chance, IntervalsCountOnceForALongStep) {
    IntervalTimer timer(1);
    EXPECT_FALSE(timer.Check(0.5f) || timer.Check(0.25f));
    // 0.75 + 2.5 makes 3.25 intervals, yet only one is reported and just the fraction is kept.
    EXPECT_TRUE(timer.Check(2.5f));  // 0.25 are left
    EXPECT_FALSE(timer.Check(0.5f));
    EXPECT_TRUE(timer.Check(0.25f));

    IntervalTimer always(0);
    EXPECT_TRUE(always.Check(0) && always.Check(0.1f) && always.Check(0));
}

TEST(Bumps, ThrowPeopleToTheOtherSide) {
    using P = PedestrianAnimHashes;
    struct Case {
        Vec3 From, Forward;
        Name Hard, Soft;
    };
    const float side = std::sqrt(0.75f);
    for (const Case& c : {
             // The forward vector is neither flat nor of length 1. Its raw angle to the bump is
             // about 79°, more than the 60° that counts as a side below, so the front only comes
             // out if height is left aside.
             Case{{0, 0, 1}, {0, 5, 1}, P::Bump_H_Front, P::Bump_S_Front},
             Case{{0, 0, -1}, {0, 0, 1}, P::Bump_H_Back, P::Bump_S_Back},
             Case{{1, 0, 0}, {0, 0, 1}, P::Bump_H_Left, P::Bump_S_Left},
             Case{{-1, 0, 0}, {0, 0, 1}, P::Bump_H_Right, P::Bump_S_Right},
             Case{{side, 0, 0.5f}, {0, 0, 1}, P::Bump_H_Left, P::Bump_S_Left},  // not yet from the front
             Case{{0, 0, 1}, {0, 1, 0}, P::Bump_H_Right, P::Bump_S_Right},      // lies on his back
         }) {
        EXPECT_EQ(P::BumpReaction(c.From, c.Forward, false).Hash(), c.Hard.Hash());
        EXPECT_EQ(P::BumpReaction(c.From, c.Forward, true).Hash(), c.Soft.Hash());
    }
}
