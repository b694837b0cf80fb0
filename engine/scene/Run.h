#pragma once
#include "engine/core/Routine.h"

namespace engine::detail {

/// A started routine with all that it waits for in turn: a chain of coroutines, of which the innermost one runs.
class Run final : public Referable {
public:
    explicit Run(Promise& outermost);
    ~Run() override;

    bool IsDue();
    void Step();                    ///< To its next wait.
    void End();                     ///< At once; from inside its own run, at its next wait.
    void EndFrame(Promise& frame);  ///< The component of one of its coroutines goes; its caller goes on.
    bool IsOver() const { return _over; }
    std::exception_ptr Error() const { return _error; }  ///< What escaped from it.
    SlotId Whose() const { return _whose; }              ///< The component that it belongs to.
    Phase WaitsFor() const { return _wait.In; }

    // What its coroutines tell it.
    void Enter(Promise& nested) { _innermost = &nested; }
    void ReturnTo(Promise* caller) { _innermost = caller; }
    void Suspend(const Wait& wait);

    ChainLink<Run> OfObject{this};  ///< Among those that end with their object.

private:
    void Settle();
    void Finish();

    Promise* _outermost;
    Promise* _innermost;
    SlotId _whose;
    std::exception_ptr _error;
    Wait _wait;
    bool _waits = false;
    bool _busy = false;  // code of its coroutines is on the stack: nothing of it can be freed
    bool _ending = false, _anyDoomed = false, _over = false;
};

/// All routines that wait for a later phase of the frame.
struct Routines {
    static void Start(std::unique_ptr<Run> run, RoutineHandle& handle);
    static void Resume(Phase phase);
    static void EndAll();
};

}  // namespace engine::detail
