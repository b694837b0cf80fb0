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

constexpr float LaneInBlock = 54;  ///< Metres from a border of a chunk to the first lane between its houses.
/// For people: through a block, up one of its two lanes and down the other, northward or eastward.
CityPath ShortCut(Int2 chunk, bool eastward);
/// Everything that no rectangle of chunks has for itself: bridge, beach and park, boats round the coast, planes, space
/// craft, birds.
std::vector<CityPath> OtherPaths();

/// The raised line: every ten metres a place of the rails, in driving order, with the way a train looks there.
std::vector<engine::Pose> RailLoop();

}  // namespace content
