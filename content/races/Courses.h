#pragma once
#include "engine/core/Maths.h"

#include <span>
#include <vector>

namespace content {

/// A level of a race: where he waits, and the gates in their order. A gate at a bend moves inward by itself, onto the
/// line that one flies there.
struct RaceLevel {
    float Flown;  ///< Seconds that the pilot takes, see Pilot.cpp. Measure again when the way has changed.
    std::vector<engine::Vec3> Way;
    float Astray = 0;  ///< Seconds that its bends cost a player, but not the pilot.

    std::vector<engine::Pose> Poses() const;  ///< The start, and every gate turned to where one flies through it.
};

/// A race: an idea, the place where its menu opens, and its levels from easy to hard.
struct RaceCourse {
    const char* Name;  ///< Best times are kept under it; "race/NAME" is what the player reads.
    engine::Vec3 Entrance;
    float Turn;  ///< Degrees.
    std::vector<RaceLevel> Levels;

    int TimeLimit(size_t level) const;  ///< Seconds: generous on the first level, tight on the last.
};

std::span<const RaceCourse> RaceCourses();

}  // namespace content
