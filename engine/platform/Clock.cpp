/*
 * Turns calendar dates into ticks and back, writes and reads them as text, and tells the present
 * time. `Read` goes through the text once with a `Reader`, then leaves the calendar to
 * `Moment::Of` and `Moment::In`, which rely on the C library. `Clock::Now` follows the system
 * until `Clock::Set` pins it to a moment, from which it runs on with the game's real time.
 */
#include "engine/platform/Clock.h"

#include "engine/core/Maths.h"
#include "engine/core/TextSlices.h"
#include "engine/core/Time.h"

#include <chrono>
#include <cstdio>
#include <ctime>

namespace engine {

namespace {

constexpr int64_t SecondsBefore1970 = 62'135'596'800;  // since the year 1

// The chosen moment and the real time at which it was chosen; `Now` adds what has passed since.
struct Chosen {
    Moment At;
    double RealTime;
};
std::optional<Chosen> Set;

/// Takes numbers and marks from the front of a text.
class Reader {
public:
    explicit Reader(std::string_view text) : _rest(text) {}

    bool IsAtEnd() const { return _rest.empty(); }
    bool Take(char mark) {
        if (_rest.empty() || _rest.front() != mark) return false;
        _rest.remove_prefix(1);
        return true;
    }
    /// Exactly so many digits.
    bool Take(int digits, int& number) {
        // On failure the text stays untouched, but `number` may already be overwritten: two digits
        // asked of "1x" leave 1 in it.
        if (int(_rest.size()) < digits) return false;
        number = 0;
        for (int i = 0; i < digits; ++i) {
            const char digit = _rest[size_t(i)];
            if (digit < '0' || digit > '9') return false;
            number = number * 10 + (digit - '0');
        }
        _rest.remove_prefix(size_t(digits));
        return true;
    }
    int64_t TakeFraction() {
        int64_t ticks = 0;
        int digit = 0;
        // ".25" gives 2 * 1,000,000 + 5 * 100,000 = 2,500,000 ticks. From the eighth digit on
        // `worth` is 0, so further digits are taken but add nothing.
        for (int64_t worth = Moment::TicksPerSecond / 10; Take(1, digit); worth /= 10) ticks += digit * worth;
        return ticks;
    }

private:
    std::string_view _rest;
};

/// Seconds that a text's zone is ahead of universal time; none when it is malformed.
std::optional<int> ReadOffset(Reader& text) {
    const int sign = text.Take('+') ? 1 : text.Take('-') ? -1 : 0;
    int hours = 0, minutes = 0;
    if (sign == 0 || !text.Take(2, hours)) return std::nullopt;
    // The colon may be missing: "+05:30" and "+0530" both give (5 * 60 + 30) * 60 = 19,800
    // seconds.
    text.Take(':');
    if (!text.Take(2, minutes) || hours > 14 || minutes > 59) return std::nullopt;
    return sign * (hours * 60 + minutes) * 60;
}

}  // namespace

Moment Moment::Of(const Date& date, Zone zone) {
    std::tm parts{};
    parts.tm_year = date.Year - 1900;
    parts.tm_mon = date.Month - 1;
    parts.tm_mday = date.Day;
    parts.tm_hour = date.Hour;
    parts.tm_min = date.Minute;
    parts.tm_sec = date.Second;
    // Lets `mktime` find out by itself whether summer time holds on that day.
    parts.tm_isdst = -1;
    const std::time_t seconds = zone == Zone::Local ? std::mktime(&parts) : timegm(&parts);
    return {(int64_t(seconds) + SecondsBefore1970) * TicksPerSecond};
}

Date Moment::In(Zone zone) const {
    // Division rounds towards zero, but a moment before the year 1 belongs to the second below: -1
    // tick gives second -1, not 0.
    const int64_t whole = Ticks / TicksPerSecond - (Ticks % TicksPerSecond < 0 ? 1 : 0);
    const std::time_t seconds = whole - SecondsBefore1970;
    std::tm parts{};
    if (zone == Zone::Local)
        localtime_r(&seconds, &parts);
    else
        gmtime_r(&seconds, &parts);
    return {parts.tm_year + 1900, parts.tm_mon + 1, parts.tm_mday, parts.tm_hour, parts.tm_min, parts.tm_sec};
}

Moment operator+(Moment a, double seconds) { return {a.Ticks + int64_t(Round(seconds * Moment::TicksPerSecond))}; }

std::string Moment::Write() const {
    const Date date = In(Zone::Universal);
    char text[64];
    std::snprintf(text, sizeof text, "%04d-%02d-%02dT%02d:%02d:%02d.%07dZ", date.Year, date.Month, date.Day, date.Hour,
                  date.Minute, date.Second, int(Ticks % TicksPerSecond));
    return text;
}

std::optional<Moment> Moment::Read(std::string_view text, Zone zone) {
    Reader rest(Trimmed(text));

    Date date;
    if (!rest.Take(4, date.Year) || !rest.Take('-') || !rest.Take(2, date.Month) || !rest.Take('-') ||
        !rest.Take(2, date.Day))
        return std::nullopt;
    int64_t fraction = 0;
    std::optional<int> offset;
    if (rest.Take('T') || rest.Take(' ')) {
        if (!rest.Take(2, date.Hour) || !rest.Take(':') || !rest.Take(2, date.Minute)) return std::nullopt;
        if (rest.Take(':') && !rest.Take(2, date.Second)) return std::nullopt;
        if (rest.Take('.')) fraction = rest.TakeFraction();
        if (rest.Take('Z'))
            offset = 0;
        else if (!rest.IsAtEnd() && !(offset = ReadOffset(rest)))
            return std::nullopt;
    }
    if (!rest.IsAtEnd() || date.Year < 1) return std::nullopt;
    // `Of` carries 2023-02-30 over to 2023-03-02, so another date comes back. Hour 24 and second
    // 60 fail likewise. Universal time is used because local time may skip an hour.
    if (Of(date, Zone::Universal).In(Zone::Universal) != date) return std::nullopt;  // the 30th of February

    Moment moment = Of(date, offset ? Zone::Universal : zone);
    // A zone ahead of universal time reaches the same hour earlier, hence the minus: 12:00+02:00
    // is 10:00 universal.
    moment.Ticks += fraction - offset.value_or(0) * TicksPerSecond;
    return moment;
}

Moment Clock::Now() {
    // Within `Clock`, plain `Set` would name the method, so the variable needs `engine::`.
    if (engine::Set) return engine::Set->At + (Time::RealNow() - engine::Set->RealTime);
    const auto since1970 = std::chrono::system_clock::now().time_since_epoch();
    const int64_t microseconds = std::chrono::duration_cast<std::chrono::microseconds>(since1970).count();
    // A microsecond is ten ticks.
    return {SecondsBefore1970 * Moment::TicksPerSecond + microseconds * 10};
}

void Clock::Set(Moment now) { engine::Set = Chosen{now, Time::RealNow()}; }
void Clock::FollowSystem() { engine::Set.reset(); }

}  // namespace engine
