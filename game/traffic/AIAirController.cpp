/*
 * Steers an aircraft by pushing its rigid body in each fixed update. Steer takes a direction from
 * the Course, bends it by ComputeAvoidance, and turns it into torque, thrust and a cap on speed.
 * The controllers find each other through the shared list AllAirControllers, which they join when
 * enabled and leave when disabled.
 */
#include "game/traffic/AIAirController.h"

#include "engine/physics/RigidBody.h"
#include "game/hero/VyrnController.h"
#include "game/traffic/AirWheeler.h"
#include "game/traffic/Course.h"
#include "game/traffic/Encounter.h"

#include <algorithm>

namespace game {

void AIAirController::OnEnabled() {
    if (std::ranges::find(AllAirControllers, this) == AllAirControllers.end()) AllAirControllers.push_back(this);
    // Before OnStarted has run there is no body yet, so this concerns later switching on only.
    if (_body && path) _body->SetVelocity(Object()->Forward() * maxSpeed);  // it was hidden, and goes on
}
void AIAirController::OnDisabled() { std::erase(AllAirControllers, this); }

void AIAirController::OnStarted() {
    _body = Object()->Get<RigidBody>();
    airWheeler = Object()->Get<AirWheeler>();
    _body->UsesGravity = false;
    _body->CenterOfMass = COM;
    if (_body->Damping == 0) _body->Damping = 1;
    // Keeps the turning radius above the arrival distance: 40 and 30 become 40 and 41.
    if (arrivalDistance >= smoothCornerRadius) smoothCornerRadius = arrivalDistance + 1;
}

void AIAirController::SetWaypoint(const Ref<TavroWaypoint>& _waypoint, int _currentIndex) {
    path = _waypoint;
    currentIndex = _currentIndex;
}

void AIAirController::FixedUpdateMe() {
    if (path && path->isValid()) Steer();
}

void AIAirController::Steer() {
    if (!_body || airWheeler->ManualBreak || airWheeler->ConfirmCrash) return;
    const Course course{arrivalDistance, smoothCornerRadius};
    Vec3 way = Normalised(course.Aim(*path, currentIndex, Object()->Position()) - Object()->Position());
    float thrustScale = 1;
    const Vec3 avoidance = ComputeAvoidance(thrustScale);
    // The avoidance is at most 1 long, so with a strength of 1.5 it can outweigh the way, which
    // has length 1.
    if (SquaredLength(avoidance) > 0.0001f) way = Normalised(way + avoidance * avoidanceStrength);

    const Vec3 forward = Object()->Forward(), up = Object()->Up();
    if (glm::dot(forward, way) < -0.99f) way = Object()->Right();  // what lies right behind it is on neither side
    const Vec3 turn = glm::cross(forward, way);
    // The length of turn is the sine of the angle to the way. For a level craft, 30 degrees off
    // gives 0.5 and so half of maxBankAngle, and 90 degrees gives all of it.
    const Vec3 banked = AngleAxis(-glm::dot(turn, up) * maxBankAngle, forward) * engine::Up;
    _body->AddTorque(
        turn * turnSpeed + glm::cross(up, banked) * uprightForce - _body->AngularVelocity() * angularDamping,
        Push::Acceleration);
    _body->AddForce(forward * (forwardForce * thrustScale), Push::Acceleration);
    const Vec3 velocity = _body->Velocity();
    if (glm::length(velocity) > maxSpeed) _body->SetVelocity(Normalised(velocity) * maxSpeed);
}

/// Away from where the nearest others will be, and round a hero who hangs in the air. Who flies behind another one
/// slows down.
Vec3 AIAirController::ComputeAvoidance(float& thrustScale) {
    constexpr float SameWay = 0.5f;
    const Vec3 here = Object()->Position(), forward = Object()->Forward();
    Vec3 sum{0};
    const auto meet = [&](Vec3 place, Vec3 velocity, const Encounter::Care& care) {
        const auto meets = Encounter::With(place - here, velocity - _body->Velocity(), forward, care);
        if (!meets) return meets;
        // Level only: nobody climbs or dives to get out of the way. If the closest point is less
        // than 0.1 m off to the side, there is no clear direction and it goes right.
        const Vec3 away(-meets->Closest.x, 0, -meets->Closest.z);
        sum += meets->Weight * (SquaredLength(away) < 0.01f ? Object()->Right() : Normalised(away));
        return meets;
    };
    // Those destroyed have to go before the loop dereferences the entries.
    std::erase_if(AllAirControllers, [](const Ref<AIAirController>& one) { return !one; });
    for (size_t i = AllAirControllers.size(); i-- > 0;) {
        const AIAirController& other = *AllAirControllers[i];
        if (&other == this || !other._body) continue;
        const auto meets = meet(other.Object()->Position(), other._body->Velocity(),
                                {avoidanceDetectionRadius, minimumSeparation, avoidanceLookAhead});
        if (meets && meets->Nears && meets->IsAhead && glm::dot(forward, other.Object()->Forward()) > SameWay)
            thrustScale = std::min(thrustScale, 1 + meets->Weight * (followingThrustMultiplier - 1));
    }
    constexpr Encounter::Care ofHero{200, 25, 4};
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    // The hero counts as standing still, and only bends the way; the thrust stays as it is.
    if (hero && hero->vyrn && hero->state == VyrnState::State::Hover)
        meet(hero->vyrn->Object()->Position(), Vec3(0), ofHero);
    // Many neighbours together push no harder than 1, while a weak push stays weak.
    return glm::length(sum) > 1 ? Normalised(sum) : sum;
}

}  // namespace game
