#pragma once
#include "engine/timeline/Track.h"
#include "game/view/shake/ShakeTransform.h"

namespace game {

/// Shakes the camera of a sequence: the same way each time, and whatever shakes it otherwise comes on top.
struct ShakeClip {
    std::shared_ptr<const ShakeTransformEventData> shakeData;

    double duration() const { return shakeData ? shakeData->duration : 5; }  ///< Seconds that it should be given.

    void Created(const ClipTiming& timing);
    void Frame(const TrackFrame& frame, const ClipInput<ShakeClip>& now);
    void Stopped();
    void Destroyed() { Stopped(); }
    Vec3 NoiseCoordinates{0};
    Ref<ShakeTransform> Receiver;  ///< Found when it begins.
};

/// Rows of clips:  ShakeTrack("blow", {{2, 2 + blow.duration(), blow}})
using ShakeTrack = TrackOf<ShakeClip>;

}  // namespace game
