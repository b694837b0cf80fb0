#include "engine/platform/FrameRate.h"

#include <algorithm>
#include <chrono>
#include <thread>

namespace engine {

void FrameRate::Wait() {
    using Clock = std::chrono::steady_clock;
    static Clock::time_point next, begun;
    const Clock::time_point now = Clock::now();
    if (begun != Clock::time_point()) LastWork = std::chrono::duration<float, std::milli>(now - begun).count();
    begun = now;
    if (Limit <= 0) return;
    if (next > now) std::this_thread::sleep_until(next);
    // After a late frame the next one comes at once, but nothing is caught up.
    next = std::max(next, now) + std::chrono::nanoseconds(1'000'000'000 / Limit);
    begun = Clock::now();
}

}  // namespace engine
