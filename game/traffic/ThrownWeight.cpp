/*
 * Turns a flying vehicle into a blow. Solid contacts and trigger overlaps both end in one check,
 * which lets through fast hits on targets not struck before. Meanwhile each physics step wakes the
 * buildings on the path ahead while the speed is high enough.
 */
#include "game/traffic/ThrownWeight.h"

#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/hero/fight/VyrnCombatTarget.h"

#include <algorithm>

namespace game {

void ThrownWeight::OnPhysicsStep() {
    constexpr float Slowest = 30, Ahead = 0.5f;  // m/s, seconds
    const auto body = Object()->Get<RigidBody>();
    const Vec3 velocity = body ? body->Velocity() : Vec3(0);
    // Looks half a second ahead: at 40 m/s that is 20 m.
    if (const float speed = glm::length(velocity); speed > Slowest)
        TavroChunksGlobal::WakeBuildingAhead(Object()->Position(), velocity, speed * Ahead);
}

void ThrownWeight::OnContactBegan(const Contact& contact) { Strike(contact.Other, contact.Velocity); }

void ThrownWeight::OnTriggerEntered(const Ref<Collider>& other) {
    if (const auto body = Object()->Get<RigidBody>()) Strike(other, body->Velocity());
}

void ThrownWeight::Strike(const Ref<Collider>& other, Vec3 velocity) {
    constexpr float Slowest = 8;  // m/s
    Ref<VyrnCombatTarget> target;
    if (glm::length(velocity) < Slowest || !VyrnCombatTarget::TryGetTarget(other, target)) return;
    // Several touches of one target count once, for as long as this component lives.
    if (std::ranges::count(_struck, target)) return;
    _struck.push_back(target);
    target->TakeDamage(Damage, true);
}

}  // namespace game
