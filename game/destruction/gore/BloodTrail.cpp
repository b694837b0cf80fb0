/*
 * Casts a ray down from the wound once per interval and lengthens the strip where it meets the
 * ground.
 */
#include "game/destruction/gore/BloodTrail.h"

#include "engine/core/Time.h"
#include "engine/physics/Physics.h"

namespace game {

void BloodTrail::FixedUpdateMe() {
    if (!isEmitting) return;
    _timer += float(Time::Step);
    if (_timer < UpdateInterval) return;
    _timer = 0;
    if (!Follow) return;
    if (const Hit ground = Physics::CastRay(Follow->ToWorld(Offset), -Up, Length, Layer))
        AddPoint(ground.Point, ground.Normal);
}

void BloodTrail::Detatch() {
    if (!isEmitting) return;
    // Clearing this also makes a second call return early.
    isEmitting = false;
    Destroy(Object(), lifetime);
}

}  // namespace game
