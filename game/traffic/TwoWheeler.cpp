#include "game/traffic/TwoWheeler.h"

#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"

#include <cmath>

namespace game {

void TwoWheeler::OnStarted() {
    _rigidbody()->CenterOfMass = com;
    if (wheelReference) computedWheelRadius = wheelReference->WorldBounds().Extents.y / Object()->WorldScale().y;
    targetHeight = computedWheelRadius + suspensionTravel / 2;
    lastVelocity = _rigidbody()->Velocity();
}

// ---- how it stands ----

void TwoWheeler::FixedUpdateMe() {
    const bool front = SuspensionRay(Object()->ToWorld(Front), targetHeight);
    const bool back = SuspensionRay(Object()->ToWorld(Back), targetHeight);
    isGrounded = front || back;
    if (!isGrounded) return;
    ApplySideFriction();
    UpdateBodyTilt();
    ApplyUpright(AntiFlipWeight);
}

bool TwoWheeler::SuspensionRay(Vec3 point, float length) {
    constexpr float Hanging = 0.15f;  // metres that a wheel goes down after the road and still rolls on it
    const Vec3 up = Object()->Up();
    const Hit ground = Physics::CastRay(point, -up, length + Hanging, layerMask, Triggers::Ignored);
    if (!ground) return false;
    const float compression = length - ground.Distance;
    if (compression > 0) {
        const float push = compression * hoverForce - hoverDamp * glm::dot(_rigidbody()->VelocityAt(point), up);
        _rigidbody()->AddForceAt(up * push, point, Push::Acceleration);
    }
    return true;
}

void TwoWheeler::ApplySideFriction() {
    const Vec3 right = Object()->Right();
    const float drift = -Back.z * glm::dot(_rigidbody()->AngularVelocity(), Object()->Up());
    const float slip = glm::dot(_rigidbody()->Velocity(), right) - drift;
    _rigidbody()->AddForce(right * (-frictionForce * slip), Push::Acceleration);
}

void TwoWheeler::UpdateBodyTilt() {
    constexpr float PerForce = 0.1f, Smooth = 0.15f;  // each touch would jerk it
    const Vec3 velocity = _rigidbody()->Velocity();
    const Vec3 acceleration = Object()->DirectionToLocal((velocity - lastVelocity) / Time::Step);
    lastVelocity = velocity;
    _acceleration = Lerp(_acceleration, acceleration, Smooth);
    tiltTarget = {-std::clamp(_acceleration.z * pitchAmount * PerForce, -pitchAmount, pitchAmount),
                  -std::clamp(_acceleration.x * rollAmount * PerForce, -rollAmount, rollAmount)};
}

/// Its turning about the upright axis stays free, or it could not follow a bend.
void TwoWheeler::ApplyUpright(float weight) {
    constexpr float Damping = 0.5f;
    if (weight <= 0) return;
    const Vec3 up = Object()->Up(), turning = _rigidbody()->AngularVelocity();
    const Quat tilt = FromTo(up, engine::Up);
    const Vec3 rocking = turning - up * glm::dot(turning, up);
    _rigidbody()->AddTorque(Vec3(tilt.x, tilt.y, tilt.z) * weight - rocking * Damping, Push::VelocityChange);
}

// ---- what one sees ----

void TwoWheeler::UpdateMe() {
    const float deltaTime = Time::Delta();
    UpdateWheelVisuals(deltaTime);
    currentPitch = Lerp(currentPitch, tiltTarget.x, Clamp01(deltaTime * pitchSpeed));
    currentRoll = Lerp(currentRoll, tiltTarget.y, Clamp01(deltaTime * rollSpeed));
    if (VehicleBody) VehicleBody->SetLocalRotation(FromEuler(currentPitch, 0, currentRoll));
}

void TwoWheeler::UpdateWheelVisuals(float deltaTime) {
    const float speed = glm::dot(_rigidbody()->Velocity(), Object()->Forward());
    wheelSpin = std::fmod(wheelSpin + Degrees(speed * deltaTime / computedWheelRadius) + 360, 360.f);
    steerAngle = Lerp(steerAngle, SteerValue * maxSteerAngle, Clamp01(deltaTime * steerSpeed));
    if (handlebar) handlebar->SetLocalRotation(FromEuler(0, steerAngle, 0));
    for (const Ref<Transform>& wheel : {frontWheel, rearWheel}) wheel->SetLocalRotation(FromEuler(wheelSpin, 0, 0));
}

}  // namespace game
