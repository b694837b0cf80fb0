/*
 * Casts a sphere downwards and keeps what it hit for callers to read, besides returning its kind.
 */
#include "game/hero/movement/GroundCheck.h"

#include "game/foundation/tables/GameConstants.h"

namespace game {

GroundCheck::Found GroundCheck::UpdateDetector(float groundCheck, LayerMask also) {
    const Vec3 from = transform->Position() + Up * offset;
    const Hit hit = Physics::CastSphere(from, radius, -Up, distance, layers | also);
    height = hit ? hit.Distance : distance;
    _hitPoint = hit ? hit.Point : from - Up * distance;
    _hitNormal = hit ? hit.Normal : Up;
    _groundAngle = Angle(_hitNormal, Up);
    _hitTransform = hit.Object;
    _hitCollider = hit.Collider;
    // The fields stay filled even then: ground at 0.8 with a groundCheck of 0.5 returns Nothing,
    // but height is 0.8.
    if (!hit || height >= groundCheck) return Nothing;
    return hit.Object->Tag() == GameConstants::WATER_TAG ? Water : Ground;
}

}  // namespace game
