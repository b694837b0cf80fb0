/*
 * Shows a shot as one straight line that fades by a material value. InitializeTracer starts or
 * restarts it, UpdateMe drives it, and at the end the object is switched off.
 */
#include "game/hero/projectiles/BulletTracer.h"

#include "engine/core/Time.h"
#include "engine/render/lines/Ribbon.h"

namespace game {

static const PropertyId DissolvedShare = "Dissolve";

void BulletTracer::OnCreated() {
    _line = Object()->Get<Line>();
    // Each tracer dissolves its own copy; a shared material would fade the others too.
    _line->Material = _line->Material->Copy();
}

void BulletTracer::InitializeTracer(Vec3 start, Vec3 end) {
    _line->InWorld = true;
    _line->Points = {start, end};
    _line->Material->Set(DissolvedShare, dissolveRange.x);
    _line->SetEnabled(true);
    _elapsed = 0;
    _isActive = true;
}

void BulletTracer::UpdateMe() {
    if (!_isActive) return;
    _elapsed += Time::Delta();
    const float share = Clamp01(_elapsed / dissolveDuration);
    _line->Material->Set(DissolvedShare, std::lerp(dissolveRange.x, dissolveRange.y, share));
    if (share < 1) return;
    _isActive = false;
    _line->SetEnabled(false);
    Object()->SetActive(false);
}

}  // namespace game
