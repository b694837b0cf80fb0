#pragma once
#include "engine/timeline/Track.h"
#include "game/Game.h"

namespace game {

/// How things shine for a while, see `CamBloom`. One that fades in counts whole at once.
struct BloomClip {
    float intensity = 5, threshold = 1;

    void Stopped();
    void Destroyed() { Stopped(); }
};
class BloomMixerBehaviour {
public:
    void Frame(const TrackFrame& frame, std::span<ClipInput<BloomClip>> clips);
};

/// Rows of clips:  BloomTrack("shine", {{2, 5, {.intensity = 8, .threshold = 0.5f}}})
using BloomTrack = TrackOf<BloomClip, BloomMixerBehaviour>;

}  // namespace game
