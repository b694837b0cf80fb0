#pragma once
#include "content/city/CityMap.h"
#include "game/city/TavroWaypoint.h"

#include <vector>

namespace content {

/// A way for one kind of traffic. All of them are rounds: after the last point comes the first.
struct CityPath {
    game::TavroWaypoint::WaypointType Type;
    std::vector<Vec3> Points;
};

/// Pavements and lanes around the blocks of a rectangle of chunks. People drive on the right, so that every lane
/// belongs to the block beside it and no two rounds cross.
std::vector<CityPath> StreetPaths(Int2 first, Int2 end);
/// Everything that no rectangle of chunks has for itself: bridge, beach and park, boats round the coast, planes, space
/// craft, birds.
std::vector<CityPath> OtherPaths();

/// The raised line: every ten metres a place of the rails, in driving order, with the way a train looks there.
std::vector<engine::Pose> RailLoop();

}  // namespace content
