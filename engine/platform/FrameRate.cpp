#include "engine/platform/FrameRate.h"

#include <algorithm>
#include <chrono>
#include <thread>

namespace engine {

constexpr double AboveDisplay = 1.1;  // so that the clock never holds back whoever waits for the display

void FrameRate::Wait() {
    using Clock = std::chrono::steady_clock;
    static Clock::time_point next, begun;
    const Clock::time_point now = Clock::now();
    if (begun != Clock::time_point()) Work.Add(std::chrono::duration<float, std::milli>(now - begun).count());
    begun = now;
    if (next > now) std::this_thread::sleep_until(next);
    // After a late frame the next one comes at once, but nothing is caught up.
    const double perSecond = Limit > 0 ? Limit : OfDisplay * AboveDisplay;
    next = std::max(next, now) + std::chrono::nanoseconds(int64_t(1e9 / perSecond));
    begun = Clock::now();
}

}  // namespace engine
