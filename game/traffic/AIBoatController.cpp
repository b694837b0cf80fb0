/*
 * Steers a boat by accelerations on its rigid body and holds it at a waving water level with a
 * damped spring. Each fixed step sets the engine sound, drives if there is a valid path, and
 * floats in any case, so a boat without a path still rides the waves. Driving aims at a point of
 * the course unless evasion puts another direction in its place. The last box cast leaves its hit
 * in `lastHit`, from which braking takes the distance.
 */
#include "game/traffic/AIBoatController.h"

#include "engine/audio/AudioSource.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "game/city/WaterManager.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/traffic/Course.h"
#include "game/traffic/WaterWheeler.h"

#include <algorithm>
#include <cmath>

namespace game {

void AIBoatController::OnStarted() {
    body = Object()->Get<RigidBody>();
    boatBody = Object()->Get<WaterWheeler>();
    body->UsesGravity = false;
    body->CenterOfMass = COM;
    if (body->Damping == 0) body->Damping = 1;
    // The corner radius must stay above the arrival distance: 30 and 30 make 31.
    if (arrivalDistance >= smoothCornerRadius) smoothCornerRadius = arrivalDistance + 1;
    if (!EngineSource || !EngineSource->Resource) return;
    EngineSource->Loop = true;
    EngineSource->Pitch = EnginePitchLimit.x;
    EngineSource->Volume = EngineVolumeLimit.x;
    if (!EngineSource->IsPlaying()) EngineSource->Play();
}

void AIBoatController::SetWaypoint(const Ref<TavroWaypoint>& _waypoint, int _currentIndex) {
    path = _waypoint;
    currentIndex = _currentIndex;
}

void AIBoatController::FixedUpdateMe() {
    UpdateEngine();
    if (path && path->isValid()) Drive();
    Float();
}

void AIBoatController::UpdateEngine() {
    if (!EngineSource) return;
    const Vec3 velocity = body->Velocity();
    const float speed = velocity.x * velocity.x + velocity.z * velocity.z;
    // Both speeds are squared, so the sound rises late: 10 of 20 m/s gives 100 / 400 = 0.25, and a
    // pitch of 0.85.
    const float share = maxSpeed > 0 ? Clamp01(speed / (maxSpeed * maxSpeed)) : 0;
    EngineSource->Pitch = Lerp(EnginePitchLimit.x, EnginePitchLimit.y, share);
    EngineSource->Volume = Lerp(EngineVolumeLimit.x, EngineVolumeLimit.y, share);
}

void AIBoatController::Drive() {
    const bool isDriverless = boatBody->ManualBreak || boatBody->NoController;
    const Vec3 forward = X0Z_Normalize(Object()->Forward()), right = X0Z_Normalize(Object()->Right());
    const Course course{arrivalDistance, smoothCornerRadius};
    Vec3 way = X0Z_Normalize(course.Aim(*path, currentIndex, Object()->Position()) - Object()->Position());
    // This may replace `way`, so it has to come before the torque that turns the bow there.
    const float push = Evade(forward, right, way);
    if (!isDriverless) {
        // The cross product grows with the sine of the angle: 30 degrees off, it turns with 10 *
        // 0.5 = 5, and ever less as the bow comes round.
        body->AddTorque(glm::cross(forward, way) * turnSpeed, Push::Acceleration);
        if (push > 0) body->AddForce(Object()->Forward() * push, Push::Acceleration);
    }
    const Vec3 velocity = body->Velocity();
    const float speed = glm::length(Vec2(velocity.x, velocity.z));
    if (speed > maxSpeed) body->SetVelocity({velocity.x * maxSpeed / speed, velocity.y, velocity.z * maxSpeed / speed});
}

/// Round what is in its way, to the side to which it looks. Returns how hard it may push on.
float AIBoatController::Evade(Vec3 forward, Vec3 right, Vec3& way) {
    constexpr float Aside = 0.8f, Slower = 0.8f;
    // The timer runs only while evading. When it ends, this step follows the course again, and the
    // next one probes straight ahead.
    if (evading && (evadeTimer -= Time::Step) <= 0) {
        evading = obstacleDetected = false;
        return forwardForce;
    }
    if (!evading) {
        obstacleDetected = Probe(forward);
        if (!obstacleDetected) return forwardForce;
        evading = true;
        evadeTimer = evasionTime;
        evadeRight = glm::dot(lastHit.Normal, right) < 0;
        Brake();
        return forwardForce;
    }
    const Vec3 round = Normalised(forward + right * (evadeRight ? Aside : -Aside));
    obstacleDetected = Probe(round);
    if (!obstacleDetected) {
        way = round;
        return forwardForce * Slower;
    }
    // This side is blocked too, so the next step tries the other; until then it brakes and gets no
    // push.
    evadeRight = !evadeRight;
    Brake();
    return 0;
}

/// Whoever rides on its bow is not in its way, nor is he whose feet reach over its edge.
static bool IsOnDeck(const SceneObject& boat, Vec3 place) {
    constexpr float Foot = 0.35f;  // metres
    return std::ranges::any_of(boat.GetAll<Collider>(), [&](const Ref<Collider>& hull) {
        const Vec3 off = boat.ToLocal(place) - boat.ToLocal(hull->ClosestPoint(place));
        return glm::length(Vec2(off.x, off.z)) < Foot;
    });
}

bool AIBoatController::Probe(Vec3 way) {
    if (SquaredLength(way) == 0) return false;
    lastHit = Physics::CastBox(Object()->Position() + Up * boxHeight, boxSize / 2.f, Object()->Rotation(), way,
                               detectionDistance, obstacleLayers, Triggers::Ignored);
    return lastHit && lastHit.Body != body && !IsOnDeck(*Object(), lastHit.Point);
}

void AIBoatController::Brake() {
    // Braking grows with the square of the nearness: a hit at 5 of 25 metres gives 0.8, squared
    // 0.64, so 4.8 times the velocity acts against it.
    const float nearness = 1 - lastHit.Distance / detectionDistance;
    body->AddForce(body->Velocity() * (-0.5f * forwardForce * nearness * nearness), Push::Acceleration);
}

void AIBoatController::Float() {
    constexpr float Drag = 0.1f;
    // Wrapping keeps the float precise after hours. 1000 pi holds whole turns of each default wave
    // (750, 600 and 480), so nothing jumps there; other frequencies must keep that.
    const float now = float(std::fmod(Time::Now(), 1000 * double(Pi))), sway = now * swayFrequency;
    const Quat roll = AngleAxis(swayRollAngle * std::cos(0.8f * sway), Object()->Forward()),
               pitch = AngleAxis(swayPitchAngle * std::sin(sway), Object()->Right());
    const Vec3 up = pitch * (roll * engine::Up);
    body->AddTorque(glm::cross(Object()->Up(), up) * uprightForce - body->AngularVelocity() * angularDamping,
                    Push::Acceleration);
    const float surface = yOffset + WaterManager::WATER_LEVEL + waveHeight * std::sin(now * waveFrequency);
    // Gravity is off, so this spring alone carries the boat, and also pulls it down from above the
    // surface: one metre too low gives 15 m/s² upwards.
    const float lift = (surface - Object()->Position().y) - Drag * body->Velocity().y;
    body->AddForce(engine::Up * (lift * floatStrength), Push::Acceleration);
}

}  // namespace game
