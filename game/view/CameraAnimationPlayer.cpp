/*
 * Plays one camera animation at a time. Starting one samples its curves at 0 at once, each call of
 * ProcessCameraAnimation moves the clock on and writes the pose into the public fields, and
 * reaching the end goes through the same stop that callers use, so the callback runs then too.
 */
#include "game/view/CameraAnimationPlayer.h"

#include "engine/core/Time.h"

#include <utility>

namespace game {

void CameraAnimationPlayer::PlayCameraAnimation(std::shared_ptr<const CameraAnimationData> data,
                                                Delegate<void()> onComplete) {
    if (!data) return;
    _data = std::move(data);
    _elapsed = 0;
    AnimationName = _data->Name;
    isPlayingAnimation = true;
    OnAnimationComplete = std::move(onComplete);
    Sample(0);
}

void CameraAnimationPlayer::ProcessCameraAnimation() {
    if (!isPlayingAnimation || !_data) return;
    _elapsed += Time::Delta();
    if (_elapsed < _data->duration) {
        Sample(_elapsed / _data->duration);
    } else {
        // Sets the exact final pose, which a frame rarely hits; a zero duration lands here as well
        // and is never divided by.
        Sample(1);
        StopCameraAnimation();
    }
}

void CameraAnimationPlayer::StopCameraAnimation() {
    isPlayingAnimation = false;
    _data = nullptr;
    const Delegate<void()> ended = std::exchange(OnAnimationComplete, {});  // it may play the next one
    if (ended) ended();
}

void CameraAnimationPlayer::Sample(float time) {
    CurrentYaw = _data->yawCurve.At(time);
    CurrentPitch = _data->pitchCurve.At(time);
    CurrentOffset = {_data->xOffsetCurve.At(time), _data->yOffsetCurve.At(time), _data->distanceCurve.At(time)};
    CurrentFOV = _data->fovCurve.At(time);
}

}  // namespace game
