/*
 * Bursts at whichever comes first: the end of the fuse, a contact at the threshold speed or above,
 * or a call from outside.
 */
#include "game/destruction/props/ImpactProp.h"

#include "engine/core/Delegate.h"
#include "engine/scene/Scene.h"
#include "game/foundation/assets/SelectorSpawner.h"

namespace game {

void ImpactProp::OnStarted() {
    if (!SelectorUtil::isNull(trailParticle))
        _trail = SelectorSpawner::SpawnSelector(trailParticle, Object()->Pose(), Object());
    _fuse = After(double(timeOut), {this, &ImpactProp::ExecuteDestruction});
}

void ImpactProp::OnContactBegan(const Contact& contact) {
    if (glm::length(contact.Velocity) >= threshold) ExecuteDestruction();
}

void ImpactProp::ExecuteDestruction() {
    constexpr float EffectLasts = 5, TrailLasts = 2;  // seconds
    // Contact and fuse may both ask for it, but it bursts once; nothing is spawned while the scene
    // is being left.
    if (_isDestroyed || Scene::Leaving()) return;
    _isDestroyed = true;
    _fuse.Stop();
    if (!SelectorUtil::isNull(destroyParticle))
        SelectorSpawner::SpawnSelector(destroyParticle, Object()->Pose(), EffectLasts);
    if (_trail) {
        // Let go first, or the trail would vanish with its parent.
        _trail->SetParent(nullptr);
        Destroy(_trail, TrailLasts);
    }
    Destroy(Object());
}

}  // namespace game
