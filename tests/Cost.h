#pragma once
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdio>
#include <ctime>

/// Microseconds of this thread's work that `run` takes, on average; the best of three rounds.
template <class Run>
double CostOf(int times, Run run) {
    auto worked = [] {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) * 1e6 + double(time.tv_nsec) * 1e-3;
    };
    double best = 1e12;
    for (int round = 0; round < 3; ++round) {
        const double begin = worked();
        for (int i = 0; i < times; ++i) run();
        best = std::min(best, (worked() - begin) / times);
    }
    return best;
}

/// Prints what something costs, and fails only far beyond its limit: tests run with sanitizers, on busy machines.
inline void ExpectCost(const char* what, double microseconds, double limit) {
    std::printf("%s: %.1f of %.0f µs\n", what, microseconds, limit);
    EXPECT_LT(microseconds, limit * 3) << what;
}
