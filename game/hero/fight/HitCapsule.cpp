/*
 * Tests a capsule, or the space it would sweep, against the chosen layers and stores each answer
 * in `lastHit`.
 */
#include "game/hero/fight/HitCapsule.h"

namespace game {

namespace {

// Shared by all capsules and overwritten by the next overlap, so it is good only right after one.
std::vector<Ref<Collider>> Found;  // used again and again

}  // namespace

Vec3 HitCapsule::CapsuleEnd(bool top, Vec3 position) const {
    // Ends are the centres of the round caps: height 2 and radius 0.5 put them 0.5 either side of
    // the offset.
    const float middle = height / 2 - radius;
    return position + Object()->Up() * (offset + (top ? middle : -middle));
}

bool HitCapsule::ForceCheck(Vec3 position) {
    Object()->SetPosition(position);
    Physics::OverlapCapsule(Found, CapsuleEnd(false, position), CapsuleEnd(true, position), radius, m_LayerMask);
    return *lastHit = !Found.empty();
}

bool HitCapsule::ForceCheck(Vec3 position, LayerMask layers) {
    // The layers stay set for later checks.
    m_LayerMask = layers;
    return ForceCheck(position);
}

bool HitCapsule::ForceCheckForward(Vec3 position, Vec3 dir, float distance) {
    constexpr float Floor = 0.2f;  // metres that stay below the box, and above it
    // For distance 4 and radius 0.5 the box runs from 0.5 behind the position to 3.5 ahead.
    const Vec3 way = Normalised(dir), middle = position + way * (distance / 2 - radius) + Up * (offset + Floor);
    Physics::OverlapBox(Found, middle, {radius, height / 2 - Floor, distance / 2}, LookRotation(way), m_LayerMask);
    return *lastHit = !Found.empty();
}

bool HitCapsule::ForceCheckUpward(Vec3 position) {
    Object()->SetPosition(position);
    const Vec3 from = CapsuleEnd(false, position);
    return *lastHit =
               bool(Physics::CastSphere(from, radius, Up, Distance(from, CapsuleEnd(true, position)), m_LayerMask));
}

}  // namespace game
