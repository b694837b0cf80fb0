#pragma once
#include "engine/core/Ref.h"

#include <vector>

namespace engine {

/// Whose turn comes before others'. Within a row, calls come in the order of enabling. A type counts by itself: what
/// derives from it needs a place of its own. The game writes its order down in `game/FrameOrder.cpp`.
struct CallOrder {
    /// Component types that share a place.
    struct Row {
        std::vector<const void*> Types;
    };
    template <class... T>
    static Row Of() {
        static_assert((sizeof(T) && ...), "only the header of a type tells that it still has this name");
        return {{&detail::TypeMark<T>...}};
    }
    /// All types that no row names.
    static Row Others() { return {}; }

    /// For hooks of what comes to life together, first-frame calls, physics steps and frames.
    std::vector<Row> Calls;
    std::vector<Row> LateCalls;
};

/// Returns the one before.
CallOrder SetCallOrder(CallOrder order);

}  // namespace engine
