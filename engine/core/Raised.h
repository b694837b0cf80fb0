#pragma once
#include "engine/core/Event.h"
#include "engine/core/Routine.h"

#include <functional>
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
///
/// By the time the routine goes on, whoever told it may be gone. What depends on him is asked as it is told:
///
///     co_await Raised(Door::OnAnyOpened, [](Ref<Door> door) { return door->Name == "cellar"; });
template <class... A>
class Raised : public Referable {
public:
    using Filter = std::function<bool(A...)>;

    explicit Raised(Event<A...>& event, Filter counts = {}) : _counts(std::move(counts)) {
        event.Add(this, &Raised::Hear);
    }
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
        if (!_heard && (!_counts || _counts(what...))) _heard.emplace(std::forward<A>(what)...);
    }

    Filter _counts;
    std::optional<std::tuple<std::decay_t<A>...>> _heard;
};

template <class... A, class F>
Raised(Event<A...>&, F) -> Raised<A...>;

}  // namespace engine
