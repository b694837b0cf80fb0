#pragma once
#include "engine/core/Event.h"
#include "engine/platform/Json.h"

#include <string>
#include <typeinfo>

namespace engine {

/// What a scene lets others see of itself while it runs: the hero's speed, how many people live. A headless run writes
/// it to state.jsonl ten times a second; tests read it too.
///
///     Watch::Add("speed", this, &Runner::Speed);
///     Watch::Add("people", this, [this] { return Json(_people.size()); });
class Watch {
public:
    using Reader = Delegate<Json()>;

    /// It leaves with its owner. Of several of a kind the newest one counts. A name has one meaning: an error tells of
    /// an owner of another kind.
    template <class Owner, class F>
    static void Add(std::string name, Owner* owner, F read) {
        if constexpr (std::is_member_function_pointer_v<F>)
            Set(std::move(name), typeid(Owner), Reader(owner, [owner, read] { return Json((owner->*read)()); }));
        else
            Set(std::move(name), typeid(Owner), Reader(owner, [read] { return Json(read()); }));
    }

    static Json Read(std::string_view name);  ///< null when nobody shows it.
    static Json ReadAll();

private:
    static void Set(std::string name, const std::type_info& owner, Reader read);
};

}  // namespace engine
