#pragma once
#include <functional>

namespace engine {

/// Runs the game, frame by frame. `FrameLoop.cpp` shows what happens in one, in its order.
class FrameLoop {
public:
    /// One frame, so many seconds after the last one. Game time falls behind rather than jump after a long one.
    /// `show` puts the last picture into the window.
    static void Run(double seconds, const std::function<void()>& show = {});
    /// Tells everybody, then lets all scene things go with their hooks.
    static void Quit();

private:
    static void MoveClocks(double seconds);
    static void RunPhysicsSteps();
};

}  // namespace engine
