/*
 * Answers three questions about a line of points: where a point lies in the world, which one a
 * traveller should head for, and which chunks the line touches. Points stay in the space they were
 * stored in; the searches bring the asker's place into that space instead of moving every point.
 * FindChunks has to run before WaypointEntity::Add, which looks a chunk up in the lists that it
 * fills and keeps the index.
 */
#include "game/city/TavroWaypoint.h"

#include "game/city/grid/TavroChunksGlobal.h"

#include <algorithm>

namespace game {

void TavroWaypoint::FindChunks() {
    RelatedChunk.clear();
    RelatedChunkPoints.clear();
    for (int i = 0; i < TotalWaypoints(); ++i) {
        const Vec3 point = GetPath(i);
        const Int2 chunk = TavroChunksGlobal::WorldToGridIndex(point);
        const auto known = std::ranges::find(RelatedChunk, chunk);
        // Taken before the push: for a new chunk it equals the old size, which is where the new
        // entry lands. Afterwards the iterator may no longer be valid.
        const size_t index = size_t(known - RelatedChunk.begin());
        if (known == RelatedChunk.end()) {
            RelatedChunk.push_back(chunk);
            RelatedChunkPoints.emplace_back();
        }
        RelatedChunkPoints[index].points.push_back(point);
    }
}

Vec3 TavroWaypoint::GetPath(int index) const {
    const Vec3 point = Waypoints[size_t(index)];
    return worldSpacePoints ? point : Object()->ToWorld(point);
}

Vec3 TavroWaypoint::GetReversedPath(int index) const { return GetPath(TotalWaypoints() - 1 - index); }

int TavroWaypoint::GetCurrentPathIndex(Vec3 worldPosition, Vec3 worldDirection, bool isReversed) const {
    const int count = TotalWaypoints();
    if (count <= 1) return 0;
    const Vec3 position = ToPath(worldPosition);
    const Vec3 direction = worldSpacePoints ? worldDirection : Object()->DirectionToLocal(worldDirection);

    int nearest = 0;
    float least = INFINITY;
    for (int i = 0; i + 1 < count; ++i) {
        const Vec3 from = Waypoints[size_t(i)], way = Waypoints[size_t(i + 1)] - from;
        const float length = SquaredLength(way);
        // How far along the stretch the closest place lies, from 0 to 1: 4 m along a stretch of 10
        // m gives 0.4. Points that nearly coincide count as one place, which avoids dividing by
        // zero.
        const float share = length > 0.001f ? Clamp01(glm::dot(position - from, way) / length) : 0;
        const float distance = SquaredDistance(position, from + way * share);
        if (distance >= least) continue;
        least = distance;
        nearest = i;
    }
    const Vec3 way = Waypoints[size_t(nearest + 1)] - Waypoints[size_t(nearest)];
    // On the stretch from point 2 to 3, who looks forward gets 3 and who looks back gets 2. Of 6
    // points, that 2 becomes 5 - 2 = 3 when reversed, and GetReversedPath(3) is point 2 again.
    if (glm::dot(direction, way) >= 0) ++nearest;
    return isReversed ? count - 1 - nearest : nearest;
}

int TavroWaypoint::GetCurrentPathIndex(Vec3 worldPosition, bool isReversed) const {
    const Vec3 position = ToPath(worldPosition);
    const int last = TotalWaypoints() - 1;
    int nearest = 0;
    for (int i = 1; i <= last; ++i)
        if (SquaredDistance(position, Waypoints[size_t(i)]) < SquaredDistance(position, Waypoints[size_t(nearest)]))
            nearest = i;

    // Beyond the nearest point one heads for its neighbour.
    const auto isTowards = [&](int neighbour) {
        const Vec3 point = Waypoints[size_t(nearest)];
        return glm::dot(position - point, Waypoints[size_t(neighbour)] - point) > 0;
    };
    if (isReversed) return last - (nearest > 0 && isTowards(nearest - 1) ? nearest - 1 : nearest);
    return nearest < last && isTowards(nearest + 1) ? nearest + 1 : nearest;
}

void TavroWaypoint::WaypointEntity::Add(const Ref<TavroWaypoint>& waypoint, Int2 gridIndex) {
    const auto& chunks = waypoint->RelatedChunk;
    const auto found = std::ranges::find(chunks, gridIndex);
    if (found == chunks.end()) return;
    Waypoints.push_back(waypoint);
    // Good only until FindChunks runs again and reorders the lists.
    groupIndices.push_back(int(found - chunks.begin()));
    Available = true;
}

const TavroWaypoint::ChunkPointGroup& TavroWaypoint::WaypointEntity::GetPathGroup(int index) const {
    return Waypoints[size_t(index)]->RelatedChunkPoints[size_t(groupIndices[size_t(index)])];
}

void TavroWaypoint::PointEntity::Add(const Pose& pose) {
    Point.push_back(pose);
    Available = true;
}

}  // namespace game
