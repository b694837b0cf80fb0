/*
 * Keeps the state of one source and its playbacks, and leaves the sounding to Voices. Play and
 * PlayOneShot fill a Playback and enter the source there; Stop silences everything, clears it and
 * takes the source out again. Pause only changes the state.
 */
#include "engine/audio/AudioSource.h"

#include "engine/audio/AudioListener.h"
#include "engine/audio/Voices.h"

#include <algorithm>

namespace engine {

bool AudioSource::IsHeld() const { return AudioListener::Paused && !IgnoreListenerPause; }

void AudioSource::Play(float delay) {
    if (!IsActiveAndEnabled() || !Resource) return;
    Playback& main = *_main;
    Voices::Silence(main);
    const bool isOther = _played != Resource.get();
    // A source that still plays goes back to the start, as does a paused one whose Resource was
    // exchanged. A stopped one keeps its time: 0 after Stop, unless SetClipTime came later.
    if (_state == State::Playing || (_state == State::Paused && isOther)) main.Time = 0;
    // Only a pause with the same Resource goes on with its old clip; otherwise a container is
    // asked again.
    if (_state != State::Paused || isOther) {
        main.Clip = Resource->Next();
        _motion = Motion{};  // it may have been put elsewhere since
    }
    if (!main.Clip) return;
    _played = Resource.get();
    main.Delay = delay;
    _state = State::Playing;
    Voices::Add(*this);
}

void AudioSource::PlayOneShot(std::shared_ptr<SoundClip> clip, float volume) {
    if (!IsActiveAndEnabled() || !clip) return;
    _shots->push_back({.Clip = std::move(clip), .Volume = volume});
    Voices::Add(*this);
}

void AudioSource::Pause() {
    if (_state == State::Playing) _state = State::Paused;
}

void AudioSource::Stop() {
    Voices::Silence(*_main);
    for (Playback& shot : *_shots) Voices::Silence(shot);
    _main = Playback{};
    _shots->clear();
    _motion = Motion{};
    _state = State::Stopped;
    Voices::Remove(*this);
}

bool AudioSource::IsPlaying() const { return _state == State::Playing || !_shots->empty(); }

std::span<AudioSource* const> AudioSource::All() { return Voices::Active(); }

std::shared_ptr<SoundClip> AudioSource::Clip() const {
    return _main->Clip ? _main->Clip : std::dynamic_pointer_cast<SoundClip>(Resource);
}

float AudioSource::ClipTime() const { return float(_main->Time); }

void AudioSource::SetClipTime(float seconds) {
    Voices::Silence(*_main);  // a new voice begins there
    _main->Time = std::max(seconds, 0.f);
}

void AudioSource::OnEnabled() {
    if (PlayWhenEnabled) Play();
}
void AudioSource::OnDisabled() { Stop(); }

}  // namespace engine
