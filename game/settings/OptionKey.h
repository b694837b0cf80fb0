#pragma once
#include "game/Game.h"

#include <string_view>

namespace game {

/// An option, written down once for its page and for all who read it:
///
///     static constexpr OptionKey MASTER_VOLUME{"MASTER_VOLUME", 1, 0, 1, 0.05f};
struct OptionKey {
    const char* Key;                   ///< Of its own on its page.
    float Default = 0;                 ///< Until the player changes it; of a choice its place in the list.
    float Min = 0, Max = 1, Step = 0;  ///< Of a slider, see `GO_Option`.

    constexpr operator std::string_view() const { return Key; }
};

}  // namespace game
