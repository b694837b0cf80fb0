#pragma once
#include "engine/core/Fresh.h"
#include "game/Game.h"

#include <memory>
#include <string>
#include <vector>

namespace game {

/// Widens and narrows the camera's view for moments, or as long as somebody wants. All of it in degrees.
class FOVModifier {
public:
    /// Grows evenly to its amplitude and then lets go.
    struct FOVEvent {
        std::string name;  ///< For the reader of a log only, like a loop's.
        float Duration = 0, TimeRemaining = 0;
        float Amplitude = 0;
        float CurrentOffset = 0;
        bool IsAlive() const { return TimeRemaining > 0; }
    };
    /// Stays as long as its owner keeps it active.
    struct FOVLoop {
        std::string name;
        float amplitude = 0;
        float inSpeed = 1, outSpeed = 1;  ///< Of its weight, per second.
        bool active = false;
        bool manualUpdate = false;  ///< The owner sets `weight`.
        float weight = 0;           ///< 0..1
        float CurrentOffset() const { return amplitude * weight; }
    };

    float TotalFOVOffset = 0;

    void AddEvent(float amplitude, float duration, std::string name);
    std::shared_ptr<FOVLoop> AddLoop(float amplitude, float inSpeed, float outSpeed, std::string name);
    void Update(float step);

private:
    Fresh<std::vector<FOVEvent>> _events;
    Fresh<std::vector<std::shared_ptr<FOVLoop>>> _loops;
};

}  // namespace game
