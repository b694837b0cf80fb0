#pragma once
// How routines are made of C++ coroutines. Nobody needs to know this to write one: see `Routine.h`.
#include "engine/core/RoutineHandle.h"

#include <coroutine>
#include <exception>
#include <optional>
#include <utility>

namespace engine {

class Component;
class Part;

namespace detail {

/// A place in a list that starts in somebody's plain pointer; leaves it when it is destroyed.
template <class T>
class ChainLink {
public:
    explicit ChainLink(T* self) : _self(self) {}
    ChainLink(const ChainLink&) = delete;
    ~ChainLink() { Leave(); }
    void Join(ChainLink*& first) {
        Leave();
        _next = std::exchange(first, this);
        _from = &first;
        if (_next) _next->_from = &_next;
    }
    void Leave() {
        if (!_from) return;
        *_from = _next;
        if (_next) _next->_from = _from;
        _from = nullptr;
    }
    bool IsIn() const { return _from; }
    T& operator*() const { return *_self; }

private:
    T* _self;
    ChainLink** _from = nullptr;
    ChainLink* _next = nullptr;
};

enum class Phase : uint8_t { Frame, PhysicsStep, EndOfFrame };

/// What a suspended routine waits for: its turn in a phase, and more.
struct Wait {
    enum Clock : uint8_t { None, Game, Real };

    Phase In = Phase::Frame;
    Clock On = None;
    double Until = 0;  ///< On that clock; when asked for, seconds from then.
    bool (*Holds)(void* condition) = nullptr;
    void* Condition = nullptr;
    uint32_t Since = 0;  ///< The frame or step in which it began.
};

/// What a coroutine frame holds beside its own variables.
class Promise {
public:
    Promise() = default;
    template <class Self, class... A>
    explicit Promise(Self& self, A&...) {  // the compiler passes the object and the arguments
        if constexpr (std::is_base_of_v<Component, Self> || std::is_base_of_v<Part, Self>) BelongTo(self);
    }
    Promise(const Promise&) = delete;

    std::suspend_always initial_suspend() noexcept { return {}; }
    auto final_suspend() noexcept {
        struct Return {
            Promise& Ended;
            bool await_ready() noexcept { return false; }
            void await_suspend(std::coroutine_handle<>) noexcept { Ended.ReturnToCaller(); }
            void await_resume() noexcept {}
        };
        return Return{*this};
    }
    void unhandled_exception() { Error = std::current_exception(); }

    void BelongTo(const Component& component);
    void BelongTo(const Part& part);
    void Enter(Promise& nested, Promise*& owner);
    void Suspend(Wait wait);

    std::coroutine_handle<> Frame;
    Run* In = nullptr;
    Promise* Caller = nullptr;
    Promise** Owner = nullptr;  ///< The variable that destroys this frame; none for the outermost.
    std::exception_ptr Error;
    ChainLink<Promise> OfComponent{this};  ///< Among the frames that end with the component whose operation it is.
    SlotId Whose;                          ///< That component, for the log.
    bool Doomed = false;                   ///< Its component has gone.

private:
    void ReturnToCaller() noexcept;
};

/// Owns a coroutine that has not begun; awaiting it runs it inside the one that waits.
class Awaitable {
public:
    Awaitable(Awaitable&& other) noexcept : _promise(std::exchange(other._promise, nullptr)) {}
    Awaitable& operator=(Awaitable&&) = delete;
    ~Awaitable() {
        if (_promise) _promise->Frame.destroy();
    }
    /// Not if its component went before it began.
    bool CanRun() const { return _promise && !_promise->Doomed; }
    Promise& Get() { return *_promise; }
    Promise& Release() { return *std::exchange(_promise, nullptr); }

    bool await_ready() const { return !CanRun(); }
    template <class P>
    void await_suspend(std::coroutine_handle<P> caller) {
        caller.promise().Enter(*_promise, _promise);
    }
    void await_resume() {
        if (_promise && _promise->Error) std::rethrow_exception(_promise->Error);
    }

protected:
    template <class P>
    explicit Awaitable(P& promise) : _promise(&promise) {
        promise.Frame = std::coroutine_handle<P>::from_promise(promise);
    }
    Promise* _promise;
};

RoutineHandle StartAlone(Awaitable& task);

/// Where a task leaves what it returns.
template <class T>
struct Result {
    std::optional<T> Value;
    void return_value(T value) { Value.emplace(std::move(value)); }
    T Take() {
        if (!Value) ThrowMissing("component whose task this was");
        return std::move(*Value);
    }
};
template <>
struct Result<void> {
    bool Returned = false;
    void return_void() { Returned = true; }
    void Take() const {
        if (!Returned) ThrowMissing("component whose task this was");
    }
};

struct Waiting {
    Wait What;
    bool await_ready() const { return false; }
    template <class P>
    void await_suspend(std::coroutine_handle<P> handle) {
        handle.promise().Suspend(What);
    }
    void await_resume() const {}
};

template <class F>
struct WaitingFor {
    F Condition;
    std::exception_ptr Error;
    bool await_ready() { return Condition(); }
    template <class P>
    void await_suspend(std::coroutine_handle<P> handle) {
        auto holds = [](void* self) {
            try {
                return bool(static_cast<WaitingFor*>(self)->Condition());
            } catch (...) {
                static_cast<WaitingFor*>(self)->Error = std::current_exception();
                return true;
            }
        };
        handle.promise().Suspend({.Holds = holds, .Condition = this});
    }
    void await_resume() const {
        if (Error) std::rethrow_exception(Error);
    }
};

}  // namespace detail

}  // namespace engine

/// The compiler asks here for the promise of every routine, with the types of its parameters: a chance to refuse.
template <class Result, class Self, class... A>
    requires std::is_base_of_v<engine::detail::Awaitable, Result>
struct std::coroutine_traits<Result, Self, A...> {
    static_assert(
        !std::is_pointer_v<Self> && ((!std::is_reference_v<A> && !std::is_pointer_v<A>)&&...),
        "A routine takes its parameters by value: what a reference or pointer leads to may be gone after a wait.");
    static_assert(
        requires { sizeof(Self); },  // the type of a lambda is still incomplete here
        "A lambda is no routine: its captures die before it ends. Make it an operation.");
    using promise_type = typename Result::promise_type;
};
