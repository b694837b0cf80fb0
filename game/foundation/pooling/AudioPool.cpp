/*
 * Makes a ring of sound sources and plays them in turn, each moved to where its sound is wanted.
 * `Initialize` has to run first, since `PlayAt` returns nothing while there are no sources. Sound,
 * volume and pitch are set when a source is made, so playing it again repeats them.
 */
#include "game/foundation/pooling/AudioPool.h"

#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/scene/SceneObject.h"

namespace game {

void AudioPool::Initialize(Ref<Transform> parent, bool sequential) {
    if (!parent) parent = NewObject(Concat("Pool ", clips.category, '/', clips.id));
    // Empty means by chance, which is also what a sequential pool without sounds falls back to.
    const std::span<const std::shared_ptr<Sound>> inTurn =
        sequential ? clips.FetchArray_ID() : std::span<const std::shared_ptr<Sound>>();

    _sources->clear();
    _next = 0;
    for (int i = 0; i < SpawnCount; ++i) {
        const Ref<AudioSource> source = NewObject(Concat(clips.id, ' ', i), parent)->Add<AudioSource>();
        source->Positional = true;
        source->Spread = 360;
        source->MinDistance = spatialDistanceRange.x;
        source->MaxDistance = spatialDistanceRange.y;
        source->Volume = Random::Range(volumeRange);
        source->Pitch = Random::Range(pitchRange);
        if (inTurn.empty()) {
            source->Resource = clips.Asset();
            clips.Reset();  // the next source gets one of its own
        } else {
            // Five sources with three sounds get numbers 0, 1, 2, 0, 1.
            source->Resource = inTurn[size_t(i) % inTurn.size()];
        }
        _sources->push_back(source);
    }
}

Ref<AudioSource> AudioPool::PlayAt(Vec3 position, float delay) {
    if (SelectorUtil::isNull(clips) || _sources->empty()) return {};
    const Ref<AudioSource> source = (*_sources)[_next];
    _next = (_next + 1) % _sources->size();
    source->Object()->SetPosition(position);
    // A negative delay counts as none.
    source->Play(std::max(delay, 0.f));
    return source;
}

}  // namespace game
