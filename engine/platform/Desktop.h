#pragma once
#include <string>
#include <string_view>

namespace engine {

/// What the game asks of the player's other programs.
class Desktop {
public:
    /// In the browser. Only addresses that begin with http:// or https:// are opened; no shell ever sees them.
    static bool OpenLink(std::string_view address);
    /// A message in a corner of the screen, shown by the desktop. Nothing happens where there is nobody to do it.
    static void Notify(const std::string& title, const std::string& text);
    /// In which the player's system speaks: "de_AT.UTF-8". Empty: it doesn't say.
    static std::string Locale();
};

}  // namespace engine
