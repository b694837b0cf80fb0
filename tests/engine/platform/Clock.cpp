/*
 * Checks that moments can be written and read back in several forms, that impossible dates are
 * refused, and that a clock set by hand runs on with the frames.
 */
#include "engine/platform/Clock.h"

#include "engine/FrameLoop.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Clock, TextsReadBackWhateverTheirForm) {
    const Moment moment = Moment::Of({2024, 2, 29, 23, 50, 7}, Zone::Universal) + 0.25;
    EXPECT_EQ(moment.Write(), "2024-02-29T23:50:07.2500000Z");
    // The second text names the same instant: 01:50:07 on 1 March, two hours ahead, is 23:50:07 on
    // 29 February. The third names no zone and is read as universal time.
    for (const char* text :
         {"2024-02-29T23:50:07.25Z", "2024-03-01T01:50:07.25+02:00", " 2024-02-29 23:50:07.2500000 "})
        EXPECT_EQ(Moment::Read(text), moment) << text;
    EXPECT_EQ(Moment::Read("2024-02-29"), Moment::Of({2024, 2, 29}, Zone::Universal));
    EXPECT_EQ(Moment::Read("2024-07-01 12:00", Zone::Local), Moment::Of({2024, 7, 1, 12}, Zone::Local));
    for (const char* text : {"", "never", "2023-02-29", "2024-13-01", "2024-02-29T25:00", "2024-02-29T23:50:07.25Zz",
                             "2024-02-29T10:00+99:00", "0000-01-01", "-024-01-01"})
        EXPECT_FALSE(Moment::Read(text)) << text;
    EXPECT_EQ(Moment::Of({1, 1, 1}, Zone::Universal).Ticks, 0);
    // Ticks count from the start of year 1, so one tick earlier falls into the last second of a
    // minute.
    EXPECT_EQ((Moment{-1}.In(Zone::Universal).Second), 59);
}

TEST(Clock, AChosenDayGoesOnWithTheGame) {
    const Moment evening = Moment::Of({2999, 12, 31, 23, 59, 59}, Zone::Local);
    Clock::Set(evening);
    EXPECT_EQ(Clock::Now(), evening);
    // 120 frames of 0.02 make 2.4 seconds: 23:59:59 becomes 00:00:01.4, and the date drops the
    // fraction.
    for (int i = 0; i < 120; ++i) FrameLoop::Run(0.02);
    EXPECT_EQ(Clock::Now().In(Zone::Local), (Date{3000, 1, 1, 0, 0, 1}));
    // The clock is shared, so later tests need the system's time back.
    Clock::FollowSystem();
    EXPECT_LT(Clock::Now(), evening);
}
