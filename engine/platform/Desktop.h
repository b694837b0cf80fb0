#pragma once
#include <string_view>

namespace engine {

/// What the game asks of the player's other programs.
class Desktop {
public:
    /// In the browser. Only addresses that begin with http:// or https:// are opened; no shell ever sees them.
    static bool OpenLink(std::string_view address);
};

}  // namespace engine
