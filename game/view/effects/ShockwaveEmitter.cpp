/*
 * Notes the place of each shock, with its start time in w, in a ring of slots, and passes all
 * slots and the shock settings on every frame while there is a target.
 */
#include "game/view/effects/ShockwaveEmitter.h"

#include "engine/core/Time.h"
#include "engine/render/Material.h"

namespace game {

void ShockwaveEmitter::TriggerShock(Vec3 worldPos) {
    (*_shocks)[_next] = Vec4(worldPos, float(Time::Now()));
    // Wraps round, so the oldest shock is overwritten first.
    _next = (_next + 1) % _shocks->size();
}

void ShockwaveEmitter::OnFrame() {
    static const PropertyId shocks("Shocks"), radius("ShockRadius"), duration("ShockDuration"),
        strength("ShockStrength");
    if (!targetRenderer) return;
    targetRenderer->Set(shocks, std::span<const Vec4>(*_shocks));
    targetRenderer->Set(radius, shockRadius);
    targetRenderer->Set(duration, shockDuration);
    targetRenderer->Set(strength, shockStrength);
}

}  // namespace game
