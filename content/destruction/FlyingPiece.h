#pragma once
#include "engine/core/Maths.h"

namespace content {

using engine::Mat3, engine::Quat, engine::Vec3;

/// What has broken off: a box that falls, turns and slides. Its mass is 1.
struct FlyingPiece {
    Vec3 Place{0}, Half{0}, Speed{0}, Spin{0};  ///< Metres, m/s, rad/s.
    Quat Turn = engine::NoRotation;
    float Size = 1;  ///< Share of it that is still there.

    /// Faster and faster; the air takes that share of its speed in a second.
    void Fall(float seconds, float air = 0);
    void Move(float seconds);
    /// Keeps its corners before a plane: each one that is behind it is pushed back, and rubs.
    void Meet(Vec3 normal, float distance, float friction);

private:
    Vec3 Turned(const Mat3& axes, Vec3 moment) const;
    float Ease(const Mat3& axes, Vec3 arm, Vec3 way) const;
    void Push(const Mat3& axes, Vec3 arm, Vec3 push);
};

}  // namespace content
