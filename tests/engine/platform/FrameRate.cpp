/*
 * Measures how long a row of frames is held back, first by the limit and then, without one, by the
 * rate of the display.
 */
#include "engine/platform/FrameRate.h"

#include <gtest/gtest.h>

#include <chrono>

using namespace engine;

namespace {

double SecondsOf(int frames) {
    const auto begin = std::chrono::steady_clock::now();
    for (int i = 0; i < frames; ++i) FrameRate::Wait();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
}

TEST(FrameRates, AreHeldToTheLimitOrElseToWhatTheDisplayShows) {
    const int limit = FrameRate::Limit, ofDisplay = FrameRate::OfDisplay;
    FrameRate::Wait();
    FrameRate::OfDisplay = 1000;
    FrameRate::Limit = 200;
    // At 200 a second, 21 waits span at least 20 gaps of 5 ms, or 0.1 s; the display's 1000 would
    // allow about 0.02 s.
    EXPECT_GE(SecondsOf(21), 0.099);
    FrameRate::Limit = 0;  // and nobody waits for the display here
    FrameRate::OfDisplay = 200;
    EXPECT_GE(SecondsOf(21), 0.08);
    // Both settings are shared, so they are put back.
    FrameRate::Limit = limit;
    FrameRate::OfDisplay = ofDisplay;
}

}  // namespace
