#pragma once
#include "engine/core/Event.h"
#include "engine/platform/Json.h"

#include <string>

namespace engine {

/// What a scene lets others see of itself while it runs: the hero's speed, how many people live. A headless run writes
/// it to state.jsonl ten times a second; tests read it too.
///
///     Watch::Add("speed", this, &Runner::Speed);
///     Watch::Add("people", this, [this] { return Json(_people.size()); });
class Watch {
public:
    using Reader = Delegate<Json()>;

    /// A name has one meaning: an error tells of a second owner, who gets it all the same. It leaves with its owner.
    template <class Owner, class F>
    static void Add(std::string name, Owner* owner, F read) {
        if constexpr (std::is_member_function_pointer_v<F>)
            Set(std::move(name), owner, Reader(owner, [owner, read] { return Json((owner->*read)()); }));
        else
            Set(std::move(name), owner, Reader(owner, [read] { return Json(read()); }));
    }

    static Json Read(std::string_view name);  ///< null when nobody shows it.
    static Json ReadAll();

private:
    static void Set(std::string name, const void* owner, Reader read);
};

}  // namespace engine
