#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

#include <vector>

namespace game {

/// A way that people, cars, boats, planes, birds or space craft follow: a line of points. It knows which chunks it runs
/// through; each of them lists it.
class TavroWaypoint : public Component {
public:
    enum class WaypointType { Pedestrian, Traffic, Airway, Waterway, Birds, Space };

    /// The points of a way that lie in one chunk, in the world.
    struct ChunkPointGroup {
        std::vector<Vec3> points;
    };

    WaypointType Type = WaypointType::Pedestrian;
    std::vector<Vec3> Waypoints;                      ///< In the order of travel.
    float WaypointDistance = 0;                       ///< Metres between points, for whoever makes them.
    std::vector<Int2> RelatedChunk;                   ///< The chunks that it runs through,
    std::vector<ChunkPointGroup> RelatedChunkPoints;  ///< and its points in each of them.
    bool worldSpacePoints = false;                    ///< Else the points lie in this object's space.

    /// Fills the two lists above from the points; content calls it last.
    void FindChunks();

    int TotalWaypoints() const { return int(Waypoints.size()); }
    bool isValid() const { return Waypoints.size() > 1; }
    Vec3 GetPath(int index) const;          ///< In the world.
    Vec3 GetReversedPath(int index) const;  ///< The same counted from the end.

    // The point to head for from a place, counted from the end when `isReversed`. Who looks along the way goes on in
    // that direction.
    int GetCurrentPathIndex(Vec3 worldPosition, Vec3 worldDirection, bool isReversed) const;
    int GetCurrentPathIndex(Vec3 worldPosition, bool isReversed) const;

    /// The ways of one kind that run through a chunk.
    class WaypointEntity {
    public:
        std::vector<Ref<TavroWaypoint>> Waypoints;
        std::vector<int> groupIndices;  ///< Which of its chunks this one is, for each way.
        bool Available = false;

        int Count() const { return int(Waypoints.size()); }
        void Add(const Ref<TavroWaypoint>& waypoint, Int2 gridIndex);
        const ChunkPointGroup& GetPathGroup(int index) const;
    };

    /// Places in a chunk where something of one kind may be.
    class PointEntity {
    public:
        std::vector<Pose> Point;
        bool Available = false;

        int Count() const { return int(Point.size()); }
        void Add(const Pose& pose);
        void Add(const Transform& transform) { Add(transform.Pose()); }
    };

private:
    Vec3 ToPath(Vec3 worldPoint) const { return worldSpacePoints ? worldPoint : Object()->ToLocal(worldPoint); }
};

}  // namespace game
