#pragma once
#include "engine/timeline/Track.h"
#include "game/Game.h"

namespace game {

/// What is sharp for a while, see `CamDOF`. One that fades in counts whole at once.
struct DOFClip {
    float focusDistance = 10, aperture = 2.8f, focalLength = 50;

    void Stopped();
    void Destroyed() { Stopped(); }
};
class DOFMixerBehaviour {
public:
    void Frame(const TrackFrame& frame, std::span<ClipInput<DOFClip>> clips);
};

/// Rows of clips:  DOFTrack("focus", {{2, 5, {.focusDistance = 1.4f, .focalLength = 85}}})
using DOFTrack = TrackOf<DOFClip, DOFMixerBehaviour>;

}  // namespace game
