// A gift a day, and a draw a day, by a clock that the test sets.
#include "engine/core/Random.h"
#include "engine/platform/Clock.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/SceneObject.h"
#include "game/hero/suits/SuitData.h"
#include "game/rewards/DailyLoginReward.h"
#include "game/rewards/LucyDraw.h"
#include "game/rewards/RewardedAdProvider.h"
#include "game/session/progress/ProgressStore.h"
#include "tests/Journal.h"

#include <gtest/gtest.h>

#include <stdlib.h>
#include <limits>

using namespace game;

namespace {

/// A player who begins on the 1st of May 2030, at noon.
class Days : public testing::Test {
protected:
    // Preferences, credits and clock are shared by all tests, so each begins with empty memory, no
    // money and the first day.
    Days() {
        engine::Preferences::DeleteAll();
        ProgressStore::SetCredits(0);
        GoTo(1);
    }
    ~Days() override {
        engine::Clock::FollowSystem();
        // The provider is static and may hold references to locals of a test that has ended.
        RewardedAdProvider::Provider = nullptr;
    }
    static void GoTo(int day, int hour = 12) {
        engine::Clock::Set(engine::Moment::Of({2030, 5, day, hour}, engine::Zone::Local));
    }
    /// As after a new start of the game.
    template <class T>
    static Ref<T> Begin() {
        // The old instance goes first, so the new one can know nothing but what was saved.
        if (T::Instance()) DestroyNow(T::Instance()->Object());
        const Ref<T> begun = engine::NewObject("rewards")->Add<T>();
        RunFrames(1);
        return begun;
    }
    /// What he earns when he comes and takes all that waits.
    static int Visit() {
        const int before = ProgressStore::Credits();
        const Ref<DailyLoginReward> gifts = Begin<DailyLoginReward>();
        // The static question, which needs no instance, must agree with the instance.
        EXPECT_EQ(gifts->HasPendingReward(), DailyLoginReward::RewardWaitingToday());
        gifts->Collect();
        // The second call finds nothing left to take.
        gifts->Collect();
        return ProgressStore::Credits() - before;
    }
};

}  // namespace

TEST_F(Days, PayOnceAndKnowYesterday) {
    // The first page pays 200, 250, 300, 350, 400 and so on. On the 5th, yesterday's 350 can still
    // be fetched together with today's 400. The page that begins on the 8th pays a tenth more:
    // 220, 275, 330. Days that were already passed give nothing when the clock goes back to them.
    const struct {
        int Day, Hour, Earned;
        const char* Why;
    } visits[] = {{1, 12, 200, "his first day"},
                  {1, 23, 0, "the same evening"},
                  {2, 0, 250, "midnight is enough"},
                  {1, 12, 0, "the clock was set back"},
                  {2, 23, 0, "and is right again"},
                  {5, 8, 350 + 400, "two days missed: yesterday's and today's"},
                  {8, 12, 220, "a new page pays more, and yesterday's lies on the old one"},
                  {9, 12, 275, "the second day there"},
                  {7, 12, 0, "back by two days"},
                  {10, 12, 330, "the next new day"}};
    for (const auto& visit : visits) {
        GoTo(visit.Day, visit.Hour);
        EXPECT_EQ(Visit(), visit.Earned) << visit.Why;
    }
    Begin<DailyLoginReward>();
    EXPECT_EQ(DailyLoginReward::Instance()->StateOf(0), RewardDayState::Collected);
    // Place 0 of this page is the 8th, so place 3 is the 11th, which is lost, and place 4 the
    // 12th, which as yesterday's can still be taken.
    GoTo(13);
    DailyLoginReward::Instance()->RefreshIfNewDay();
    EXPECT_EQ(DailyLoginReward::Instance()->StateOf(3), RewardDayState::Missed);
    EXPECT_EQ(DailyLoginReward::Instance()->StateOf(4), RewardDayState::Available);
}

TEST_F(Days, AnotherTimeZoneGivesNothingTwice) {
    const char* const zone = getenv("TZ");
    // Copied, because changing the environment may spoil the text that getenv points to. Later the
    // pointer only tells whether there was a zone at all.
    const std::string before = zone ? zone : "";
    setenv("TZ", "UTC-12", true);  // twelve hours ahead
    // The moment stays the same throughout, only the zone changes. It is 1 o'clock on the 2nd
    // here, and with UTC+10, which lies west, 3 o'clock on the 1st.
    engine::Clock::Set(*engine::Moment::Read("2030-05-01T13:00:00Z"));
    EXPECT_EQ(Visit(), 200);
    setenv("TZ", "UTC+10", true);
    EXPECT_EQ(Visit(), 0);
    setenv("TZ", "UTC-12", true);
    EXPECT_EQ(Visit(), 0);
    zone ? setenv("TZ", before.c_str(), true) : unsetenv("TZ");
}

TEST_F(Days, BrokenMemoryIsANewBeginning) {
    Visit();
    engine::Preferences::Set(DailyLoginReward::STATES_KEY, "AQAA%");
    engine::Preferences::Set(DailyLoginReward::FIRST_DAY_KEY, "in May");
    GoTo(2);
    // With its memory whole the second day would pay 250; 200 shows that it counts as the first.
    EXPECT_EQ(Visit(), 200);
}

TEST_F(Days, AFullPurseTakesWhatFits) {
    // There is room for 50 more, so the gift of 200 is cut to that instead of overflowing.
    ProgressStore::SetCredits(std::numeric_limits<int>::max() - 50);
    EXPECT_EQ(Visit(), 50);
}

