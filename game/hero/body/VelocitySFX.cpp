/*
 * Drives the pitch and volume of one audio source from a speed. Initialize must hand over the
 * source first; without one UpdateTrack does nothing. The source is started or stopped only when
 * its sound becomes audible or silent.
 */
#include "game/hero/body/VelocitySFX.h"

#include "engine/core/Time.h"

#include <algorithm>

namespace game {

static constexpr float AtOnce = 15;  // smoothing from which there is none

void VelocitySFX::Initialize(Ref<AudioSource> source) {
    _source = source;
    _isPlaying = source && source->IsPlaying();
}

void VelocitySFX::UpdateTrack(float speed) {
    if (!_source) return;
    if (Mute || GlobalVolume <= 0) {
        StopAudio();
        return;
    }
    // At a smoothing of 5 and a frame of 0.02 s, the speed covers a tenth of the gap.
    if (VelocitySmooth < AtOnce) speed = Lerp(_speed, speed, VelocitySmooth * Time::Delta());
    _speed = speed;

    float volume = LerpUnclamped(Volume.x, Volume.y, speed * VelocityVolumeMultiplier);
    if (UseVolumeCurve) volume = VolumeCurve.At(volume);
    // GlobalVolume comes after the clamp, so it also scales a capped volume.
    volume = std::clamp(volume, 0.f, MaxVolume) * GlobalVolume;
    if (volume <= 0) {
        StopAudio();
        return;
    }
    const float pitch = LerpUnclamped(Pitch.x, Pitch.y, speed * VelocityPitchMultiplier);
    _source->Pitch = std::clamp(pitch, PitchClamp.x, PitchClamp.y);
    _source->Volume = volume;
    if (!_isPlaying) _source->Play();
    _isPlaying = true;
}

void VelocitySFX::StopAudio() {
    if (_isPlaying && _source) _source->Stop();
    _isPlaying = false;
}

}  // namespace game
