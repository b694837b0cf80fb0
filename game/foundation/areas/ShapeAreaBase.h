#pragma once
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

#include <vector>

namespace game {

/// A closed outline in the space of its area's object.
struct PointPlacer {
    std::vector<Vec3> points;  ///< At least three, or it counts for nothing.
};

/// A region of the city: what lies within an outline and in none of its holes, seen from above.
class ShapeAreaBase : public Component {
public:
    PointPlacer mainShape;
    std::vector<PointPlacer> excludeShapes;  ///< Holes.

    bool HasValidShape() const { return mainShape.points.size() >= 3; }
    /// To be called after a change of the outline while the game runs.
    void MarkShapeDirty() { _isDirty = true; }

    /// The middle of the outline's points, and how far the farthest of them lies from it.
    Vec3 LocalCenter() const { return Refresh()._center; }
    Vec3 WorldCenter() const { return Object()->ToWorld(LocalCenter()); }
    float LocalRadius() const { return Refresh()._radius; }

    // Each question takes a place in the world, or one in the space of the object.

    bool IsInside(Vec3 worldPoint) const { return IsInsideLocal(Object()->ToLocal(worldPoint)); }
    virtual bool IsInsideLocal(Vec3 localPoint) const;
    bool IsInsideAnyExclude(Vec3 worldPoint) const { return IsInsideAnyExcludeLocal(Object()->ToLocal(worldPoint)); }
    bool IsInsideAnyExcludeLocal(Vec3 localPoint) const;

    /// On the outline or on that of a hole.
    Vec3 GetClosestPointOnBoundary(Vec3 worldPoint) const;
    Vec3 GetClosestPointOnBoundaryLocal(Vec3 localPoint) const;
    /// The point itself when it lies inside.
    Vec3 GetClosestPoint(Vec3 worldPoint) const;
    Vec3 GetClosestPointLocal(Vec3 localPoint) const;
    /// On the map.
    float GetDistanceToBoundary(Vec3 worldPoint) const {
        return GetDistanceToBoundaryLocal(Object()->ToLocal(worldPoint));
    }
    float GetDistanceToBoundaryLocal(Vec3 localPoint) const;

    /// From the outline inward, until the weight is 1.
    virtual float FalloffDistance() const { return 0; }
    float GetWeight(Vec3 worldPoint) const { return GetWeightLocal(Object()->ToLocal(worldPoint)); }
    virtual float GetWeightLocal(Vec3 localPoint) const;

    // Random places inside. What fails gives the centre.

    bool TryGetRandomPosition(Vec3& worldPosition, int maxAttempts = 30) const;
    bool TryGetRandomPositionLocal(Vec3& localPosition, int maxAttempts = 30) const;
    Vec3 GetRandomPosition(int maxAttempts = 30) const;

    /// The farthest of some random places.
    bool TryGetFarestRandomPositions(Vec3 worldFrom, Vec3& worldPosition, int sampleCount = 8,
                                     int maxAttempts = 30) const;
    Vec3 GetFarestRandomPositions(Vec3 worldFrom, int sampleCount = 8, int maxAttempts = 30) const;
    Vec3 GetFarestRandomPositions(const Ref<Transform>& from, int sampleCount = 8, int maxAttempts = 30) const;

private:
    const ShapeAreaBase& Refresh() const;

    mutable Vec3 _center{0};
    mutable float _radius = 0;
    mutable bool _isDirty = true;
};

}  // namespace game
