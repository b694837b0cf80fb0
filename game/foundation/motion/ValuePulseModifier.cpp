/*
 * Advances the pulses, adds up their values, drops those that have ended and eases the total
 * towards the sum. Timed pulses work out their value from the time left, while manual ones keep
 * what their owner last set.
 */
#include "game/foundation/motion/ValuePulseModifier.h"

#include "engine/core/Maths.h"

namespace game {

constexpr float FollowsAtOnce = 30;

ValuePulseModifier::PulseEvent::PulseEvent(std::string name, float amplitude, float duration, Curve curve)
    : name(std::move(name)),
      _amplitude(amplitude),
      _duration(duration),
      _remaining(duration),
      _curve(std::move(curve)) {}

void ValuePulseModifier::PulseEvent::LerpValue(float value, float smooth) {
    CurrentValue += Clamp01(smooth) * (value - CurrentValue);
}

void ValuePulseModifier::PulseEvent::Update(float step) {
    if (_manual) return;
    _remaining -= step;
    // With 0.5 of 2 seconds left, t is 0.75. A duration of 0 goes straight to the end of the curve
    // and counts for one update.
    const float t = _duration > 0 ? Clamp01(1 - _remaining / _duration) : 1;
    CurrentValue = _amplitude * _curve.At(t);
}

void ValuePulseModifier::AddEvent(float amplitude, float duration, Curve curve, std::string name) {
    _pulseEvents->push_back(std::make_shared<PulseEvent>(std::move(name), amplitude, duration, std::move(curve)));
}

void ValuePulseModifier::AddEvent(float amplitude, float duration, std::string name) {
    AddEvent(amplitude, duration, Curve::Linear(0, 0, 1, 1), std::move(name));
}

std::shared_ptr<ValuePulseModifier::PulseEvent> ValuePulseModifier::AddEvent(std::string name) {
    // The list and the caller share the pulse, so the caller can go on setting it.
    return _pulseEvents->emplace_back(std::make_shared<PulseEvent>(std::move(name)));
}

void ValuePulseModifier::Update(float step) {
    float sum = 0;
    for (const std::shared_ptr<PulseEvent>& pulse : *_pulseEvents) {
        pulse->Update(step);
        sum += pulse->CurrentValue;
    }
    std::erase_if(*_pulseEvents, [](const std::shared_ptr<PulseEvent>& pulse) { return !pulse->IsAlive(); });

    // At a speed of 6 a step of 0.02 seconds closes 0.12 of the gap; the clamp keeps a long step
    // from passing the sum.
    if (lerpSpeed > FollowsAtOnce)
        TotalValue = sum;
    else
        TotalValue += Clamp01(lerpSpeed * step) * (sum - TotalValue);
    onValueChanged(TotalValue);
}

}  // namespace game
