/*
 * Makes its effects when it is created, switched off, and starts them in turn at the place asked
 * for. An effect stays active after its first turn, as nothing here switches it off again.
 */
#include "game/foundation/pooling/ParticlePool.h"

#include "engine/audio/AudioSource.h"
#include "engine/scene/SceneObject.h"

namespace game {

void ParticlePool::OnCreated() {
    for (int i = 0; i < size; ++i) {
        _effects->push_back(Instantiate(Template, Object()));
        _effects->back()->Object()->SetActive(false);
    }
}

void ParticlePool::Play(Vec3 position, Quat rotation, bool hasAudio) {
    if (_effects->empty()) return;
    const Ref<ParticleSystem> effect = (*_effects)[*_next];
    *_next = (*_next + 1) % _effects->size();
    // Stopped before it moves, so that an effect still running starts anew at the new place.
    effect->Stop(ParticleSystem::Living::Go);
    effect->Object()->SetPose({position, rotation});
    effect->Object()->SetActive(true);
    effect->Play();
    if (!hasAudio) return;
    // Looks on the effect's own object; without a source there it plays silently.
    if (const Ref<AudioSource> sound = effect->Object()->Get<AudioSource>()) {
        sound->Stop();
        sound->Play();
    }
}

}  // namespace game
