/*
 * Adds up clock and processor time for each phase of a frame and sums it up as JSON. After
 * `Start`, a frame goes from `BeginFrame` through any number of `Enter` to `EndFrame`; the last
 * two close the stretch of time since the mark in `Since`. Each stretch counts for the whole frame
 * and for the current phase. `Report` then reads the values that the frames have left.
 */
#include "engine/platform/Timings.h"

#include "engine/core/Text.h"

#include <algorithm>
#include <ctime>
#include <numeric>
#include <string_view>
#include <vector>

namespace engine {

namespace {

constexpr double Cores = 8;

struct Moment {
    double Clock = 0, Cpu = 0;  // ms

    static Moment Now() {
        const double own = Read(CLOCK_THREAD_CPUTIME_ID);
        // The process's time contains this thread's own, which is taken out before the division.
        // With 4 ms of its own and 20 ms in all: 4 + 16 / 8 = 6.
        return {Read(CLOCK_MONOTONIC), own + (Read(CLOCK_PROCESS_CPUTIME_ID) - own) / Cores};
    }

private:
    static double Read(clockid_t clock) {
        timespec time;
        clock_gettime(clock, &time);
        return double(time.tv_sec) * 1e3 + double(time.tv_nsec) * 1e-6;
    }
};

struct Phase {
    std::string_view Name;
    Moment InThisFrame;
    std::vector<float> Clock, Cpu;  ///< A value for each frame.
};

bool IsOn = false;
std::vector<Phase> Phases;  // the first is the whole frame
Phase* Current = nullptr;
Moment Since;

void Close() {
    const Moment now = Moment::Now();
    for (Phase* phase : {&Phases.front(), Current}) {
        // Before the first `Enter` of a frame there is no phase, and time counts for the whole
        // frame only.
        if (!phase) continue;
        phase->InThisFrame.Clock += now.Clock - Since.Clock;
        phase->InThisFrame.Cpu += now.Cpu - Since.Cpu;
    }
    Since = now;
}

Json Rounded(float time) { return ToNumber(ToText(time, 3)).value_or(0); }

/// The frames that took longest, and in which phase: hitches that a median hides.
Json Slowest(size_t count) {
    const std::vector<float>& times = Phases.front().Cpu;
    std::vector<size_t> frames(times.size());
    std::iota(frames.begin(), frames.end(), size_t(0));
    // Sorts the frames' numbers by their times, so that each number still finds its values in
    // every phase.
    std::ranges::sort(frames, std::greater(), [&](size_t frame) { return times[frame]; });
    frames.resize(std::min(frames.size(), count));
    Json::List list;
    for (const size_t frame : frames) {
        const auto cpu = [&](const Phase& phase) {  // some phases came up later than the first frame
            // Values are aligned at the end. Of 100 frames a phase with 90 values lacks the first
            // 10, so frame 12 is its value 2.
            const size_t missing = times.size() - phase.Cpu.size();
            return frame < missing ? 0 : phase.Cpu[frame - missing];
        };
        // Leaves out the first, the whole frame. There must be another one, which `Report` checks
        // before it calls.
        const auto phase = std::ranges::max_element(Phases.begin() + 1, Phases.end(), {}, cpu);
        list.push_back(
            Json::Members{{"frame", frame}, {"cpu", Rounded(times[frame])}, {"phase", std::string(phase->Name)}});
    }
    return list;
}

Json Summary(std::vector<float> times) {
    std::ranges::sort(times);
    // Rounds the place down: of 20 times the median is number 9 and p95 number 18, counted from 0.
    // There must be at least one time, or the size less one would wrap around.
    const auto at = [&](double share) { return Rounded(times[size_t(share * double(times.size() - 1))]); };
    return Json::Members{{"median", at(0.5)}, {"p95", at(0.95)}, {"max", at(1)}};
}

}  // namespace

void Timings::Start() {
    IsOn = true;
    Phases.clear();
    Phases.reserve(64);  // `Current` points into it
    Phases.push_back({"frame", {}, {}, {}});
    Current = nullptr;
}

void Timings::BeginFrame() {
    if (IsOn) Since = Moment::Now();
}

void Timings::Enter(const char* phase) {
    if (!IsOn) return;
    Close();
    const auto found = std::ranges::find(Phases, std::string_view(phase), &Phase::Name);
    // When the reserved places are taken, a new name gets none, as growing would move what
    // `Current` points to. Its time then counts for the phase before.
    if (found != Phases.end())
        Current = &*found;
    else if (Phases.size() < Phases.capacity())
        Current = &Phases.emplace_back(Phase{phase, {}, {}, {}});
}

void Timings::EndFrame() {
    if (!IsOn) return;
    Close();
    Current = nullptr;
    // Phases not entered in this frame get a 0, which keeps their values in step with the frames.
    for (Phase& phase : Phases) {
        phase.Clock.push_back(float(phase.InThisFrame.Clock));
        phase.Cpu.push_back(float(phase.InThisFrame.Cpu));
        phase.InThisFrame = {};
    }
}

Json Timings::Report() {
    Json report;
    report.Set("frames", Phases.empty() ? 0 : Phases.front().Clock.size());
    report.Set("unit", "ms");
    for (const Phase& phase : Phases)
        if (!phase.Clock.empty())
            report.Set(phase.Name, Json::Members{{"clock", Summary(phase.Clock)}, {"cpu", Summary(phase.Cpu)}});
    if (Phases.size() > 1) report.Set("slowest", Slowest(20));
    return report;
}

}  // namespace engine
