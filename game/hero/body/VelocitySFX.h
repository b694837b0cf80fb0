#pragma once
#include "engine/audio/AudioSource.h"
#include "engine/core/Curve.h"
#include "engine/core/Maths.h"
#include "game/Game.h"

namespace game {

/// Keeps a looping sound in step with a speed: louder and higher the faster. Ranges are from speed 0 to speed 1.
class VelocitySFX {
public:
    bool Mute = false;
    float VelocitySmooth = 15;  ///< Per second; from 15 on it follows at once.
    Vec2 Volume{0.5f, 1};
    float MaxVolume = 1;
    bool UseVolumeCurve = false;
    Curve VolumeCurve = Curve::Linear(0, 0, 1, 1);
    float VelocityVolumeMultiplier = 1;
    Vec2 Pitch{0.9f, 1}, PitchClamp{0.9f, 1};
    float VelocityPitchMultiplier = 1;
    float GlobalVolume = 1;  ///< Times everything, also above `MaxVolume`.

    Ref<AudioSource> Source() const { return _source; }
    void Initialize(Ref<AudioSource> source);
    void UpdateTrack(float speed);  ///< Once a frame.
    void StopAudio();               ///< Until the next update that can be heard.

private:
    Ref<AudioSource> _source;
    Fresh<bool> _isPlaying{false};  // by this, whatever else plays the source
    Fresh<float> _speed{0.f};
};

}  // namespace game
