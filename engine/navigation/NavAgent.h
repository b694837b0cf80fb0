#pragma once
#include "engine/navigation/Navigation.h"

namespace engine {

/// Walks its object along the ground to a destination, round obstacles and other agents. Agents move once a frame, after
/// the physics steps. Enabled off the ground it does nothing and joins as soon as it stands on it.
class NavAgent : public Component {
public:
    float Speed = 3.5f;                 ///< m/s
    float Acceleration = 8;             ///< m/s²
    float TurnSpeed = 120;              ///< Degrees per second.
    float StoppingDistance = 0;         ///< It brakes to rest this far from its destination.
    float Radius = 0.5f;                ///< That others keep free.
    float Height = 2;
    float Offset = 0;                   ///< Of the object above the ground.
    bool TurnsItself = true;            ///< Faces where it goes.
    bool AvoidsOthers = true;
    NavAreas Areas = EveryNavArea;
    int Kind = 0;

    bool IsOnMesh() const;

    /// The path is there when this returns. Sending the same destination again is cheap. False: off the mesh.
    bool SetDestination(Vec3 destination);
    Vec3 Destination() const;           ///< Its own position when it has none.
    bool HasPath() const;
    bool IsPathPending() const;
    float RemainingDistance() const;    ///< Along the path; 0 without one.
    void DropPath();

    bool IsStopped() const;             ///< Stands still but keeps its path.
    void SetStopped(bool stopped);
    Vec3 Velocity() const;
    void SetVelocity(Vec3 velocity);

    void Move(Vec3 offset);             ///< Along the mesh, at once, whatever its path.
    bool Warp(Vec3 position);           ///< Puts it there; false when no ground is near.
};

}  // namespace engine
