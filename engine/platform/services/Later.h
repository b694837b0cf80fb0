#pragma once
#include <functional>

namespace engine {

/// Answers that take their time. They arrive on the main thread after some seconds of real time, also in a paused game.
class Later {
public:
    static void Do(double seconds, std::function<void()> call);
    static void RunDue();  ///< Called by the frame loop.
};

}  // namespace engine
