/*
 * Moves a drone in its local space, one step in each frame: a recoil, a random shake, and an
 * endless bobbing with a slow turn. Recoil and shake take the pose they find as the rest pose and
 * return to it at the end, so they need to start while the drone is at rest.
 */
#include "game/foundation/motion/Drone.h"

#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

#include <cmath>

namespace game {

Routine Drone::TweenShoot(Ref<Transform> drone, float recoilDistance, float recoilAngle, float duration) {
    const Pose rest = drone->LocalPose();
    const Pose recoiled{rest.Position - Forward * recoilDistance, rest.Rotation * AngleAxis(recoilAngle, Right)};
    const float half = duration / 2;
    for (float elapsed = 0; elapsed < half;) {
        elapsed += Time::Delta();
        // Starts fast and slows towards the full recoil: midway through this half the sine is
        // already at about 0.71.
        drone->SetLocalPose(Lerp(rest, recoiled, std::sin(elapsed / half * Pi / 2)));
        co_await NextFrame();
    }
    for (float elapsed = 0; elapsed < half;) {
        elapsed += Time::Delta();
        // Leaves slowly and gathers speed: midway it has come back by about 0.29.
        drone->SetLocalPose(Lerp(recoiled, rest, 1 - std::cos(elapsed / half * Pi / 2)));
        co_await NextFrame();
    }
    drone->SetLocalPose(rest);
}

Routine Drone::TweenDamage(Ref<Transform> drone, float intensity, float duration) {
    constexpr float DegreesByMetre = 50;
    const Pose rest = drone->LocalPose();
    for (float elapsed = 0; elapsed < duration;) {
        elapsed += Time::Delta();
        const auto tilt = [intensity] { return Random::Range(-intensity, intensity) * DegreesByMetre; };
        const float x = tilt(), y = tilt(), z = tilt();
        // Each frame strays from `rest`, not from the last pose, so the shakes don't add up. An
        // intensity of 0.1 tilts by up to 5 degrees about each axis.
        drone->SetLocalPose({rest.Position + Random::InSphere() * intensity, rest.Rotation * FromEuler(x, y, z)});
        co_await NextFrame();
    }
    drone->SetLocalPose(rest);
}

Routine Drone::TweenHover(Ref<Transform> drone, float bobHeight, float bobSpeed) {
    constexpr float TurnPerSecond = 10;
    const Vec3 rest = drone->LocalPosition();
    while (true) {
        // The height follows the game clock, not the start of the routine, so drones of equal
        // speed bob in step.
        drone->SetLocalPosition(rest + Up * (bobHeight * float(std::sin(Time::Now() * bobSpeed))));
        drone->Rotate(Vec3(0, TurnPerSecond * Time::Delta(), 0));
        co_await NextFrame();
    }
}

}  // namespace game
