/*
 * Each frame turns the active sources into candidates, gives voices to the best of them, renders,
 * and then moves all times on. The order matters: candidates point into the playbacks of their
 * sources, so ended shots may be erased only after the choice. A playback keeps its own time
 * whether it has a voice or not, so it can lose one and later begin another at the right place.
 * Sources stay in the active list until they are stopped and their last shot is over.
 */
#include "engine/audio/Voices.h"

#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioOutput.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

constexpr float Inaudible = 0.001f;  // −60 dB
constexpr float Noticeable = 0.1f;   // others make room for what is as loud
constexpr float Slowest = 0.01f;     // a pitch below it holds the sound
constexpr int AlwaysVoiced = 10;     // priority; layers of music stay in step, the silent ones too

constexpr float WidestStereo = 120;        // degrees, for somebody who stands in the sound
constexpr float SpeedOfSound = 343;        // metres a second
constexpr float CutOfCamera = 800;         // metres a second; nothing moves as fast
constexpr float MostDoppler = 1.4f;        // or the city sings for somebody who flies as fast as sound
constexpr float ApproachSettlesIn = 0.1f;  // seconds; a trembling camera must not be heard

void Voices::Add(AudioSource& source) {
    // A source that is already in the list isn't added again, or its time would go on twice in a
    // frame.
    if (std::ranges::find(_active, &source) == _active.end()) _active.push_back(&source);
}
void Voices::Remove(AudioSource& source) { std::erase(_active, &source); }

void Voices::Silence(Playback& playback) {
    // The exchange leaves −1 behind, so a second call does nothing. Time stays, and a later voice
    // begins from there.
    if (playback.Voice >= 0) SoundDevice::End(std::exchange(playback.Voice, -1));
}

void Voices::SilenceAll() {
    for (AudioSource* source : _active) {
        Silence(*source->_main);
        for (Playback& shot : *source->_shots) Silence(shot);
    }
}

void Voices::Update(float seconds) {
    Gather(seconds);
    SoundDevice::SetRoom(AudioListener::Room);
    Choose();
    SoundDevice::Render(seconds);
    GoOn(seconds);
}

// ---- what could be heard ----

static float FallOff(const AudioSource& source, float distance) {
    // Full up to MinDistance, then a straight line down to zero: with 2 and 10 metres, a distance
    // of 4 gives 6 / 8 = 0.75. Equal distances never reach the division.
    if (distance <= source.MinDistance) return 1;
    if (distance >= source.MaxDistance) return 0;
    return (source.MaxDistance - distance) / (source.MaxDistance - source.MinDistance);
}

/// The place of an object as the listener sees it: right, up, ahead.
static Vec3 FromListener(const SceneObject& object) {
    const Ref<AudioListener> listener = AudioListener::Current();
    if (!listener) return object.Position();
    const SceneObject& ears = *listener->Object();
    // The conjugate of a unit quaternion is its inverse, so this turns the world's direction into
    // the listener's.
    return glm::conjugate(ears.Rotation()) * (object.Position() - ears.Position());
}

VoiceSettings Voices::Hear(AudioSource& source, float seconds) {
    VoiceSettings settings;
    settings.Gain = source.Volume * (source.IgnoreListenerVolume ? 1 : AudioListener::Volume.Total());
    settings.Pitch = std::fabs(source.Pitch);
    if (source.Positional) {
        const Vec3 place = FromListener(*source.Object());
        const float distance = glm::length(place);
        // 1 within MinDistance and less beyond it; the 0.01 prevents a division by zero. With a
        // MinDistance of 2, a distance of 8 and a Spread of 20, nearness is 0.25 and the width 20
        // + 100 * 0.25 = 45 degrees.
        const float nearness = std::min(1.f, source.MinDistance / std::max(distance, 0.01f));
        settings.IsPlaced = true;
        settings.Place = place;
        settings.Width = source.Spread + (WidestStereo - source.Spread) * nearness;
        settings.Gain *= FallOff(source, distance);
        settings.Pitch *= source._motion->Follow(distance, source.DopplerLevel, seconds);
    }
    // Comes after the placing, so distance still changes gain and pitch; only direction and width
    // are lost.
    if (AudioOutput::Mono) {
        settings.IsPlaced = true;
        settings.Place = engine::Forward;
        settings.Width = 0;
    }
    return settings;
}

float AudioSource::Motion::Follow(float distance, float level, float seconds) {
    // Stored before any return, so the next frame has a distance to compare with. A negative one
    // means there was none yet.
    const float before = std::exchange(Distance, distance);
    if (before < 0 || seconds <= 0) return 1;
    const float approach = (before - distance) / seconds;
    // A jump of the camera or the source leaves the former approach as it was. Otherwise a frame
    // of 1/60 s goes a sixth of the way to the new one, and a long frame no further than all of
    // it.
    if (std::fabs(approach) < CutOfCamera)
        Approach += (approach - Approach) * std::min(1.f, seconds / ApproachSettlesIn);
    // Approaching at 34.3 metres a second with a level of 1 gives 343 / 308.7, about 1.11. The
    // inner limit keeps the divisor positive at the speed of sound and above.
    return std::clamp(SpeedOfSound / std::max(SpeedOfSound - Approach * level, 1.f), 1 / MostDoppler, MostDoppler);
}

