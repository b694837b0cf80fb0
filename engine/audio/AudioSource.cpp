#include "engine/audio/AudioSource.h"

#include "engine/audio/Voices.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

namespace engine {

void AudioSource::Play(float delay) {
    if (!Object()->IsActive() || !IsEnabled() || !Resource) return;
    Playback& main = *_main;
    const double from = _state == State::Playing ? 0 : main.Time;
    if (_state != State::Paused || !main.Clip) main.Clip = Resource->Next();
    if (!main.Clip) return;
    main.Time = from;
    main.Delay = delay;
    _state = State::Playing;
    Voices::Add(*this);
}

void AudioSource::PlayOneShot(std::shared_ptr<SoundClip> clip, float volume) {
    if (!clip || !Object()->IsActive() || !IsEnabled()) return;
    (*_shots).push_back({.Clip = std::move(clip), .Volume = volume});
    Voices::Add(*this);
}

void AudioSource::Pause() {
    if (_state == State::Playing) _state = State::Paused;
}

void AudioSource::Stop() {
    _main = Playback{};
    (*_shots).clear();
    _state = State::Stopped;
    Voices::Remove(*this);
}

bool AudioSource::IsPlaying() const { return _state == State::Playing || !static_cast<const std::vector<Playback>&>(_shots).empty(); }

std::shared_ptr<SoundClip> AudioSource::Clip() const {
    const Playback& main = _main;
    return main.Clip ? main.Clip : std::dynamic_pointer_cast<SoundClip>(Resource);
}

float AudioSource::ClipTime() const { return float(static_cast<const Playback&>(_main).Time); }
void AudioSource::SetClipTime(float seconds) { (*_main).Time = std::max(seconds, 0.f); }

void AudioSource::OnEnabled() {
    if (PlayWhenEnabled) Play();
}
void AudioSource::OnDisabled() { Stop(); }

}  // namespace engine
