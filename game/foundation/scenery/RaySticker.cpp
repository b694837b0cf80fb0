/*
 * Casts a ray at intervals, counted in fixed steps, and places the object where it hits. Without a
 * hit the object stays as it was.
 */
#include "game/foundation/scenery/RaySticker.h"

#include "engine/core/Time.h"

namespace game {

void RaySticker::FixedUpdateMe() {
    _timer += Time::Step;
    if (_timer < UpdateInterval) return;
    _timer = 0;
    const Transform& origin = rayOrigin ? *rayOrigin : *Object();
    const Vec3 direction = localSpace ? origin.DirectionToWorld(Normalised(castDirection)) : castDirection;
    if (Approximately(direction, Vec3(0))) return;
    if (const Hit hit = Physics::CastRay(origin.Position(), direction, rayLength, hitLayers)) Stick(origin, hit);
}

void RaySticker::Stick(const Transform& origin, const Hit& surface) {
    Vec3 forward = Normalised(ProjectOnPlane(origin.Forward(), surface.Normal));
    // An origin that looks straight along the normal leaves nothing after projection. Its up
    // direction then lies in the surface and can serve as forward.
    if (Approximately(forward, Vec3(0))) forward = origin.Up();
    if (updatePosition) Object()->SetPosition(surface.Point + surface.Normal * positionOffset);
    // Multiplied on the right, so the offset turns about the axes of the aligned object, not those
    // of the world.
    if (updateRotation) Object()->SetRotation(LookRotation(forward, surface.Normal) * FromEuler(rotationOffset));
}

}  // namespace game
