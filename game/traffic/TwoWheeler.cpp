/*
 * Holds a two-wheeled body on a spring per axle and keeps it upright while at least one finds
 * ground. Start measures the wheel, which sets the spring length for physics and the rolling
 * radius for display. Each frame turns the wheels and the handlebar and shows the tilt that the
 * physics step prepared.
 */
#include "game/traffic/TwoWheeler.h"

#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"

namespace game {

void TwoWheeler::OnStarted() {
    SprungVehicle::OnStarted();
    if (wheelReference) computedWheelRadius = wheelReference->WorldBounds().Extents.y / Object()->WorldScale().y;
    // With a radius of 0.35 and a travel of 0.5 the spring is 0.6 long.
    targetHeight = computedWheelRadius + suspensionTravel / 2;
}

// ---- how it stands ----

void TwoWheeler::FixedUpdateMe() {
    // Both rays are cast before the test, as a short-circuited || would leave the back spring
    // without its push.
    const bool front = SuspensionRay(Object()->ToWorld(Front), targetHeight);
    const bool back = SuspensionRay(Object()->ToWorld(Back), targetHeight);
    isGrounded = front || back;
    if (!isGrounded) return;
    constexpr float RocksBack = 0.5f;
    Grip(*_rigidbody(), frictionForce, Back.z);
    UpdateBodyTilt(-1);
    KeepUpright(engine::Up, AntiFlipWeight, RocksBack, Push::VelocityChange);
}

bool TwoWheeler::SuspensionRay(Vec3 point, float length) {
    const Hit ground = GroundBelow(*_rigidbody(), point, length);
    if (ground) Spring(*_rigidbody(), point, length - ground.Distance);
    return bool(ground);
}

// ---- what one sees ----

void TwoWheeler::UpdateMe() {
    const float deltaTime = Time::Delta();
    WearOff(deltaTime);
    UpdateWheelVisuals(deltaTime);
    ShowTilt(deltaTime);
}

void TwoWheeler::UpdateWheelVisuals(float deltaTime) {
    const float speed = glm::dot(_rigidbody()->Velocity(), Object()->Forward());
    wheelSpin = Rolled(wheelSpin, speed * deltaTime, computedWheelRadius);
    // The clamp keeps a long frame from overshooting: at speed 10, 0.1 s already reaches the
    // target.
    steerAngle = Lerp(steerAngle, SteerValue * maxSteerAngle, Clamp01(deltaTime * steerSpeed));
    if (handlebar) handlebar->SetLocalRotation(FromEuler(0, steerAngle, 0));
    for (const Ref<Transform>& wheel : {frontWheel, rearWheel}) wheel->SetLocalRotation(FromEuler(wheelSpin, 0, 0));
}

}  // namespace game
