#pragma once
// Work for the other cores: a loop over plain arrays cut into batches, or one longer task beside the game.
// A job sees only what it was given (copies, spans of arrays that nobody else touches meanwhile), never scene objects.
#include <cstddef>
#include <functional>
#include <new>
#include <type_traits>
#include <utility>

namespace engine {

namespace detail {

constexpr size_t MaxJobSize = 512;

struct JobWork {
    void (*Run)(void* job, int first, int end);
    void (*Move)(void* from, void* to);  ///< Moves the job to its own place; `from` is destroyed by its owner.
    void (*Destroy)(void* job);
};

struct JobState;
JobState* StartJob(const JobWork& work, void* job, int count, int batch);

}  // namespace detail

/// A job under way. Letting go of the handle does not wait for it.
class JobHandle {
public:
    JobHandle() = default;
    JobHandle(const JobHandle& other);
    JobHandle(JobHandle&& other) noexcept : _state(std::exchange(other._state, nullptr)) {}
    JobHandle& operator=(JobHandle other) noexcept {
        std::swap(_state, other._state);
        return *this;
    }
    ~JobHandle();

    bool IsDone() const;  ///< Also true for an empty handle.
    /// Helps with this job, and with no other, until it is done. Throws what escaped from it.
    void Complete();

private:
    template <class Job>
    friend JobHandle ParallelFor(int count, int batch, Job job);
    friend JobHandle RunInBackground(std::function<void()> work, std::function<void()> then);
    friend JobHandle RunLater(std::function<void()> work);
    explicit JobHandle(detail::JobState* state) : _state(state) {}

    detail::JobState* _state = nullptr;
};

/// Calls `job(i)` for each i from 0 to `count`, or `job(first, end)` for each batch if it takes two numbers, on all
/// cores. Cheap from some ten thousand simple steps on; it allocates nothing.
template <class Job>
JobHandle ParallelFor(int count, int batch, Job job) {
    static_assert(sizeof(Job) <= detail::MaxJobSize, "A job holds spans of its arrays, not the arrays.");
    static constexpr detail::JobWork Work{
        [](void* self, int first, int end) {
        Job& work = *static_cast<Job*>(self);
        if constexpr (std::is_invocable_v<Job&, int, int>)
            work(first, end);
        else
            for (int i = first; i < end; ++i) work(i);
        },
        [](void* from, void* to) { new (to) Job(std::move(*static_cast<Job*>(from))); },
        [](void* self) { static_cast<Job*>(self)->~Job(); }};
    return JobHandle(detail::StartJob(Work, &job, count, batch));
}

/// Runs `work` beside the game; `then` follows on the main thread at the beginning of a later frame, unless `work`
/// threw, which is logged. The handle is done as soon as `work` has ended, and throws nothing.
JobHandle RunInBackground(std::function<void()> work, std::function<void()> then = {});

/// The same for what nobody waits for yet: all other background tasks go first.
JobHandle RunLater(std::function<void()> work);

/// Runs what background tasks left for the main thread. The frame loop calls it once a frame.
void RunContinuations();

/// Waits until no background task runs. What they leave for the main thread stays for `RunContinuations`.
void WaitForBackground();

/// Waits for all background tasks and runs their continuations, before the program ends.
void FinishBackground();

}  // namespace engine
