#pragma once
// Bodies under forces, contacts and joints. Internal to physics.
//
// How it fits together: `Space` knows every collider and where it is, and answers all questions. `Simulation` lets
// bodies move in steps; the `Solver` finds out how, and learns of other colliders only when a body comes near. `Calls`
// tells components what happened. Whatever code changes in the scene is noted and looked at before the next question or
// step.
#include "engine/physics/simulation/Body.h"

namespace engine::physics {

class Simulation {
public:
    static Body& Add(RigidBody& owner);
    static void Remove(Body& body);

    static Body* BodyOf(const RigidBody& owner) { return owner._body; }  ///< None while it is switched off.
    static void ForgetOrder();  ///< Something was put elsewhere in the hierarchy.
    /// Code moved the object of a body. It is there at once, without a way.
    static void FollowObject(Body& body);

    // Of a collider that stands by itself and that some body came near.
    static void ObstacleMoved(Solid& solid);
    static void ObstacleGone(Solid& solid);

    static void BeginSteps();
    static void Step();
    static void EndSteps(float shareOfNext);

private:
    static void DropUnused();
};

}  // namespace engine::physics
