#pragma once
#include "engine/core/Curve.h"
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "game/Game.h"

#include <memory>
#include <string>
#include <vector>

namespace game {

/// Adds up short pulses on one number and eases its total toward their sum: kicks of the field of view, of blur, of
/// brightness. Its owner calls `Update` in every frame with the time step of its choice.
class ValuePulseModifier {
public:
    /// Timed: an amplitude that follows a curve. Manual: a value that its owner keeps setting.
    class PulseEvent {
    public:
        explicit PulseEvent(std::string name) : name(std::move(name)), _manual(true) {}
        PulseEvent(std::string name, float amplitude, float duration, Curve curve);

        std::string name;  ///< For the reader of a log only.
        float CurrentValue = 0;

        void SetValue(float value) { CurrentValue = value; }
        /// Eases a manual pulse towards `value` by a share of the way, 0..1.
        void LerpValue(float value, float smooth);
        bool IsAlive() const { return _manual || _remaining > 0; }
        float TimeRemaining() const { return _remaining; }
        void Update(float step);

    private:
        float _amplitude = 0;
        float _duration = 0, _remaining = 0;  // seconds
        Curve _curve;                         // over 0..1 of the duration
        bool _manual = false;
    };

    float lerpSpeed = 6;          ///< Easing of the total per second; above 30 it follows the sum at once.
    Event<float> onValueChanged;  ///< After each update.
    float TotalValue = 0;

    /// A timed pulse. The last value of its curve still counts in the frame in which it ends.
    void AddEvent(float amplitude, float duration, Curve curve, std::string name = "Pulse");
    /// The same, rising evenly from 0 to `amplitude`.
    void AddEvent(float amplitude, float duration, std::string name = "Pulse");
    /// A manual pulse. It stays for good: its owner sets it back to 0 when it should end.
    std::shared_ptr<PulseEvent> AddEvent(std::string name = "Pulse");

    void Update(float step);

private:
    Fresh<std::vector<std::shared_ptr<PulseEvent>>> _pulseEvents;
};

}  // namespace game
