#pragma once
#include "engine/core/Ref.h"

#include <vector>

namespace engine {

/// A switch that several may hold at once, as a pause or hidden buttons: it stays on until the last one has let go. Who
/// is destroyed lets go. Without a holder one sets a switch of nobody's own, which counts like one holder.
///
///     Held Pause;
///     Pause.Set(true, this);  // a card is read
///     Pause.Set(false);       // a menu closes, and the game still waits for the card
class Held {
public:
    using Holder = Ref<Referable>;

    explicit operator bool() const {
        for (const Holder& holder : _holders)
            if (holder) return true;
        return _byNobody;
    }
    void Set(bool on, const Holder& holder = {}) {
        if (!holder.Slot().Index) {
            _byNobody = on;
            return;
        }
        std::erase_if(_holders, [&](const Holder& one) { return !one || one == holder; });
        if (on) _holders.push_back(holder);
    }
    void Clear() { *this = Held(); }  ///< Whoever holds it.

private:
    std::vector<Holder> _holders;
    bool _byNobody = false;
};

}  // namespace engine
