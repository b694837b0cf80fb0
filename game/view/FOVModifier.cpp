/*
 * Adds up timed events and held loops into one offset, which Update eases toward their sum.
 * Callers add entries at any time; they count from the next Update on.
 */
#include "game/view/FOVModifier.h"

#include "engine/core/Maths.h"

namespace game {

static constexpr float Smoothing = 5;  // of the total, per second

void FOVModifier::AddEvent(float amplitude, float duration, std::string name) {
    _events->push_back({std::move(name), duration, duration, amplitude});
}

std::shared_ptr<FOVModifier::FOVLoop> FOVModifier::AddLoop(float amplitude, float inSpeed, float outSpeed,
                                                           std::string name) {
    return _loops->emplace_back(std::make_shared<FOVLoop>(FOVLoop{std::move(name), amplitude, inSpeed, outSpeed}));
}

void FOVModifier::Update(float step) {
    float sum = 0;
    for (FOVEvent& event : *_events) {
        event.TimeRemaining -= step;
        // An event without duration counts as complete, which avoids dividing by zero.
        const float done = event.Duration > 0 ? Clamp01(1 - event.TimeRemaining / event.Duration) : 1;
        event.CurrentOffset = event.Amplitude * done;
        sum += event.CurrentOffset;
    }
    // Removed only after being summed, so even the shortest event counts once at full amplitude.
    std::erase_if(*_events, [](const FOVEvent& event) { return !event.IsAlive(); });

    for (const std::shared_ptr<FOVLoop>& loop : *_loops) {
        if (!loop->manualUpdate)
            loop->weight = loop->active ? MoveTowards(loop->weight, 1, loop->inSpeed * step)
                                        : MoveTowards(loop->weight, 0, loop->outSpeed * step);
        sum += loop->CurrentOffset();
    }
    // Easing softens the drop when an event ends: a step of 0.02 s closes a tenth of the gap.
    TotalFOVOffset = Lerp(TotalFOVOffset, sum, Smoothing * step);
}

}  // namespace game
