/*
 * Drives coroutines. A Run holds the outermost promise and a pointer to the innermost one of the
 * chain; it resumes that one and keeps the wait at which it stops, while the promises report
 * entering, returning and suspending to it. Routines lists started runs by the phase they wait for
 * and resumes those that are due; SteppedRoutine drives a run by hand, outside these lists. An end
 * may be asked for by the very code that is running, so it then just sets flags, and Settle
 * carries it out when none of that code is on the stack.
 */
#include "engine/scene/Run.h"

#include "engine/core/Delegate.h"
#include "engine/core/Guard.h"
#include "engine/core/SteppedRoutine.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

#include <algorithm>

namespace engine {
namespace detail {

// ---- what coroutines tell the run that they are part of ----

void Promise::BelongTo(const Component& component) {
    // A component that is gone takes no new frames into its chain; the promise is marked at once
    // instead.
    Doomed = component._gone;
    if (!Doomed) OfComponent.Join(const_cast<Component&>(component)._frames);
    Whose = component.Slot();
}
void Promise::BelongTo(const Part& part) {
    if (const Component* owner = part.Owner()) BelongTo(*owner);
}

void Promise::Enter(Promise& nested, Promise*& owner) {
    nested.In = In;
    nested.Caller = this;
    nested.Owner = &owner;
    In->Enter(nested);
}

void Promise::ReturnToCaller() noexcept { In->ReturnTo(Caller); }

void Promise::Suspend(Wait wait) {
    // Remembers the current step or frame, so that IsDue refuses to resume within the same one.
    // Below, a length of time becomes a point in time: a game wait of 2 begun at 10 is due at 12.
    wait.Since = wait.In == Phase::PhysicsStep ? Time::StepNumber() : Time::Frame();
    if (wait.On == Wait::Game) wait.Until += Time::Now();
    if (wait.On == Wait::Real) wait.Until += Time::RealNow();
    In->Suspend(wait);
}

// ---- one run ----

Run::Run(Promise& outermost) : _outermost(&outermost), _innermost(&outermost), _whose(outermost.Whose) {
    outermost.In = this;
}

Run::~Run() {
    if (!_over) Finish();
}

void Run::Suspend(const Wait& wait) {
    _wait = wait;
    _waits = true;
}

bool Run::IsDue() {
    if (_wait.In == Phase::Frame && _wait.Since == Time::Frame()) return false;
    if (_wait.In == Phase::PhysicsStep && _wait.Since == Time::StepNumber()) return false;
    if (_wait.On == Wait::Game) return Time::Now() >= _wait.Until;
    if (_wait.On == Wait::Real) return Time::RealNow() >= _wait.Until;
    if (!_wait.Holds) return true;

    // The condition is code of the routine and may stop it. While this is set, End and EndFrame
    // just leave their flags, and nothing is freed under the condition's feet.
    _busy = true;
    const bool holds = _wait.Holds(_wait.Condition);
    _busy = false;
    if (!_ending && !_anyDoomed) return holds;
    Settle();  // the condition ended its own routine
    return false;
}

// Resumes the innermost coroutine until one of them suspends with a wait or the outermost returns,
// which leaves `_innermost` null. Ends asked for on the way are settled afterwards.
void Run::Step() {
    _busy = true;
    do {  // a coroutine that ends or awaits another only says who is next: the stack never grows
        _waits = false;
        _innermost->Frame.resume();
    } while (_innermost && !_waits);
    _busy = false;
    Settle();
}

void Run::End() {
    _ending = true;
    if (!_busy) Settle();
}

void Run::EndFrame(Promise& frame) {
    frame.Doomed = _anyDoomed = true;
    if (!_busy) Settle();
}

/// Does what had to wait until none of its code was running.
void Run::Settle() {
    // Destroying a frame runs destructors that may doom further frames, hence the loop. If A
    // awaits B, B awaits C, and B is doomed, then B is destroyed with C inside it, and A becomes
    // the innermost.
    while (!_over && !_ending && std::exchange(_anyDoomed, false)) {
        Promise* doomed = nullptr;
        for (Promise* p = _innermost; p; p = p->Caller)
            if (p->Doomed) doomed = p;  // the outermost of them: the others are inside it
        if (!doomed) break;
        _innermost = doomed->Caller;  // goes on in its next turn; none: all is over
        // The old wait belonged to what is about to be destroyed. The phase stays, because the run
        // is listed under it.
        _wait = {.In = _wait.In};
        if (!_innermost) break;
        *doomed->Owner = nullptr;
        _busy = true;
        doomed->Frame.destroy();
        _busy = false;
    }
    if (!_over && (_ending || !_innermost)) Finish();
}

void Run::Finish() {
    _over = _busy = true;  // the clean-up of its scopes may ask for its end once more
    GiveUpSlot();
    OfObject.Leave();
    // Copied out first: the promise that holds it goes with its frame.
    _error = _outermost->Error;
    _outermost->Frame.destroy();
}

// ---- all runs ----

static std::vector<std::unique_ptr<Run>> Lists[3];

static void StepGuarded(Run& run) {
    run.Step();
    if (!run.IsOver() || !run.Error()) return;
    try {
        std::rethrow_exception(run.Error());
    } catch (...) { Report(run.Whose(), "in a routine"); }
}

void Routines::Start(std::unique_ptr<Run> run, RoutineHandle& handle) {
    // Set before the first step, so that the routine can already be stopped through its handle
    // while it runs.
    handle = RoutineHandle(run.get());
    StepGuarded(*run);
    if (!run->IsOver()) Lists[int(run->WaitsFor())].push_back(std::move(run));
}

void Routines::Resume(Phase phase) {
    auto& list = Lists[int(phase)];
    // `run` refers to the object on the heap, not to its place in the list: routines started
    // during this loop are appended and may move the list's storage.
    for (size_t i = 0, due = list.size(); i < due; ++i)  // who joins meanwhile has run to its first wait already
        if (Run& run = *list[i]; !run.IsOver() && run.IsDue()) StepGuarded(run);

    // Closes the gaps in order. A run that now waits for another phase moves to that list; the
    // finished ones are freed here, and their destructor skips Finish because they are over.
    auto stays = [phase](const std::unique_ptr<Run>& run) { return !run->IsOver() && run->WaitsFor() == phase; };
    auto kept = std::ranges::find_if_not(list, stays);  // mostly none leaves, and nothing has to move
    for (auto run = kept; run != list.end(); ++run) {
        if (stays(*run))
            *kept++ = std::move(*run);
        else if (!(*run)->IsOver())
            Lists[int((*run)->WaitsFor())].push_back(std::move(*run));
    }
    list.erase(kept, list.end());
}

void Routines::EndAll() {
    // The list is emptied before its runs are destroyed, since their clean-up may start routines
    // that join it; those are taken in the next round.
    for (auto& list : Lists)
        while (!list.empty()) std::exchange(list, {}).clear();
}

RoutineHandle StartAlone(Awaitable& task) {
    RoutineHandle handle;
    if (task.CanRun()) Routines::Start(std::make_unique<Run>(task.Release()), handle);
    return handle;
}

void World::EndRoutinesOf(SceneObject& o) {
    while (o._runs) {
        Run& run = **o._runs;
        // A busy run just notes its end and would stay in the chain, and this loop would not
        // finish. So it is taken out here first.
        run.OfObject.Leave();
        run.End();
    }
}

void World::EndRoutinesOf(Component& c) {
    while (c._frames) {
        Promise& frame = **c._frames;
        frame.OfComponent.Leave();
        if (frame.In)
            frame.In->EndFrame(frame);
        else
            frame.Doomed = true;  // made but never started
    }
}

}  // namespace detail

// ---- for everybody ----

RoutineHandle::RoutineHandle(detail::Run* run) : _run(run) {}
void RoutineHandle::Stop() const {
    if (_run) _run->End();
}

RoutineHandle SceneObject::StartRoutine(Routine routine) {
    RoutineHandle handle;
    StartRoutine(handle, std::move(routine));
    return handle;
}

void SceneObject::StartRoutine(RoutineHandle& handle, Routine routine) {
    if (!_activeInHierarchy || _gone || !routine.CanRun()) return;
    auto run = std::make_unique<detail::Run>(routine.Release());
    // Joined before the first step, so that EndRoutinesOf finds the run even if the object goes
    // during that step.
    run->OfObject.Join(_runs);
    detail::Routines::Start(std::move(run), handle);
}

SteppedRoutine::SteppedRoutine(Routine routine)
    : _run(routine.CanRun() ? std::make_unique<detail::Run>(routine.Release()) : nullptr) {}
SteppedRoutine::~SteppedRoutine() = default;

// What escaped from the routine is thrown to the caller by the step that ended it; later steps
// return false.
bool SteppedRoutine::Step() {
    if (!_run || _run->IsOver()) return false;
    _run->Step();
    if (!_run->IsOver()) return true;
    if (_run->Error()) std::rethrow_exception(_run->Error());
    return false;
}

static Routine CallLater(double seconds, Delegate<void()> call) {
    co_await Seconds(seconds);
    if (call) call();
}
RoutineHandle After(double seconds, Delegate<void()> call) {
    Routine later = CallLater(seconds, std::move(call));
    return detail::StartAlone(later);
}

}  // namespace engine
