/*
 * Runs jobs on TBB arenas. StartJob and RunIn move a callable into a pooled JobState and enqueue
 * helpers, which take batches from a shared counter, as does a thread in `Complete`. Whoever ends
 * the last index destroys the callable and marks the job done; the state returns to the pool when
 * its last owner lets go. Background tasks are jobs of one index that leave their continuation or
 * error in a locked list, which RunContinuations empties on the thread that calls it.
 */
#include "engine/jobs/Jobs.h"

#include "engine/core/Event.h"

#include <tbb/global_control.h>
#include <tbb/task_arena.h>

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <exception>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

namespace detail {

struct JobState {
    /// Takes batches of this job until none is left.
    void Help() {
        for (;;) {
            // 64 bits wide, because a helper that comes too late still adds a batch, past Count.
            // With Count 10 and Batch 4 the takers get 0, 4 and 8; the next gets 12 and stops.
            const int64_t first = Next.fetch_add(Batch, std::memory_order_acquire);
            if (first >= Count) return;
            const int end = int(std::min<int64_t>(first + Batch, Count));
            try {
                Work->Run(Job, int(first), end);
            } catch (...) {
                // A batch that throws still counts as done below, or whoever waits would wait for
                // ever. The other batches go on, and later exceptions are dropped.
                if (!HasFailed.exchange(true)) Error = std::current_exception();
            }
            // fetch_sub gives the value before, so just one thread finds that its batch was the
            // last one left, and Finish runs once.
            if (Left.fetch_sub(end - int(first), std::memory_order_acq_rel) == end - int(first)) Finish();
        }
    }

    void Finish() {
        // The callable goes first, so that what it captured is gone once IsDone can be seen. Among
        // can still be read after the waiters wake, since the thread in here holds a share of this
        // state.
        Work->Destroy(Job);
        IsDone.store(true, std::memory_order_release);
        IsDone.notify_all();
        if (Among && --*Among == 0) Among->notify_all();
    }

    std::atomic<int> Owners = 0;    ///< Handles, and workers that may still look for a batch.
    std::atomic<int64_t> Next = 0;  ///< The first index that nobody has taken.
    std::atomic<int> Left = 0;      ///< Indices whose call has not returned.
    std::atomic<bool> IsDone = false;
    std::atomic<bool> HasFailed = false;
    std::exception_ptr Error;  ///< The first that escaped.
    int Count = 0, Batch = 1;
    const JobWork* Work = nullptr;
    std::atomic<int>* Among = nullptr;  ///< Counts those under way, if anyone waits for all of them.
    alignas(std::max_align_t) std::byte Job[MaxJobSize];
};

}  // namespace detail

namespace {

using detail::JobState;

// Workers may still look at these while the program ends: they are never destroyed.

class StatePool {
public:
    JobState& Take() {
        const std::lock_guard lock(_mutex);
        if (_free.empty()) return *new JobState;
        JobState& state = *_free.back();
        _free.pop_back();
        return state;
    }
    void Release(JobState& state) {
        // Whoever gives back the last share recycles the state. Nobody else can reach it by then,
        // so Error needs no lock.
        if (state.Owners.fetch_sub(1, std::memory_order_acq_rel) != 1) return;
        state.Error = nullptr;
        const std::lock_guard lock(_mutex);
        _free.push_back(&state);
    }

private:
    std::mutex _mutex;
    std::vector<JobState*> _free;
};
StatePool& States = *new StatePool;

struct Workers {
    const int Count = std::max(1, int(std::thread::hardware_concurrency()) - 1);
    /// Two at least, or on two cores whatever is wanted at once would wait for what is made for later.
    const tbb::global_control Threads{tbb::global_control::max_allowed_parallelism, size_t(std::max(Count, 2)) + 1};
    tbb::task_arena ForFrames{Count, 0, tbb::task_arena::priority::high};
    tbb::task_arena ForBackground{std::max(2, Count / 2), 0, tbb::task_arena::priority::normal};
    tbb::task_arena ForLater{std::max(1, Count / 2), 0, tbb::task_arena::priority::low};
};
Workers& AllWorkers() {
    static Workers& workers = *new Workers;
    return workers;
}

struct Continuation {
    std::function<void()> Then;
    std::exception_ptr Error;
};

struct Continuations {
    std::mutex Mutex;
    std::vector<Continuation> Due;
    std::atomic<int> Running = 0;  ///< Background tasks that are not done yet.
};
Continuations& Returning = *new Continuations;

JobState& Prepare(const detail::JobWork& work, void* job, int count, int batch, int helpers,
                  std::atomic<int>* among = nullptr) {
    JobState& state = States.Take();
    // One share for the handle and one for each helper, counted before any is enqueued: a quick
    // helper could otherwise return the state to the pool while others use it.
    state.Owners = 1 + helpers;
    state.Left = count;
    state.IsDone = false;
    state.HasFailed = false;
    state.Count = count;
    state.Batch = batch;
    state.Work = &work;
    state.Among = among;
    work.Move(job, state.Job);
    state.Next.store(0, std::memory_order_release);  // last: who takes a batch sees the rest
    return state;
}

void EnqueueHelper(tbb::task_arena& arena, JobState& state) {
    arena.enqueue([&state] {
        state.Help();
        States.Release(state);
    });
}

}  // namespace

