#pragma once
#include "game/city/TavroWaypoint.h"

namespace game {

/// Where whoever flies or swims along a path heads: for its next point, and before a corner more and more for the one
/// after it. Who was led past a point doesn't turn back for it.
struct Course {
    float Arrival;  ///< Metres, level, at which a point counts as reached.
    float Corner;   ///< Metres before a point at which he begins to turn.

    /// `point`: the one that he heads for; it goes on by itself.
    Vec3 Aim(const TavroWaypoint& path, int& point, Vec3 here) const;
};

}  // namespace game
