/*
 * Holds a body up on two spring rays, one at each axle, and draws its wheels from what these rays
 * find. The physics step stores wheel heights and whether it is grounded; the frame step reads
 * them to place and spin the wheels, but only close by. Losing the driver is a one-way switch:
 * springs and wheel drawing stop, the tyres change to a single mesh, and a box collider around it
 * carries the body from then on.
 */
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
    // Asked for before the check below, so that a body without a driver still changes its looks
    // with distance.
    if (const auto levels = Object()->Get<LODComponent>()) levels->Tell({this, &FourWheeler::ManageLOD});
    if (*crashed) return;
    SprungVehicle::OnStarted();
    const std::array wheels{frontLeftWheel, frontRightWheel, rearWheelsMesh};
    // Only x and z of these stay in use while it drives; y is where the two axle heights start.
    for (size_t i = 0; i < wheels.size(); ++i) wheelRestPositions[i] = wheels[i]->LocalPosition();
    frontWheelHeight = wheelRestPositions[0].y;
    rearWheelHeight = wheelRestPositions[2].y;
}

// ---- how it stands ----

void FourWheeler::FixedUpdateMe() {
    if (*crashed) return;
    RigidBody& body = *_rigidbody();
    Vec3 groundNormalSum{0};
    const bool front =
        SuspensionRay(body, Object()->ToWorld(Front), TargetHeight(), frontWheelHeight, &groundNormalSum);
    // Both rays are cast before they are joined: a short-circuit would leave the back wheels
    // unsprung whenever the front ones touch.
    const bool back = SuspensionRay(body, Object()->ToWorld(Back), TargetHeight(), rearWheelHeight, &groundNormalSum);
    isGrounded = front || back;
    if (!isGrounded) return;
    // The back axle rolls where it looks. The middle of long vehicles does: else their nose would swing too far out.
    constexpr float Long = 3.6f, RocksBack = 4;
    // Axles at 1.5 and −1.5 are 3 m apart, so it grips at −1.5; at 2.5 and −2.5 it grips at 0.
    ApplySideFriction(body, frictionForce, Front.z - Back.z < Long ? Back.z : 0);
    UpdateBodyTilt(1);
    KeepUpright(Normalised(groundNormalSum), AntiFlipWeight, RocksBack, Push::Acceleration);
}

float FourWheeler::WheelHeight(const SceneObject& object, Vec3 point) const {
    // The wheel's middle is one radius above the ground point; the limits keep it inside its arch
    // over bumps and holes.
    return std::clamp(object.ToLocal(point).y + wheelRadius, suspensionLimit.x, suspensionLimit.y);
}

bool FourWheeler::SuspensionRay(RigidBody& body, Vec3 point, float length, float& wheelHeight, Vec3* normal) const {
    constexpr float Steepest = 0.5f;  // a wall is no ground
    const SceneObject& object = *body.Object();
    // A share of the way for each step: at 0.02 s it is 0.24, so the wheel glides to its new
    // height and doesn't jump.
    const float follows = Clamp01(12 * Time::Step);
    const Hit ground = GroundBelow(body, point, length);
    if (!ground) {
        wheelHeight = Lerp(wheelHeight, WheelHeight(object, point - engine::Up * distance), follows);
        // A hanging axle counts as level ground, which halves the tilt taken from the other one at
        // an edge.
        if (normal) *normal += engine::Up;
        return false;
    }
    // Steeper than 60 degrees: no push, no normal, and the wheel stays at its last height.
    if (ground.Normal.y < Steepest) return false;
    if (normal) *normal += ground.Normal;
    wheelHeight = Lerp(wheelHeight, WheelHeight(object, ground.Point), follows);
    Spring(body, point, length - ground.Distance);
    return true;
}

void FourWheeler::ApplySideFriction(RigidBody& body, float force, float axle) {
    constexpr float Slowest = 1;  // m/s
    // Nearly at rest it gets no side grip at all.
    if (glm::length(body.Velocity()) < Slowest) return;
    Grip(body, force, axle);
}

// ---- what one sees ----

void FourWheeler::UpdateMe() {
    const float deltaTime = Time::Delta();
    TickDamageEffects(deltaTime);
    // Burning goes on without a driver and from afar; only the wheels and the tilt are spared.
    if (*crashed || _lod > 0) return;
    UpdateWheelVisuals(deltaTime);
    ShowTilt(deltaTime);
}

void FourWheeler::UpdateWheelVisuals(float deltaTime) {
    const float speed = glm::dot(_rigidbody()->Velocity(), Object()->Forward());
    // Signed speed along its nose, so the wheels turn backwards in reverse and stand still when it
    // slides sideways.
    wheelSpin = Rolled(wheelSpin, speed * deltaTime, wheelRadius);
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
    // Index 13 gives 0.3 of a blink, so neighbours in a queue don't flash together.
    const double phase = double(Slot().Index % 10) * 0.1;  // each has its own
    const bool isLit = std::fmod(Time::Now() * BlinksPerSecond + phase, 1.0) < 0.5;
    const auto show = [](const Ref<SceneObject>& lamps, bool on) {
        // Called over and over; the lamps are touched only when their state changes.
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
    // With a driver the first mesh hides and the others show; without one it is the other way
    // round. From afar all hide.
    for (size_t i = 0; i < TyreMeshes.size(); ++i) TyreMeshes[i]->Object()->SetActive(lod == 0 && (i == 0) == *crashed);
}

void FourWheeler::RandomizeAppearance() {
    if (TyreMaterials.empty()) return;
    const auto& material = TyreMaterials[size_t(Random::Range(0, int(TyreMaterials.size())))];
    for (const Ref<MeshRenderer>& tyres : TyreMeshes) tyres->Materials = {material};
}

void FourWheeler::LoseControl() {
    // The flag comes first, since ShowSignals and ManageLOD both read it to put out the lamps and
    // swap the tyres.
    if (std::exchange(*crashed, true)) return;
    isGrounded = false;
    ShowSignals(false, 0);
    ManageLOD(_lod);
    if (TyreMeshes.empty() || !TyreMeshes[0]->Mesh) {
        Log::Error(Object()->Name, " has no tyres to lie on");
    } else {
        const Bounds tyres = TyreMeshes[0]->Mesh->Bounds();
        // The springs no longer push, so this box is what it rests on.
        const auto box = Object()->Add<BoxCollider>();
        box->SetCenter(tyres.Center);
        box->SetSize(tyres.Size());
    }
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    Object()->Add<CollideSFX>()->Data = city ? city->GenericVehicleCollideSFX : nullptr;
}

}  // namespace game
