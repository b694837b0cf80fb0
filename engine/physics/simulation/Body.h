#pragma once
// What the world keeps of a `RigidBody`, apart from the solver. Internal to physics.
#include "engine/physics/RigidBody.h"
#include "engine/physics/simulation/Solid.h"

namespace engine::physics {

struct Body {
    explicit Body(RigidBody& owner) : Owner(owner), Object(*owner.Object()) {}

    RigidBody& Owner;
    SceneObject& Object;
    std::vector<Solid*> Solids;  ///< Colliders that belong to it, triggers too.

    // Poses of its object.
    Pose Now;     ///< As simulated.
    Pose Before;  ///< A step earlier.
    Pose Given;   ///< What the scene was told last,
    Pose Shown;   ///< and how it reads there.

    int Depth = 0;           ///< In the hierarchy.
    bool IsNested = false;   ///< Below another body: the scene moves it along, and it must be put back.
    bool NeedsShape = true;  ///< A collider came, went or changed.
    bool WasPut = true;      ///< Somewhere else by code, since the last step.
};

}  // namespace engine::physics
