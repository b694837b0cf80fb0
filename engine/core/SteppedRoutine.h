#pragma once
#include "engine/core/Routine.h"

#include <memory>

namespace engine {

/// A routine that somebody runs by hand: a scene that is built in slices, a movement in a test.
class SteppedRoutine {
public:
    explicit SteppedRoutine(Routine routine);
    ~SteppedRoutine();
    /// Runs it to its next wait, whatever that waits for. False once it has ended. Throws what escaped from it.
    bool Step();

private:
    std::unique_ptr<detail::Run> _run;
};

}  // namespace engine
