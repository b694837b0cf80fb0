#pragma once
#include <string>
#include <string_view>

namespace engine {

/// What the game asks of the player's other programs.
class Desktop {
public:
    /// In the browser. Only addresses that begin with http:// or https:// are opened; no shell ever sees them.
    static bool OpenLink(std::string_view address);

    static std::string Clipboard();
    static void SetClipboard(const std::string& text);
};

}  // namespace engine
