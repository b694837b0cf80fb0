/*
 * Offers the forces of a vehicle that rests on springs: lift at each spring, sideways grip and a
 * torque against tipping, besides a visible lean of the body. `UpdateBodyTilt` sets the lean's
 * target from measured acceleration, and `ShowTilt` eases the body towards it without touching the
 * physics.
 */
#include "game/traffic/SprungVehicle.h"

#include "engine/physics/Physics.h"

#include <cmath>

namespace game {

void SprungVehicle::OnStarted() {
    _rigidbody()->CenterOfMass = com;
    // Otherwise a vehicle that starts moving would show a jolt at the first step.
    lastVelocity = _rigidbody()->Velocity();
}

Hit SprungVehicle::GroundBelow(const RigidBody& body, Vec3 point, float length) const {
    constexpr float Hanging = 0.15f;  // metres
    return Physics::CastRay(point, -body.Object()->Up(), length + Hanging, layerMask, Triggers::Ignored);
}

void SprungVehicle::Spring(RigidBody& body, Vec3 point, float compression) const {
    if (compression <= 0) return;
    const Vec3 up = body.Object()->Up();
    // Damping works against the point's own vertical speed, so a fast rebound can turn the push
    // into a pull.
    const float push = compression * hoverForce - hoverDamp * glm::dot(body.VelocityAt(point), up);
    body.AddForceAt(up * push, point, Push::Acceleration);
}

void SprungVehicle::Grip(RigidBody& body, float force, float axle) {
    const SceneObject& object = *body.Object();
    const Vec3 right = object.Right();
    // At a turn rate of 0.4 rad/s an axle of -1.5 allows the middle 0.6 m/s sideways; grip removes
    // only what differs from that.
    const float drift = -axle * glm::dot(body.AngularVelocity(), object.Up());  // of the middle, in a bend
    body.AddForce(right * (-force * (glm::dot(body.Velocity(), right) - drift)), Push::Acceleration);
}

/// Its turning about the upright axis stays free, or it could not follow a bend.
void SprungVehicle::KeepUpright(Vec3 up, float strength, float damping, Push push) {
    if (strength <= 0) return;
    const Vec3 own = Object()->Up(), turning = _rigidbody()->AngularVelocity();
    const Quat tilt = FromTo(own, up);
    const Vec3 rocking = turning - own * glm::dot(turning, own);
    // The vector part is the axis times the sine of half the angle, so the torque grows with the
    // tilt.
    _rigidbody()->AddTorque(Vec3(tilt.x, tilt.y, tilt.z) * strength - rocking * damping, push);
}

void SprungVehicle::UpdateBodyTilt(float rollsOut) {
    constexpr float PerForce = 0.1f, Smooth = 0.15f;  // each touch would jerk it
    const Vec3 velocity = _rigidbody()->Velocity();
    // Divides by the fixed step, so it must run once per physics step.
    const Vec3 acceleration = Object()->DirectionToLocal((velocity - lastVelocity) / Time::Step);
    lastVelocity = velocity;
    _acceleration = Lerp(_acceleration, acceleration, Smooth);
    tiltTarget = {-std::clamp(_acceleration.z * pitchAmount * PerForce, -pitchAmount, pitchAmount),
                  rollsOut * std::clamp(_acceleration.x * rollAmount * PerForce, -rollAmount, rollAmount)};
}

void SprungVehicle::ShowTilt(float deltaTime) {
    currentPitch = Lerp(currentPitch, tiltTarget.x, Clamp01(deltaTime * pitchSpeed));
    currentRoll = Lerp(currentRoll, tiltTarget.y, Clamp01(deltaTime * rollSpeed));
    if (VehicleBody) VehicleBody->SetLocalRotation(FromEuler(currentPitch, 0, currentRoll));
}

float SprungVehicle::Rolled(float angle, float way, float radius) {
    // The added 360 keeps rolling backwards positive: 0.1 m back at radius 0.5 m turns 5° into
    // about 353.5°. It covers one turn per call.
    return std::fmod(angle + Degrees(way / radius) + 360, 360.f);
}

}  // namespace game
