#pragma once
#include "engine/core/Guard.h"

#include <algorithm>
#include <vector>

namespace engine {

/// All components of one kind that are switched on, in the order in which they were: for subsystems that go through
/// them once a frame. They add themselves in `OnEnabled` and leave in `OnDisabled`.
template <class T>
class Roster {
public:
    void Add(T& one) { _all.push_back(&one); }
    void Remove(T& one) { std::ranges::replace(_all, Ref<T>(&one), Ref<T>()); }

    /// Under the calls anybody may come, who then waits for the next time, or go. What one of them throws ends only its
    /// own call; `where` tells the log what it was doing.
    template <class F>
    void ForEach(std::string_view where, F&& call) {
        if (_passes == 0) std::erase(_all, nullptr);
        ++_passes;
        for (size_t i = 0, count = _all.size(); i < count; ++i)
            if (T* const one = _all[i].Raw()) Guarded(*one, where, [&] { call(*one); });
        --_passes;
    }

private:
    std::vector<Ref<T>> _all;
    int _passes = 0;
};

}  // namespace engine