namespace {

/// One suit and three heaps of credits. The light needs no time.
class Draws : public Days {
protected:
    Ref<LucyDraw> Open() {
        const Ref<LucyDraw> draw = Begin<LucyDraw>();
        // The weights add up to 100, so the suit has one chance in a hundred. Each heap has an
        // amount of its own, by which DrawOnce tells the prizes apart.
        draw->Rewards = {{.IsCredits = false, .Suit = Suit, .Weight = 1},
                         {.Credits = 1, .Weight = 60},
                         {.Credits = 2, .Weight = 39},
                         {.Credits = 3, .Weight = 0}};
        draw->HopInterval = draw->LandingHold = 0;
        draw->MinHops = draw->MaxHops = 1;
        return draw;
    }
    /// 0 is the suit.
    int DrawOnce(LucyDraw& draw) {
        const int before = ProgressStore::Credits();
        // Begins a draw that is already paid for. Switching the object off then grants the prize
        // at once, and the growth of the purse names it: 1, 2 or 3, or 0 for the suit.
        draw.GrantAdDraw();
        draw.Object()->SetActive(false);  // he doesn't wait for the light
        draw.Object()->SetActive(true);
        return ProgressStore::Credits() - before;
    }

    std::shared_ptr<SuitData> Suit = [] {
        const auto suit = std::make_shared<SuitData>();
        suit->DataAsset::Name = "prize of the test";
        return suit;
    }();
};

}  // namespace

TEST_F(Draws, OnceOrForAFilm) {
    int films = 0;
    const Ref<LucyDraw> draw = Open();
    int won = 0;
    draw->OnDrawFinished.Add(draw.Raw(), [&] { ++won; });
    const auto drawOnce = [&] {
        draw->Draw();
        RunFrames(4);
        // Gives the number of draws finished since the last call and sets it back to zero.
        return std::exchange(won, 0);
    };
    EXPECT_EQ(drawOnce(), 1);
    EXPECT_FALSE(draw->HasFreeDraw() || draw->CanDraw());
    EXPECT_EQ(drawOnce(), 0) << "there is nobody who shows a film";
    RewardedAdProvider::Provider = [&](const std::string&, const RewardedAdProvider::Granted& granted) {
        // Showing a film isn't enough: the draw begins when granted is called, which happens from
        // the second film on.
        if (++films > 1) granted();  // he closes the first one early
        return true;
    };
    EXPECT_EQ(drawOnce(), 0);
    EXPECT_EQ(drawOnce(), 1);
    GoTo(2);
    draw->RefreshBoard();
    EXPECT_TRUE(draw->HasFreeDraw());
    EXPECT_EQ(drawOnce(), 1);
    // The free draw of the new day has shown no further film.
    EXPECT_EQ(films, 2);
}

TEST_F(Draws, WhoLeavesOneHasItsPrize) {
    Ref<LucyDraw> draw = Open();
    // Long enough that the light is still on its way when he leaves.
    draw->HopInterval = 10;
    draw->Draw();
    RunFrames(1);
    EXPECT_TRUE(draw->IsDrawing());
    EXPECT_EQ(ProgressStore::Credits(), 0);
    draw->Object()->SetActive(false);
    // The prize is paid at the moment of leaving. The check counts on so early a draw not being
    // the suit, which would add no credits.
    EXPECT_GT(ProgressStore::Credits(), 0);
    draw->Object()->SetActive(true);
    EXPECT_FALSE(draw->IsDrawing() || draw->HasFreeDraw());

    // The program is killed after a film: nothing of the draw was kept but that it is paid.
    draw->GrantAdDraw();
    // Destroying the object would settle the draw and save that, so the number is read before and
    // written back after, as if the program had stopped in between.
    const int paid = engine::Preferences::Int("LuckyDraw_Paid_Street");
    DestroyNow(draw->Object());
    engine::Preferences::Set("LuckyDraw_Paid_Street", paid);
    EXPECT_TRUE(Open()->HasFreeDraw());
}

TEST_F(Draws, KeepTheirPromises) {
    // A fixed seed gives the same draws each time, so the tolerances below can't fail by chance.
    engine::Random::Seed(7);
    const Ref<LucyDraw> draw = Open();
    constexpr int Count = 10'000;
    int counts[4]{}, withoutSuit = 0, longest = 0;
    for (int i = 0; i < Count; ++i) {
        const int prize = DrawOnce(*draw);
        ++counts[prize];
        // Nobody wins the suit within the first GrandPrizeColdDraws draws.
        EXPECT_FALSE(i < draw->GrandPrizeColdDraws && prize == 0);
        // Raised before the prize is looked at, so the draw that brings the suit is counted too.
        // That is why the longest row is GrandPrizePity + 1.
        longest = std::max(longest, ++withoutSuit);
        if (prize) continue;
        withoutSuit = 0;
        EXPECT_TRUE(Suit->isUnlocked());
        engine::Preferences::Delete(Suit->SaveKey());  // it can be won again
    }
    EXPECT_EQ(longest, draw->GrandPrizePity + 1);
    EXPECT_LE(counts[3], draw->GrandPrizeColdDraws) << "its weight is 0";
    // Between the two heaps the weights alone decide, 60 to 39, whatever the rules for the suit
    // do.
    EXPECT_NEAR(float(counts[1]) / float(counts[1] + counts[2]), 60 / 99.f, 0.02f);
    // One in a hundred, and each 51st that would go without.
    EXPECT_NEAR(counts[0], 252, 40);
}
