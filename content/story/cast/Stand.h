#pragma once
// Bruna sells ice cream on the promenade, where the avenue through all of Vantrel ends. Behind her runs a white wall,
// and on it a stroke for each day. All of it stands there always; films play before it and cast her anew.
#include "content/story/cast/Cast.h"

namespace content::cast {

namespace stand {

constexpr float Floor = 0.06f, Lawn = 0.02f;  ///< Of the promenade's planks, and beside them.
constexpr Vec3 Cart{-1238.1f, Floor, 10.6f};  ///< Its guests come from the sea.
constexpr Vec3 Hers{-1237.1f, Lawn, 10.6f};   ///< She looks west.
constexpr Vec3 Guest{-1240.0f, Floor, 10.3f};
constexpr Vec3 Lantern{-1236.6f, Lawn, 27};
constexpr Vec3 Bench{-1236.9f, Lawn, 16.5f};
constexpr float WallFace = -1235.98f, WallFrom = 8, WallTo = 54, WallHigh = 1.9f;

constexpr int Days = 365;
/// Where the last stroke stands, and each one before it: farther north.
Vec3 Stroke(int daysAgo);

}  // namespace stand

/// For the game; she stands there herself, until a film needs the place.
void AddBrunasStand();

}  // namespace content::cast
