#pragma once
// What the world keeps of a collider. Internal to physics.
#include "engine/physics/Collider.h"
#include "engine/physics/shapes/Shape.h"

namespace engine::physics {

struct Body;
struct Obstacle;

struct Solid {
    Collider* Owner = nullptr;
    SceneObject* Object = nullptr;
    uint64_t Age = 0;      ///< Orders answers: the older first.
    uint32_t Session = 0;  ///< Another one each time it is switched on.
    uint8_t Layer = 0;
    uint8_t News = 0;  ///< What changed since it was last looked at; see `MoveWatch::Change`.
    bool IsOn = false;
    bool IsQueued = false;  ///< For being looked at.
    bool IsTrigger = false;
    bool IsCharacter = false;
    bool HasIgnored = false;  ///< Others may pass through it.
    bool IsStirred = false;   ///< Came or moved since the last step.

    Vec3 Scale{1};
    Shape Now;  ///< In the world.
    Box Bounds;
    Tree<Solid*>* In = nullptr;  ///< None while nobody can meet it.
    Tree<Solid*>::Leaf Leaf = Tree<Solid*>::None;

    std::vector<std::pair<Vec3, Vec3>> Way;  ///< Of a character's centre since the last step, apart from jumps.

    Body* Carrier = nullptr;  ///< None when it stands by itself.
    Pose InCarrier;
    Shape OnCarrier;
    Obstacle* ForBodies = nullptr;  ///< What the solver has of it when it stands by itself and a body came near.

    bool MovesByItself() const { return Carrier || IsCharacter; }
};

}  // namespace engine::physics
