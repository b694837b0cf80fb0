/*
 * Checks the job system from the caller's side: ParallelFor splits a range into batches and hands
 * back a JobHandle, RunInBackground and RunLater queue single jobs, and FinishBackground waits for
 * those. Jobs that must stay unfinished wait on an atomic flag, which has to be set and notified
 * before anything waits for them, or the test would hang.
 */
#include "engine/jobs/Jobs.h"

#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <stdexcept>
#include <thread>

using namespace engine;

namespace {

TEST(Jobs, EveryIndexOnceWhateverTheBatch) {
    // Covers an empty range, batches of 0 and batches larger than the whole range.
    for (const int count : {0, 1, 7, 64, 65, 10'000})
        for (const int batch : {0, 1, 3, 64, 20'000}) {
            std::vector<std::atomic<int>> calls(static_cast<size_t>(count));
            ParallelFor(count, batch, [&](int i) { ++calls[size_t(i)]; }).Complete();
            for (const std::atomic<int>& call : calls) ASSERT_EQ(call, 1) << count << " in batches of " << batch;
        }
}

TEST(Jobs, CompletingPicksUpNoOtherWork) {
    std::atomic<bool> mayEnd = false;
    std::atomic<int> onThisThread = 0;
    const std::thread::id self = std::this_thread::get_id();
    // Far more blocked batches than workers: if completing the small job took one of them, it would never return.
    JobHandle blocked = ParallelFor(1000, 1, [&](int) {
        // Counts only while the flag is down: once it is up, this thread may well help with the
        // blocked batches when it completes them.
        if (std::this_thread::get_id() == self && !mayEnd) ++onThisThread;
        mayEnd.wait(false);
    });
    std::atomic<int> sum = 0;
    ParallelFor(100, 1, [&](int i) { sum += i; }).Complete();
    EXPECT_EQ(sum, 4950);
    EXPECT_FALSE(blocked.IsDone());
    EXPECT_EQ(onThisThread, 0);
    mayEnd = true;
    mayEnd.notify_all();
    blocked.Complete();
    EXPECT_TRUE(blocked.IsDone());
}

TEST(Jobs, WhatEscapesReachesTheOneWhoCompletes) {
    JobHandle job = ParallelFor(10, 1, [](int i) {
        if (i == 4) throw std::runtime_error("four");
    });
    EXPECT_THROW(job.Complete(), std::runtime_error);
}

TEST(Jobs, ContinuationsRunOnTheMainThreadAndNotAfterAFailure) {
    std::thread::id worker, then;
    bool afterFailure = false;
    RunInBackground([&] { worker = std::this_thread::get_id(); }, [&] { then = std::this_thread::get_id(); });
    RunInBackground([] { throw std::runtime_error("expected by this test"); }, [&] { afterFailure = true; });
    // Must come before the checks: the continuations run on the thread that calls this, and the
    // jobs write to locals by reference.
    FinishBackground();
    EXPECT_NE(worker, std::this_thread::get_id());
    EXPECT_EQ(then, std::this_thread::get_id());
    EXPECT_FALSE(afterFailure);
}

TEST(Jobs, WhatIsMadeForLaterKeepsNobodyWaiting) {
    std::atomic<bool> mayEnd = false;
    for (int i = 0; i < 100; ++i) RunLater([&] { mayEnd.wait(false); });
    const JobHandle wanted = RunInBackground([] {});
    // Gives up after 6000 × 10 ms, a minute, so that a starved job shows as a failure and not as a
    // hang.
    for (int i = 0; i < 6000 && !wanted.IsDone(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_TRUE(wanted.IsDone());
    mayEnd = true;
    mayEnd.notify_all();
    FinishBackground();
}

}  // namespace
