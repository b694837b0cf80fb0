#pragma once
// Calendar time. All of the game takes it from here, so that a test can choose the day.
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

enum class Zone : uint8_t { Universal, Local };  ///< Local: as the clock on this machine's wall.

struct Date {
    int Year = 1, Month = 1, Day = 1, Hour = 0, Minute = 0, Second = 0;
    auto operator<=>(const Date&) const = default;
};

/// A point in time, the same everywhere on earth.
struct Moment {
    static constexpr int64_t TicksPerSecond = 10'000'000;
    int64_t Ticks = 0;  ///< Since the beginning of the year 1, universal time.

    /// Days, hours and so on may lie outside their range: day 32 of January is the 1st of February.
    static Moment Of(const Date& date, Zone zone);
    Date In(Zone zone) const;

    /// "2026-12-31T23:59:59.1234567Z", which `Read` gives back exactly.
    std::string Write() const;
    /// Also without a time of day, and with another zone ("+02:00"). `zone` is that of a text which names none.
    static std::optional<Moment> Read(std::string_view text, Zone zone = Zone::Universal);

    friend Moment operator+(Moment a, double seconds);  ///< To the nearest tick.
    friend Moment operator-(Moment a, double seconds) { return a + -seconds; }
    friend double operator-(Moment a, Moment b) { return double(a.Ticks - b.Ticks) / TicksPerSecond; }
    auto operator<=>(const Moment&) const = default;
};

class Clock {
public:
    static Moment Now();

    /// From here on it goes with the game's real time, so also exactly with a fixed frame rate.
    static void Set(Moment now);
    static void FollowSystem();
};

}  // namespace engine
