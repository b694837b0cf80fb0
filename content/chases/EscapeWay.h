#pragma once
#include "engine/core/Maths.h"

#include <span>
#include <string_view>
#include <vector>

namespace content {

/// A place that somebody flees through. From one to the next he goes straight; at each he bends on its inner side,
/// beginning and ending so many metres before and behind it.
struct Bend {
    const char* Name;
    engine::Vec3 At;
    float Room = 60;
    float Pace = 1;  ///< Of his usual speed, from there on.
};

/// How somebody flees.
struct Escape {
    float Speed = 54;                  ///< m/s where it is straight.
    float Grip = 60;                   ///< m/s² aside: a narrow bend is taken as slowly as that makes it.
    float Throttle = 13, Brakes = 22;  ///< m/s²
    float Leans = 55;                  ///< Degrees at most, into the bend,
    float Tells = 0.35f;               ///< and so many seconds before it: one sees where he will go.
    float Dips = 0.9f;  ///< Degrees that his nose sinks for each m/s² of throttle, and rises for brakes.
    float Nose = 7;     ///< Degrees that it hangs while he goes on evenly.
};

/// Where somebody who flees is at each moment, out of few places with names.
class EscapeWay {
public:
    EscapeWay(std::span<const Bend> bends, const Escape& how);

    engine::Pose At(double seconds) const;
    engine::Vec3 Velocity(double seconds) const;
    double Seconds() const { return double(_poses.size() - 1) / PerSecond; }
    double Passes(std::string_view bend) const;  ///< The moment at which he does.
    std::vector<std::string_view> Places() const;
    std::string_view Before(double seconds) const;  ///< The last place that he has passed.

private:
    static constexpr double PerSecond = 30;

    std::vector<engine::Pose> _poses;
    std::vector<std::pair<const char*, double>> _passes;
};

}  // namespace content
