#pragma once
#include "engine/core/Fresh.h"
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

#include <optional>

namespace engine {

namespace physics {
struct Body;
struct SolverBody;
class Simulation;
}  // namespace physics

/// How a push is meant. The last two act alike on light and heavy bodies.
enum class Push : uint8_t {
    Force,           ///< Newtons during the next physics step.
    Impulse,         ///< Newton seconds, at once.
    Acceleration,    ///< m/s² during the next physics step.
    VelocityChange,  ///< m/s, at once.
};

/// Lets its object fall, roll and bump, with all colliders on it and below it down to the next body.
///
/// An interpolated one is shown between two steps during frames; steps, questions and contacts know its simulated pose.
/// Code that moves it in a frame moves both by as much.
class RigidBody final : public Component {
public:
    RigidBody() = default;
    RigidBody(const RigidBody&) = default;
    ~RigidBody() override { Leave(); }

    float Mass = 1;            ///< kg
    bool IsKinematic = false;  ///< Goes only where it is sent; nothing pushes it.
    bool UsesGravity = true;
    float Damping = 0;  ///< Share of its speed lost per second, roughly; may exceed 1.
    float AngularDamping = 0.05f;
    std::optional<Vec3> CenterOfMass;  ///< In its own space. By default that of its colliders.
    float MaxSpeed = 1000;             ///< m/s
    float MaxAngularSpeed = 7;         ///< rad/s
    bool IsInterpolated = false;       ///< Moves smoothly between steps; for all that the camera follows.
    bool IsFast = false;               ///< Stops at walls without sinking in. From 20 m/s on everybody does.

    // Velocities; turning is in radians per second about each axis.
    Vec3 Velocity() const;
    Vec3 AngularVelocity() const;
    Vec3 VelocityAt(Vec3 worldPoint) const;
    void SetVelocity(Vec3 velocity);
    void SetAngularVelocity(Vec3 velocity);

    // Nothing of this acts on a kinematic body, also not later.
    void AddForce(Vec3 force, Push kind = Push::Force);
    void AddTorque(Vec3 torque, Push kind = Push::Force);
    /// An acceleration or velocity change pushes here with the body's mass behind it, and turns it accordingly.
    void AddForceAt(Vec3 force, Vec3 worldPoint, Push kind = Push::Force);
    /// Full at the centre, fading to nothing at the radius; 0 reaches everywhere. `lift` lowers the centre by as many
    /// metres, so that things fly up.
    void AddExplosion(float force, Vec3 center, float radius, float lift = 0, Push kind = Push::Force);

    // A kinematic body arrives in the next step and pushes what is in its way. Setting its object's pose instead
    // puts it there without a way or a velocity.
    void MoveTo(Vec3 position);
    void TurnTo(Quat rotation);

    Pose SimulatedPose() const;  ///< Of its object, without interpolation.
    Vec3 WorldCenterOfMass() const;
    bool IsAsleep() const;
    void WakeUp();

private:
    friend class physics::Simulation;
    void OnEnabled() override { Enter(); }
    void OnDisabled() override { Leave(); }
    void Enter();
    void Leave();
    physics::SolverBody* Current() const;
    physics::SolverBody* Pushed() const;  // awake; none for a kinematic one

    Fresh<physics::Body*> _body{nullptr};  // while it is switched on
};

}  // namespace engine
