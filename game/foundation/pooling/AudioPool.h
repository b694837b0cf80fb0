#pragma once
#include "engine/audio/AudioSource.h"
#include "engine/core/Maths.h"
#include "game/foundation/assets/Holders.h"

#include <vector>

namespace game {

/// Sound sources made in advance that take turns: footsteps, flaps of a cape, swooshes. A plain member of a component.
class AudioPool {
public:
    int SpawnCount = 5;
    AudioSelector clips;
    Vec2 volumeRange{0.8f, 1}, pitchRange{0.9f, 1.1f};  ///< Each source draws its own once.
    Vec2 spatialDistanceRange{1, 50};                   ///< Full volume up to x metres, silent from y on.

    /// Makes the sources below `parent`, or below a new object. `sequential`: with the sounds in turn, not by chance.
    void Initialize(Ref<Transform> parent = nullptr, bool sequential = false);
    /// After `delay` seconds. It cuts the oldest sound when all are playing. None without sounds.
    Ref<AudioSource> PlayAt(Vec3 position, float delay = 0);

private:
    Fresh<std::vector<Ref<AudioSource>>> _sources;
    Fresh<size_t> _next{0};
};

}  // namespace game
