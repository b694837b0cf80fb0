#include "game/traffic/FourWheeler.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"
#include "game/city/levels/LODComponent.h"
#include "game/foundation/sound/CollideSFX.h"
#include "game/population/CityAliveManager.h"

namespace game {

void FourWheeler::OnStarted() {
    if (const auto levels = Object()->Get<LODComponent>()) levels->Tell({this, &FourWheeler::ManageLOD});
    if (*crashed) return;
    _rigidbody()->CenterOfMass = com;
    const std::array wheels{frontLeftWheel, frontRightWheel, rearWheelsMesh};
    for (size_t i = 0; i < wheels.size(); ++i) wheelRestPositions[i] = wheels[i]->LocalPosition();
    frontWheelHeight = wheelRestPositions[0].y;
    rearWheelHeight = wheelRestPositions[2].y;
    lastVelocity = _rigidbody()->Velocity();
}

// ---- how it stands ----

void FourWheeler::FixedUpdateMe() {
    if (*crashed) return;
    RigidBody& body = *_rigidbody();
    Vec3 groundNormalSum{0};
    const bool front =
        SuspensionRay(body, Object()->ToWorld(Front), TargetHeight(), frontWheelHeight, &groundNormalSum);
    const bool back = SuspensionRay(body, Object()->ToWorld(Back), TargetHeight(), rearWheelHeight, &groundNormalSum);
    isGrounded = front || back;
    if (!isGrounded) return;
    // The back axle rolls where it looks. The middle of long vehicles does: else their nose would swing too far out.
    constexpr float Long = 3.6f;
    ApplySideFriction(body, frictionForce, Front.z - Back.z < Long ? Back.z : 0);
    UpdateBodyTilt();
    ApplyAntiFlip(AntiFlipWeight, Normalised(groundNormalSum));
}

float FourWheeler::WheelHeight(const SceneObject& object, Vec3 point) const {
    return std::clamp(object.ToLocal(point).y + wheelRadius, suspensionLimit.x, suspensionLimit.y);
}

bool FourWheeler::SuspensionRay(RigidBody& body, Vec3 point, float length, float& wheelHeight, Vec3* normal) const {
    constexpr float Steepest = 0.5f;  // a wall is no ground
    constexpr float Hanging = 0.15f;  // metres that a wheel goes down after the road and still rolls on it
    const SceneObject& object = *body.Object();
    const Vec3 up = object.Up();
    const float follows = Clamp01(12 * Time::Step);
    const Hit ground = Physics::CastRay(point, -up, length + Hanging, layerMask, Triggers::Ignored);
    if (!ground) {
        wheelHeight = Lerp(wheelHeight, WheelHeight(object, point - engine::Up * distance), follows);
        if (normal) *normal += engine::Up;
        return false;
    }
    if (ground.Normal.y < Steepest) return false;
    if (normal) *normal += ground.Normal;
    wheelHeight = Lerp(wheelHeight, WheelHeight(object, ground.Point), follows);
    const float compression = length - ground.Distance;
    if (compression > 0) {
        const float push = compression * hoverForce - hoverDamp * glm::dot(body.VelocityAt(point), up);
        body.AddForceAt(up * push, point, Push::Acceleration);
    }
    return true;
}

void FourWheeler::ApplySideFriction(RigidBody& body, float force, float axle) {
    constexpr float Slowest = 1;  // m/s
    if (glm::length(body.Velocity()) < Slowest) return;
    const SceneObject& object = *body.Object();
    const Vec3 right = object.Right();
    const float drift = -axle * glm::dot(body.AngularVelocity(), object.Up());  // of the middle, in a bend
    body.AddForce(right * (-force * (glm::dot(body.Velocity(), right) - drift)), Push::Acceleration);
}

void FourWheeler::UpdateBodyTilt() {
    constexpr float PerForce = 0.1f, Smooth = 0.15f;  // each touch would jerk it
    const Vec3 velocity = _rigidbody()->Velocity();
    const Vec3 acceleration = Object()->DirectionToLocal((velocity - lastVelocity) / Time::Step);
    lastVelocity = velocity;
    _acceleration = Lerp(_acceleration, acceleration, Smooth);
    tiltTarget = {-std::clamp(_acceleration.z * pitchAmount * PerForce, -pitchAmount, pitchAmount),
                  std::clamp(_acceleration.x * rollAmount * PerForce, -rollAmount, rollAmount)};
}

void FourWheeler::ApplyAntiFlip(float weight, Vec3 normal) {
    constexpr float Damping = 4;
    if (weight <= 0) return;
    const Vec3 up = Object()->Up(), turning = _rigidbody()->AngularVelocity();
    const Quat tilt = FromTo(up, normal);
    const Vec3 rocking = turning - up * glm::dot(turning, up);
    _rigidbody()->AddTorque(Vec3(tilt.x, tilt.y, tilt.z) * weight - rocking * Damping, Push::Acceleration);
}

// ---- what one sees ----

void FourWheeler::UpdateMe() {
    const float deltaTime = Time::Delta();
    TickDamageEffects(deltaTime);
    if (*crashed || _lod > 0) return;
    UpdateWheelVisuals(deltaTime);
    currentPitch = Lerp(currentPitch, tiltTarget.x, Clamp01(deltaTime * pitchSpeed));
    currentRoll = Lerp(currentRoll, tiltTarget.y, Clamp01(deltaTime * rollSpeed));
    if (VehicleBody) VehicleBody->SetLocalRotation(FromEuler(currentPitch, 0, currentRoll));
}

void FourWheeler::UpdateWheelVisuals(float deltaTime) {
    const float speed = glm::dot(_rigidbody()->Velocity(), Object()->Forward());
    wheelSpin = std::fmod(wheelSpin + Degrees(speed * deltaTime / wheelRadius) + 360, 360.f);
    const auto turn = [&](const Ref<Transform>& wheel, const Vec3& rest, float height, float angle) {
        wheel->SetLocalPose({{rest.x, height, rest.z}, FromEuler(wheelSpin, angle, 0)});
    };
    const float angle = SteerValue * maxSteerAngle;
    turn(frontLeftWheel, wheelRestPositions[0], frontWheelHeight, angle);
    turn(frontRightWheel, wheelRestPositions[1], frontWheelHeight, angle);
    turn(rearWheelsMesh, wheelRestPositions[2], rearWheelHeight, 0);
}

void FourWheeler::ShowSignals(bool brakes, int turn) {
    constexpr double BlinksPerSecond = 1.5;
    const double phase = double(Slot().Index % 10) * 0.1;  // each has its own
    const bool isLit = std::fmod(Time::Now() * BlinksPerSecond + phase, 1.0) < 0.5;
    const auto show = [](const Ref<SceneObject>& lamps, bool on) {
        if (lamps && lamps->IsSwitchedOn() != on) lamps->SetActive(on);
    };
    show(BrakeLamps, brakes && !*crashed && _lod == 0);
    show(LeftLamps, turn < 0 && isLit && !*crashed && _lod == 0);
    show(RightLamps, turn > 0 && isLit && !*crashed && _lod == 0);
}

void FourWheeler::ManageLOD(int lod) {
    _lod = lod;
    if (LOD0) LOD0->SetActive(lod == 0);
    if (LOD1) LOD1->SetActive(lod == 1 || lod == 2);
    VehicleBody = lod > 0 ? LOD1 : LOD0;
    for (size_t i = 0; i < TyreMeshes.size(); ++i) TyreMeshes[i]->Object()->SetActive(lod == 0 && (i == 0) == *crashed);
}

void FourWheeler::RandomizeAppearance() {
    if (TyreMaterials.empty()) return;
    const auto& material = TyreMaterials[size_t(Random::Range(0, int(TyreMaterials.size())))];
    for (const Ref<MeshRenderer>& tyres : TyreMeshes) tyres->Materials = {material};
}

void FourWheeler::LoseControl() {
    if (std::exchange(*crashed, true)) return;
    isGrounded = false;
    ShowSignals(false, 0);
    ManageLOD(_lod);
    if (TyreMeshes.empty() || !TyreMeshes[0]->Mesh) {
        Log::Error(Object()->Name, " has no tyres to lie on");
    } else {
        const Bounds tyres = TyreMeshes[0]->Mesh->Bounds();
        const auto box = Object()->Add<BoxCollider>();
        box->SetCenter(tyres.Center);
        box->SetSize(tyres.Size());
    }
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    Object()->Add<CollideSFX>()->Data = city ? city->GenericVehicleCollideSFX : nullptr;
}

}  // namespace game
