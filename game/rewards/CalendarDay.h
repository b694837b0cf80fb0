#pragma once
#include <optional>
#include <string>

namespace game {

/// A date as a wall calendar shows it, without an hour. The next date has the next number, so whole days lie between
/// two of them whatever the hour was.
class CalendarDay {
public:
    static int Today();  ///< Where the player is.

    /// In the preferences, as "2026-12-31". None when nothing readable lies there.
    static std::optional<int> Stored(const std::string& key);
    static void Store(const std::string& key, int day);
};

}  // namespace game
