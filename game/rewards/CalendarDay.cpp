/*
 * Turns dates into whole day numbers, and keeps them in the preferences as text.
 */
#include "game/rewards/CalendarDay.h"

#include "engine/platform/Clock.h"
#include "engine/platform/Preferences.h"
#include "game/Game.h"

namespace game {

constexpr int64_t TicksPerDay = 86'400 * Moment::TicksPerSecond;

int CalendarDay::Today() {
    // The local date is read as if it were midnight in universal time, so a change to summer time
    // can't make a day shorter.
    const Date now = Clock::Now().In(Zone::Local);
    return int(Moment::Of({now.Year, now.Month, now.Day}, Zone::Universal).Ticks / TicksPerDay);
}

std::optional<int> CalendarDay::Stored(const std::string& key) {
    const std::optional<Moment> read = Moment::Read(Preferences::Text(key));
    return read ? std::optional(int(read->Ticks / TicksPerDay)) : std::nullopt;
}

void CalendarDay::Store(const std::string& key, int day) {
    constexpr size_t DateLength = 10;
    Preferences::Set(key, Moment{day * TicksPerDay}.Write().substr(0, DateLength));
}

}  // namespace game
