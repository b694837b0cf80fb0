#include "engine/platform/services/Later.h"

#include "engine/core/Event.h"
#include "engine/core/Time.h"

#include <algorithm>
#include <vector>

namespace engine {

namespace {

struct Call {
    double Due;
    std::function<void()> Do;
};
std::vector<Call> Calls;

}  // namespace

void Later::Do(double seconds, std::function<void()> call) {
    Calls.push_back({Time::RealNow() + seconds, std::move(call)});
}

void Later::RunDue() {
    const auto isDue = [](const Call& call) { return call.Due <= Time::RealNow(); };
    if (std::ranges::none_of(Calls, isDue)) return;
    std::vector<Call> due;  // a call may ask for others
    std::ranges::copy_if(Calls, std::back_inserter(due), isDue);
    std::erase_if(Calls, isDue);
    std::ranges::stable_sort(due, {}, &Call::Due);
    for (const Call& call : due) {
        try {
            call.Do();
        } catch (...) { detail::Report("an answer of a service"); }
    }
}

}  // namespace engine
