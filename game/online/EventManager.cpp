/*
 * Finds the name of the live event and fires the entry of the list that bears it. At the start the
 * saved name is loaded; if the last answer is less than a day old it is entered directly,
 * otherwise a routine asks the backend. A usable answer is saved together with its time and then
 * entered, so the next starts can do without the network.
 */
#include "game/online/EventManager.h"

#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/TextSlices.h"
#include "engine/platform/Clock.h"
#include "engine/platform/Http.h"
#include "engine/platform/Json.h"
#include "engine/platform/Preferences.h"
#include "game/online/Backend.h"
#include "game/online/BackendApi.h"

#include <algorithm>
#include <charconv>

namespace game {

constexpr double SecondsPerDay = 86'400;

/// A time that hasn't come yet counts as recent: the clock was set back.
static bool WasAskedToday() {
    const std::string text = Preferences::Text(EventManager::CHECKED_KEY);
    int64_t ticks = 0;
    std::from_chars(text.data(), text.data() + text.size(), ticks);
    // Text that isn't a number leaves ticks at 0, which counts as never asked. A day is 24 hours
    // from the last answer, not a date: after one at 20:00 the next question comes at 20:00 the
    // day after at the earliest.
    return ticks != 0 && Clock::Now() - Moment{ticks} < SecondsPerDay;
}

void EventManager::CheckLiveEvent() {
    // What the component was set up with serves as the default when no name is saved.
    currentEvent = Preferences::Text(NAME_KEY, currentEvent);
    if (WasAskedToday())
        EnterLiveEvent(currentEvent);
    else
        StartRoutine(FetchLiveEvent());
}

Routine EventManager::FetchLiveEvent() {
    const HttpRequest request = HttpRequest::Get(BackendApi::ApiUri(Backend::Host() + std::string(Backend::EventPath)));
    while (!request.IsDone()) co_await NextFrame();
    if (request.Outcome() != HttpRequest::Success) {
        Log::Warning("nobody says which event it is: ", request.Error());
        co_return;
    }
    std::string problem;
    const std::optional<Json> answer = Json::Parse(request.Body(), &problem);
    if (!answer) {
        Log::Warning("the answer about events can't be read: ", problem);
        co_return;
    }
    const std::string* const name = (*answer)[Backend::EventMember].Text();
    // Here, as after the failures above, it leaves before the time is saved, so the next start
    // asks again instead of waiting a day.
    if (!name || Trimmed(*name).empty()) co_return;
    currentEvent = Trimmed(*name);
    Preferences::Set(NAME_KEY, std::string_view(currentEvent));
    Preferences::Set(CHECKED_KEY, std::string_view(Concat(Clock::Now().Ticks)));
    Preferences::Flush();
    EnterLiveEvent(currentEvent);
}

void EventManager::EnterLiveEvent(std::string_view name) {
    if (name.empty() || events.empty()) return;
    // Upper and lower case don't matter, and of several entries with the same name only the first
    // is entered.
    const auto isNamed = [name](const SingleEvent& event) { return IsSameInAnyCase(event.EventName, name); };
    const auto found = std::ranges::find_if(events, isNamed);
    Log::Info("the event is ", name, found == events.end() ? ", which this game doesn't know" : "");
    if (found != events.end()) found->OnEventEnter();
}

}  // namespace game
