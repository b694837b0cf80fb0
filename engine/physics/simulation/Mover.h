#pragma once
// Finds the way of an upright capsule among colliders. Internal to physics.
#include "engine/physics/Touch.h"
#include "engine/physics/simulation/Solid.h"

namespace engine::physics {

class Mover {
public:
    /// `steepest`: the height of the normal of the steepest floor.
    void Go(const Solid& self, Vec3 motion, float stepHeight, float steepest);

    Vec3 At{0};  ///< Of the capsule's centre.
    std::vector<std::pair<Vec3, Vec3>> Way;
    struct Touched {
        const Solid* Other;
        Vec3 Point, Normal, Direction;
    };
    std::vector<Touched> Touches;  ///< One per collider.

private:
    /// A convex collider, or one triangle of a mesh.
    struct Obstacle {
        const Solid* Of;
        Box Bounds;
        int Triangle = -1;
        Vec3 Front{0};  ///< Of the triangle: from behind it is not there.
        bool IsPassed = false;
    };
    struct Stop {
        Obstacle* By = nullptr;
        float Share = 1;  ///< Of the motion.
        Vec3 Normal{0}, Point{0};
    };
    enum class Ground : uint8_t { None, Floor, Steep };
    struct Landing {
        Ground On = Ground::None;
        Vec3 Point{0};
    };

    void WalkOn(Vec3 level, float down);
    void Gather(float reach);
    void GatherTriangles(const Solid& solid, const Box& region);
    void FindHolders();
    Convex ShapeOf(const Obstacle& obstacle) const;

    bool Sweep(Vec3 from, Vec3 motion, Stop& stop);
    bool SweepAll(Vec3 from, Vec3 motion, Stop& stop);
    bool SweepAt(const Obstacle& obstacle, Vec3 from, Vec3 motion, Stop& stop) const;
    bool AdjoinsHolder(const Stop& stop) const;
    bool IsFloor(const Stop& stop) const;

    Vec3 Slide(Vec3 from, Vec3 motion, bool isLevel, bool* wasStopped = nullptr);
    Vec3 StepOver(Vec3 from, Vec3 level, float down, float farther);
    Vec3 Drop(Vec3 from, float height, Landing& landing);
    Vec3 Walk(Vec3 from, Vec3 to);
    void Note(const Stop& stop, Vec3 direction);

    const Solid* _self = nullptr;
    Convex _capsule;
    float _stepHeight = 0, _steepest = 0;
    std::vector<Obstacle> _obstacles;
    std::vector<MeshForm::Triangle> _triangles;  // in the world
    std::vector<const Obstacle*> _holders;
};

}  // namespace engine::physics
