#pragma once
#include "engine/core/Ref.h"

namespace engine {

namespace detail {
/// Logs the exception that is being handled, once.
void Report(std::string_view where);
void Report(const Referable& who, std::string_view where);
void Report(SlotId who, std::string_view where);
}  // namespace detail

/// Runs code of the game that may throw, above all because something is missing: that ends `call`, is logged with the
/// name of `who`, and hurts nobody else.
template <class F>
void Guarded(const Referable& who, std::string_view where, F&& call) {
    try {
        call();
    } catch (...) { detail::Report(who, where); }
}

/// Clean-up at the end of a scope, also when an exception or the end of a routine leaves it:
/// `Finally hide([&] { Overlay->Hide(); });`
template <class F>
class [[nodiscard]] Finally {
public:
    explicit Finally(F cleanUp) : _cleanUp(std::move(cleanUp)) {}
    Finally(const Finally&) = delete;
    ~Finally() {
        try {
            _cleanUp();
        } catch (...) { detail::Report("clean-up"); }
    }

private:
    F _cleanUp;
};

}  // namespace engine
