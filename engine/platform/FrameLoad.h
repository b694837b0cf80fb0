#pragma once
#include <algorithm>
#include <array>
#include <cstddef>

namespace engine {

/// How long frames take these days: the middle one of the last six. So a single slow frame is no load, but work that
/// comes in every second frame is, like maps and shadows that take turns.
class FrameLoad {
public:
    void Add(float milliseconds) { _times[_next++ % _times.size()] = milliseconds; }
    float Milliseconds() const {  ///< 0 until there were some.
        std::array<float, 6> times = _times;
        const auto middle = times.begin() + times.size() / 2;
        std::ranges::nth_element(times, middle);
        return *middle;
    }

private:
    std::array<float, 6> _times{};
    size_t _next = 0;
};

}  // namespace engine
