/*
 * Moves a rigid box of mass 1 and lets it hit planes. `Fall` changes the speed, `Move` applies
 * speed and spin, and `Meet` then pushes back the corners that went through a plane. The private
 * methods turn a push at a corner into changes of `Speed` and `Spin`.
 */
#include "content/destruction/FlyingPiece.h"

#include <algorithm>

namespace content {

using namespace engine;

void FlyingPiece::Fall(float seconds, float air) {
    constexpr float Gravity = 9.8f;  // m/s²
    Speed.y -= Gravity * seconds;
    Speed *= 1 - air * seconds;
}

void FlyingPiece::Move(float seconds) {
    Place += Speed * seconds;
    // Without spin there is no axis to normalize.
    if (const float turn = glm::length(Spin) * seconds; turn > 1e-5f)
        Turn = glm::normalize(glm::angleAxis(turn, glm::normalize(Spin)) * Turn);
}

void FlyingPiece::Meet(Vec3 normal, float distance, float friction) {
    constexpr float Bounce = 0.25f, Slow = 0.8f;  // metres a second; slower ones don't bounce
    const Mat3 axes = glm::mat3_cast(Turn);
    float deepest = 0;
    for (int corner = 0; corner < 8; ++corner) {
        const Vec3 sign(corner & 1 ? 1 : -1, corner & 2 ? 1 : -1, corner & 4 ? 1 : -1), arm = axes * (sign * Half);
        const float depth = distance - glm::dot(Place + arm, normal);
        if (depth <= 0) continue;
        deepest = std::max(deepest, depth);
        const Vec3 speed = Speed + glm::cross(Spin, arm);
        const float into = -glm::dot(speed, normal);
        if (into <= 0) continue;
        // Where the arm is parallel to the normal, `Ease` is 1: 2 m/s inwards takes a push of 2.5
        // and leaves at 0.5.
        const float push = into * (into > Slow ? 1 + Bounce : 1) / Ease(axes, arm, normal);
        Push(axes, arm, normal * push);
        const Vec3 slide = speed + normal * into;
        if (const float fast = glm::length(slide); fast > 1e-3f)
            Push(axes, arm, slide / -fast * std::min(friction * push, fast / Ease(axes, arm, slide / fast)));
    }
    // Moved once after the loop, so that each corner is measured from the same place.
    Place += normal * deepest;
}

Vec3 FlyingPiece::Turned(const Mat3& axes, Vec3 moment) const {
    // Half sizes count as at least 0.1 m, or a flat piece could divide by almost nothing.
    const Vec3 square = glm::max(Half * Half, Vec3(0.01f));
    const Vec3 inertia = Vec3(square.y + square.z, square.x + square.z, square.x + square.y) / 3.f;
    return axes * ((moment * axes) / inertia);
}

/// How fast a push along `way` makes the end of an arm.
float FlyingPiece::Ease(const Mat3& axes, Vec3 arm, Vec3 way) const {
    return 1 + glm::dot(glm::cross(Turned(axes, glm::cross(arm, way)), arm), way);
}

void FlyingPiece::Push(const Mat3& axes, Vec3 arm, Vec3 push) {
    Speed += push;
    Spin += Turned(axes, glm::cross(arm, push));
}

}  // namespace content
