#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

#include <limits>

namespace engine {

class RigidBody;

/// Holds the body of its object to another one at a point, and limits how far the two can turn: the limbs of a limp
/// figure, a trailer. Without limits it is a ball in a socket. Destroy it to let go.
class Joint : public Component {
public:
    static constexpr float Free = 180;

    Ref<RigidBody> Connected;           ///< None: the place in the world where it is now.
    Vec3 Anchor{0};                     ///< In the own body's space.
    Vec3 Axis{1, 0, 0};                  ///< Of the first angle, in the own body's space.
    Vec3 SecondaryAxis{0, 1, 0};           ///< Of the second angle; the third stands on both.
    Vec3 LowerAngles{-Free};            ///< Degrees from how the two stood when the joint was made.
    Vec3 UpperAngles{Free};
    bool BodiesCollide = false;         ///< Whether the two still stop each other.

    // A drive that turns the own body towards a rotation, measured in the joint's axes.
    float Stiffness = 0;                ///< N·m per radian; 0: limp.
    float DriveDamping = 0;             ///< N·m per radian a second.
    Quat TargetRotation{1, 0, 0, 0};
    bool IsInWorldSpace = false;        ///< The target is given in world axes.
};

}  // namespace engine