JobState* detail::StartJob(const JobWork& work, void* job, int count, int batch) {
    if (count <= 0) return nullptr;
    batch = std::max(1, batch);
    // Rounds up without adding to `count`, which could overflow: 10 in batches of 4 gives 9 / 4 +
    // 1 = 3.
    const int batches = (count - 1) / batch + 1;
    const int helpers = std::min(batches, AllWorkers().Count);
    JobState& state = Prepare(work, job, count, batch, helpers);
    for (int i = 0; i < helpers; ++i) EnqueueHelper(AllWorkers().ForFrames, state);
    return &state;
}

JobHandle::JobHandle(const JobHandle& other) : _state(other._state) {
    if (_state) _state->Owners.fetch_add(1, std::memory_order_relaxed);
}

JobHandle::~JobHandle() {
    if (_state) States.Release(*_state);
}

bool JobHandle::IsDone() const { return !_state || _state->IsDone.load(std::memory_order_acquire); }

void JobHandle::Complete() {
    if (!_state) return;
    _state->Help();
    _state->IsDone.wait(false, std::memory_order_acquire);
    if (_state->HasFailed) std::rethrow_exception(_state->Error);
}

static JobState& RunIn(tbb::task_arena& arena, std::function<void()> work, std::function<void()> then) {
    auto task = [work = std::move(work), then = std::move(then)](int) mutable {
        std::exception_ptr error;
        try {
            work();
        } catch (...) { error = std::current_exception(); }
        work = nullptr;  // what it holds may be large, and `then` may wait for a frame
        // An entry is made even when `then` is empty, so that an error gets reported. It is there
        // before the job finishes and Running falls, so whoever waits for Running finds it.
        const std::lock_guard lock(Returning.Mutex);
        Returning.Due.push_back({std::move(then), error});
    };
    using Task = decltype(task);
    static constexpr detail::JobWork Work{
        [](void* self, int, int) { (*static_cast<Task*>(self))(0); },
        [](void* from, void* to) { new (to) Task(std::move(*static_cast<Task*>(from))); },
        [](void* self) { static_cast<Task*>(self)->~Task(); }};
    // Counted before the task is enqueued, or a quick worker could count it off first.
    ++Returning.Running;
    JobState& state = Prepare(Work, &task, 1, 1, 1, &Returning.Running);
    EnqueueHelper(arena, state);
    return state;
}

JobHandle RunInBackground(std::function<void()> work, std::function<void()> then) {
    return JobHandle(&RunIn(AllWorkers().ForBackground, std::move(work), std::move(then)));
}

JobHandle RunLater(std::function<void()> work) { return JobHandle(&RunIn(AllWorkers().ForLater, std::move(work), {})); }

void RunContinuations() {
    static std::vector<Continuation> due;
    {
        const std::lock_guard lock(Returning.Mutex);
        if (Returning.Due.empty()) return;
        // Swapped out so that the lock is free while continuations run: they may start tasks, and
        // what tasks leave meanwhile waits for the next call.
        due.swap(Returning.Due);
    }
    for (const Continuation& continuation : due) {
        try {
            if (continuation.Error) std::rethrow_exception(continuation.Error);
            if (continuation.Then) continuation.Then();
        } catch (...) { detail::Report("a background task"); }
    }
    due.clear();
}

void WaitForBackground() {
    while (const int running = Returning.Running) Returning.Running.wait(running);
}

void FinishBackground() {
    do {
        // A continuation may start another task, so this goes round again while one is under way.
        WaitForBackground();
        RunContinuations();
    } while (Returning.Running);
}

}  // namespace engine
