#pragma once
#include <chrono>

namespace game {

/// Real time since it was made or restarted, for work that may take only a share of a frame.
class Stopwatch {
public:
    float Milliseconds() const { return std::chrono::duration<float, std::milli>(Clock::now() - _start).count(); }
    void Restart() { _start = Clock::now(); }

private:
    using Clock = std::chrono::steady_clock;
    Clock::time_point _start = Clock::now();
};

}  // namespace game
