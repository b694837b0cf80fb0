#pragma once
#include "engine/navigation/Navigation.h"

namespace engine {

/// Walks its object along the ground to a destination, round obstacles and other agents. Agents move once a frame,
/// after the physics steps. Enabled off the ground it does nothing, and joins as soon as it stands on it.
class NavAgent final : public Component {
public:
    float Speed = 3.5f;          ///< m/s
    float Acceleration = 8;      ///< m/s²
    float TurnSpeed = 120;       ///< Degrees per second.
    float StoppingDistance = 0;  ///< It brakes to rest this far from its destination.
    float Radius = 0.5f;         ///< That others keep free.
    float Height = 2;
    float Offset = 0;         ///< Of the object above the ground.
    bool TurnsItself = true;  ///< Faces where it goes.
    bool AvoidsOthers = true;
    NavAreas Areas = EveryNavArea;
    int Kind = 0;

    bool IsOnMesh() const { return _number >= 0; }

    /// Towards the nearest ground there, or as near as one can get. The path is there when this returns; sending the
    /// same destination again is cheap. False when it stands on no ground, or the destination is far from any.
    bool SetDestination(Vec3 destination);
    Vec3 Destination() const;  ///< Its own place when it has none.
    bool HasPath() const;
    bool IsPathPending() const { return false; }  ///< Paths are found at once.
    float RemainingDistance() const;              ///< Along the path; 0 without one.
    void DropPath();

    bool IsStopped() const { return _isStopped; }  ///< It keeps its path, but brakes and stands.
    void SetStopped(bool stopped) { _isStopped = stopped; }
    Vec3 Velocity() const;
    void SetVelocity(Vec3 velocity);

    void Move(Vec3 offset);  ///< Along the ground, at once, whatever its path.

private:
    friend class Navigation;
    friend class navigation::Ground;
    void OnEnabled() override;
    void OnDisabled() override;

    navigation::Ground& Here() const { return *static_cast<navigation::Ground*>(_ground); }
    bool Join();
    void Leave();
    void FollowObject();  ///< Code moved it since the last frame.
    float SpeedToRest() const;
    void Show(float seconds);

    Fresh<navigation::Ground*> _ground{nullptr};
    Fresh<int> _number{-1};             // among the agents on that ground
    Fresh<Vec3> _shown{Vec3(0)};        // where its object was put last
    Fresh<Vec3> _destination{Vec3(0)};  // as it was asked for
    Fresh<bool> _isStopped{false};
};

}  // namespace engine
