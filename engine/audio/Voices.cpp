#include "engine/audio/Voices.h"

#include "engine/audio/AudioListener.h"

#include <algorithm>
#include <cmath>

namespace engine {

void Voices::Add(AudioSource& source) {
    if (std::ranges::find(_active, &source) == _active.end()) _active.push_back(&source);
}
void Voices::Remove(AudioSource& source) { std::erase(_active, &source); }

/// False when it has come to its end.
bool Voices::Advance(const AudioSource& source, Playback& playback, float seconds) {
    const float waited = std::min(playback.Delay, seconds);
    playback.Delay -= waited;
    playback.Time += (seconds - waited) * std::fabs(source.Pitch);
    return playback.Time < playback.Clip->Length();
}

void Voices::Update(float seconds) {
    using State = AudioSource::State;
    for (AudioSource* source : _active) {
        if (AudioListener::Paused && !source->IgnoreListenerPause) continue;
        Playback& main = *source->_main;
        if (source->_state == State::Playing && !Advance(*source, main, seconds)) {
            const double over = main.Time - main.Clip->Length();
            main = {};
            if (source->Loop && source->Resource) main.Clip = source->Resource->Next();
            if (main.Clip && main.Clip->Length() > 0) main.Time = std::fmod(over, main.Clip->Length());
            else source->_state = State::Stopped;
        }
        std::erase_if(*source->_shots, [&](Playback& shot) { return !Advance(*source, shot, seconds); });
    }
    std::erase_if(_active, [](AudioSource* source) { return source->_state == State::Stopped && (*source->_shots).empty(); });
}

}  // namespace engine
