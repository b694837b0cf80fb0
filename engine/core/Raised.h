#pragma once
#include "engine/core/Event.h"
#include "engine/core/Routine.h"

#include <tuple>

namespace engine {

/// What a routine waits for when something has to be told first. Gone with its routine.
///
///     auto [sequence] = co_await Raised(SequenceInstance::OnAnySequenceEnd);
///
/// It listens from where it is written on, so nothing is missed that happens before the wait:
///
///     Raised ended(quest->OnQuestEnd);
///     quest->StartQuest();
///     auto [result] = co_await ended;
template <class... A>
class Raised : public Referable {
public:
    explicit Raised(Event<A...>& event) { event.Add(this, &Raised::Hear); }
    bool HasCome() const { return _heard.has_value(); }

    bool await_ready() const { return HasCome(); }
    template <class P>
    void await_suspend(std::coroutine_handle<P> routine) {
        const auto hasCome = [](void* self) { return static_cast<Raised*>(self)->HasCome(); };
        routine.promise().Suspend({.Holds = hasCome, .Condition = this});
    }
    std::tuple<std::decay_t<A>...> await_resume() { return std::move(*_heard); }

private:
    void Hear(A... what) {
        if (!_heard) _heard.emplace(std::forward<A>(what)...);
    }

    std::optional<std::tuple<std::decay_t<A>...>> _heard;
};

}  // namespace engine
