#pragma once
#include "engine/physics/Collider.h"

namespace engine {

/// How the hero and other people on foot move: an upright capsule that slides along walls and climbs steps and slopes.
/// It has no gravity, nothing pushes it, and it stands upright however its object is turned. For everything else it is
/// an ordinary collider. `CapsuleListener` tells what it touches.
///
/// A collider that holds its middle when a move begins does not stop it, nor do the walls next to that one: he can
/// always walk out. Floors always hold him. Colliders on its own object and below don't matter.
class CharacterCapsule final : public Collider {
public:
    float StepHeight = 0.35f;  ///< Kerbs and stairs up to this are climbed.
    float SlopeLimit = 45;     ///< Degrees; what is steeper is a wall.

    Vec3 Center() const { return _center; }
    float Radius() const { return _radius; }
    float Height() const { return _height; }  ///< With both round ends.
    void SetCenter(Vec3 center);
    void SetRadius(float radius);
    void SetHeight(float height);

    /// Takes effect at once and may be called several times a frame. Does nothing while it is switched off.
    void Move(Vec3 motion);
    /// Of all moves of the last frame or step that had any; zero when no time passed.
    Vec3 Velocity() const { return _velocity; }

private:
    physics::Shape ShapeAt(const Pose& at, Vec3 scale) const override;
    bool IsCharacter() const override { return true; }

    Vec3 _center{0};
    float _radius = 0.35f, _height = 1.8f;
    Fresh<Vec3> _velocity{Vec3(0)}, _way{Vec3(0)};
    Fresh<double> _movedAt{-1.};  // game time of `_way`, which several moves may add up to
};

}  // namespace engine
