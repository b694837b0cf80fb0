#pragma once
#include "engine/core/Fresh.h"
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace engine {

class RigidBody;
namespace physics {
struct SolverBody;
struct SolverJoint;
class Simulation;
}  // namespace physics

/// Holds the body of its object to another one at a point, and limits how far the two can turn: the limbs of a limp
/// figure, a trailer. Without limits it is a ball in a socket. Destroy it to let go.
///
/// Limp figures come to rest when their bodies have a damping of 0.2 and an angular damping of 0.8.
class Joint : public Component {
public:
    static constexpr float Free = 180;

    Ref<RigidBody> Connected;    ///< None: the place in the world where it is now.
    Vec3 Anchor{0};              ///< In the own body's space.
    Vec3 Axis = Right;           ///< Of the first angle, in the own body's space.
    Vec3 SecondaryAxis = Up;     ///< Of the second angle; the third stands on both.
    Vec3 LowerAngles{-Free};     ///< Degrees from how the two stood when the joint was made.
    Vec3 UpperAngles{Free};      ///< The second one goes no farther than 90.
    bool BodiesCollide = false;  ///< Whether the two still stop each other.

    // A drive that turns the own body.
    float Stiffness = 0;     ///< N·m per radian; 0: limp.
    float DriveDamping = 0;  ///< N·m per radian a second.
    /// From where it shall be held back to how it stood when the joint was made, seen along the joint's axes.
    Quat TargetRotation = NoRotation;
    bool IsInWorldSpace = false;  ///< The axes of the target are the world's as they lay then.

private:
    friend class physics::Simulation;
    friend struct physics::SolverBody;
    void OnEnabled() override;
    void OnDisabled() override;
    void Refresh();  ///< Makes it anew when something about it changed.
    void Drop();

    Fresh<physics::SolverJoint*> _made{nullptr};
};

}  // namespace engine