void Voices::Gather(float seconds) {
    _candidates.clear();
    for (AudioSource* source : _active) {
        // GoOn skips held sources as well, so their playbacks resume where they stopped.
        if (source->IsHeld()) {
            Silence(*source->_main);
            for (Playback& shot : *source->_shots) Silence(shot);
            continue;
        }
        const VoiceSettings settings = Hear(*source, seconds);
        // Kept for GoOn, which moves playbacks without a voice by it, Doppler included.
        source->_speed = settings.Pitch;
        if (source->_state == AudioSource::State::Playing)
            Consider(*source, *source->_main, settings);
        else
            Silence(*source->_main);
        // Shots are considered even when the main playback isn't playing.
        for (Playback& shot : *source->_shots) Consider(*source, shot, settings);
    }
}

void Voices::Consider(const AudioSource& source, Playback& playback, VoiceSettings settings) {
    SoundClip& clip = *playback.Clip;
    if (playback.Delay > 0 || !clip.IsReady()) return;
    MixerGroup* group = source.Group ? source.Group : clip.Group;
    if (!group) group = &AudioMixer::Main()->Group("");

    settings.Gain *= playback.Volume * AudioMixer::Gain(*group);
    const bool isMain = &playback == &static_cast<const Playback&>(source._main);
    // The device may repeat only a clip that is itself the resource. Where the resource hands out
    // other clips, each must end so that StartNextRound can ask for the next.
    settings.Loop = isMain && source.Loop && source.Resource.get() == &clip;
    if (settings.Pitch < Slowest || (settings.Gain < Inaudible && group->Priority < AlwaysVoiced)) {
        Silence(playback);
        return;
    }
    // Within a priority the loudest come first; what is nearly over, has had its say, and voices don't change for
    // nothing.
    const float age = settings.Loop ? 0 : float(playback.Time) / std::max(clip.Length(), 0.01f);
    // A gain of 0.8, half over and already voiced, counts 0.8 * 0.75 * 1.1 = 0.66. The most
    // possible is 4.4, less than the 5 between two priorities, so loudness never outweighs
    // priority.
    const float loudness = std::min(settings.Gain, 4.f) * (1 - 0.5f * age) * (playback.Voice >= 0 ? 1.1f : 1);
    _candidates.push_back({&playback, group, settings, float(group->Priority * 5) + loudness});
}

// ---- who is heard ----

void Voices::Choose() {
    std::ranges::sort(_candidates, std::greater(), &Candidate::Rank);
    AudioMixer& mixer = *AudioMixer::Main();
    int voices = 0;
    for (const Candidate& candidate : _candidates) {
        Playback& playback = *candidate.What;
        // The loop goes on when the voices are used up, because those further down may still hold
        // one that must be taken. A full group doesn't keep others from theirs.
        if (voices == SoundDevice::MaxVoices || candidate.Group->Now.Voices == candidate.Group->MaxVoices) {
            Silence(playback);
            continue;
        }
        if (!playback.Clip->Upload()) continue;
        ++voices;
        ++candidate.Group->Now.Voices;
        if (candidate.Settings.Gain > Noticeable) mixer.Notice(*candidate.Group, playback.Time);
        if (playback.Voice >= 0)
            SoundDevice::Change(playback.Voice, candidate.Settings);
        else
            playback.Voice = SoundDevice::Begin(playback.Clip->Upload(), playback.Time, candidate.Settings);
    }
}

// ---- time goes on ----

void Voices::GoOn(float seconds) {
    AudioMixer::Main()->Update(seconds);
    for (AudioSource* source : _active) {
        if (source->IsHeld()) continue;
        if (source->_state == AudioSource::State::Playing && !GoOn(*source, *source->_main, seconds))
            StartNextRound(*source);
        // GoOn has taken the voice of a shot before it reports the end, so erasing it leaves no
        // voice behind.
        std::erase_if(*source->_shots, [&](Playback& shot) { return !GoOn(*source, shot, seconds); });
    }
    std::erase_if(_active, [](AudioSource* source) {
        return source->_state == AudioSource::State::Stopped && source->_shots->empty();
    });
}

/// False when it has come to its end.
bool Voices::GoOn(const AudioSource& source, Playback& playback, float seconds) {
    if (playback.Voice >= 0) {
        // While there is a voice, the device's clock counts; a negative time means that the voice
        // has ended.
        const double time = SoundDevice::TimeOf(playback.Voice);
        if (time >= 0)
            playback.Time = time;
        else
            Silence(playback);
        return time >= 0;
    }
    if (playback.Delay > 0) {
        playback.Delay -= seconds;  // it begins with a frame, not inside one: its first moment counts most
        return true;
    }
    // Time waits for the clip, so a sound that loads late still starts from its beginning.
    if (!playback.Clip->IsReady()) return true;
    playback.Time += double(seconds) * source._speed;
    return playback.Time < playback.Clip->Length();
}

void Voices::StartNextRound(AudioSource& source) {
    Playback& main = *source._main;
    // Read before the reset below. A playback without a voice can overshoot: at 3.2 s in a clip of
    // 3 s, the next round begins at 0.2 s, which keeps the rhythm.
    const double over = std::max(0., main.Time - main.Clip->Length());
    main = {};
    if (source.Loop && source.Resource) main.Clip = source.Resource->Next();
    // A clip without samples would make the remainder divide by a length of zero; it stops the
    // source instead.
    if (main.Clip && main.Clip->SampleCount() > 0)
        main.Time = std::fmod(over, main.Clip->Length());
    else
        source._state = AudioSource::State::Stopped;
}

}  // namespace engine
