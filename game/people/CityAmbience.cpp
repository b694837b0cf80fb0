/*
 * Mixes the city's background sound: frame by frame for murmur, rain and action music, on call for
 * thunder, screams and the change of day and night. Callers leave only wishes, such as a rain
 * weight or a request for music, and `UpdateMe` moves the volumes towards them. `_ambienceVolume`
 * is the master that they share: the three frame-driven sources multiply it in themselves, while
 * `Apply` writes it into the rest whenever a fade changes it. Where people are comes from the
 * pedestrian spawner of the city manager, so without one the murmur fades out and no crowd
 * screams.
 */
#include "game/people/CityAmbience.h"

#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/people/GenericPedestrian.h"
#include "game/population/CityAliveManager.h"

#include <algorithm>
#include <cmath>

namespace game {

void CityAmbience::OnCreated() {
    // Keeps the volumes set in content. `Apply` scales from these and not from the current ones,
    // so fades don't add up: 0.6 becomes 0.3 at half volume and 0.6 again at full.
    for (const Ref<AudioSource>& source : Object()->InChildren<AudioSource>(true))
        _sources.push_back({source, source->Volume});
}
void CityAmbience::OnStarted() { _cityAlive = CityAliveManager::Instance(); }

void CityAmbience::UpdateMe() {
    const float seconds = Time::Delta();
    if (PeopleMurmuringAmb) UpdateMurmur(seconds);
    if (RainAmbience) UpdateRain(seconds);
    if (actionMusicSource) UpdateActionMusic(seconds);
}

// ---- people ----

void CityAmbience::UpdateMurmur(float seconds) {
    constexpr int TooFew = 2;
    constexpr float MovesPerSecond = 3, FadesPerSecond = 2;
    const int count = _cityAlive ? _cityAlive->PedestrianSpawner.CurrentFilterNearestListCount : 0;
    // With two people or fewer the target stays where it was, so the murmur fades out in its
    // place.
    if (count > TooFew) {
        Vec3 sum(0);
        for (int i = 0; i < count; ++i)
            if (const Ref<Transform>& person = _cityAlive->PedestrianSpawner.NearestTransformList[size_t(i)])
                sum += person->Position();
        _murmurTarget = sum / float(count);
    }
    // Covers a share of what is left each frame, at 60 frames a second a twentieth, so the sound
    // glides after the crowd and doesn't jump when the list changes.
    _murmurPosition = Lerp(_murmurPosition, _murmurTarget, MovesPerSecond * seconds);
    const float volume = count > TooFew ? _ambienceVolume : 0;
    PeopleMurmuringAmb->Volume = Lerp(PeopleMurmuringAmb->Volume, volume, FadesPerSecond * seconds);
    PeopleMurmuringAmb->Object()->SetPosition(_murmurPosition);
}

void CityAmbience::TryCrowdScream(float radius) {
    constexpr int Enough = 4;
    constexpr double Pause = 5;
    constexpr Vec2 Pitch{0.95f, 1.1f};
    if (Time::Now() <= _nextCrowdScream || !_cityAlive) return;
    const AISpawner& people = _cityAlive->PedestrianSpawner;
    int count = 0;
    Vec3 sum(0);
    for (int i = 0; i < people.CurrentFilterNearestListCount; ++i) {
        const Ref<Transform>& one = people.NearestTransformList[size_t(i)];
        const Ref<GenericPedestrian> person = one ? one->Get<GenericPedestrian>() : nullptr;
        if (!person || !person->CanCrowdScream()) continue;
        sum += one->Position();
        ++count;
    }
    // Returns before the pause is set, so a call that finds too few people doesn't hold back the
    // next one.
    if (count < Enough) return;
    _nextCrowdScream = Time::Now() + Pause;
    AudioPlayer::PlayAudio("people", "crowd-scream", AudioHolder::RandomIndex, sum / float(count), 0.5f,
                           Random::Range(Pitch), 5, radius);
}

// ---- weather ----

void CityAmbience::SetRainWeight(float weight, float heightFade) {
    _rainWeight = Clamp01(weight);
    _rainHeightFade = Clamp01(heightFade);
}

void CityAmbience::UpdateRain(float seconds) {
    constexpr float Heard = 0.001f;
    // Stretches what lies above the threshold to 0..1: at 0.75 a weight of 0.85 gives 0.4. A
    // threshold of 1 would divide by zero and means silence instead.
    const float above =
        RainAmbienceThreshold == 1 ? 0 : Clamp01((_rainWeight - RainAmbienceThreshold) / (1 - RainAmbienceThreshold));
    const float target = above * RainVolume * _rainHeightFade * _ambienceVolume;
    float& volume = RainAmbience->Volume;
    volume = RainFadeSpeed > 0 ? MoveTowards(volume, target, RainFadeSpeed * seconds) : target;
    // The target counts too: the source starts while its volume is still 0, and stops only once it
    // has faded out.
    const bool isHeard = std::max(volume, target) > Heard;
    if (isHeard == RainAmbience->IsPlaying()) return;
    isHeard ? RainAmbience->Play() : RainAmbience->Stop();
}

void CityAmbience::PlayLightning() {
    constexpr float SpeedOfSound = 343, HalfAsLoud = 900;  // metres a second, metres
    if (!LightingSFX) return;
    // One draw decides clip, volume and delay together. At 686 metres the thunder comes after 2
    // seconds; at 900 it is half as loud as at 0.
    const float distance = Random::Range(LightningDistance), farthest = LightningDistance.y;
    LightingSFX->Stop();
    // With three clips and a farthest flash of 900 metres, 500 gives 1.67 and so clip 1. A flash
    // at exactly 900 would give 3, hence the limit to the last.
    if (farthest > 0 && !Thunders.empty())
        LightingSFX->Resource =
            Thunders[std::min(size_t(distance / farthest * float(Thunders.size())), Thunders.size() - 1)];
    LightingSFX->Volume = LightningVolume / (1 + distance / HalfAsLoud);
    LightingSFX->Pitch = Random::Range(LightningPitchRange);
    LightingSFX->Play(distance / SpeedOfSound);
}

void CityAmbience::SwitchNight(bool night) {
    constexpr float Crossfade = 3;
    _isNight = night;
    // `night` serves as the index, 0 or 1, so each area needs both children.
    for (const Ref<ShapeAudioArea3D>& area : NightSwitch_AudioArea)
        area->SwitchAudioSource(area->Object()->Children()[night]->Get<AudioSource>(), Crossfade);
}

// ---- music ----

void CityAmbience::RequestActionMusic() {
    // Counted, so that the music goes on until everybody who asked for it has released it.
    if (Instance()) ++Instance()->_actionMusicRequests;
}
void CityAmbience::ReleaseActionMusic() {
    // Stops at 0, or a release too many would swallow the next request.
    if (Instance()) Instance()->_actionMusicRequests = std::max(Instance()->_actionMusicRequests - 1, 0);
}

bool CityAmbience::ShouldPlayActionMusic() const {
    if (ForceMuteActionMusic) return false;
    return ForcePlayActionMusic || _actionMusicRequests > 0 || (_cityAlive && _cityAlive->inHeat());
}

void CityAmbience::UpdateActionMusic(float seconds) {
    const bool play = ShouldPlayActionMusic();
    if (play) {
        _isLeaving = false;
    } else if (!_isLeaving) {
        const float time = actionMusicSource->ClipTime();
        // Looks one frame ahead for a beat: with beats of 0.5 seconds, 1.48 plus 0.03 passes from
        // beat 2 to beat 3, and the music leaves. Once set, `_isLeaving` holds until music is
        // wanted again.
        _isLeaving = ActionMusicBeat <= 0 || ForceMuteActionMusic || !actionMusicSource->IsPlaying() ||
                     std::floor(time / ActionMusicBeat) != std::floor((time + seconds) / ActionMusicBeat);
    }
    // While it waits for the beat the level still heads for 1, so a fade in that has begun goes
    // on.
    const float target = _isLeaving ? 0 : _actionMusicLevel > 0 || play ? 1 : 0;
    const float time = target > 0 ? ActionMusicFadeIn : ActionMusicFadeOut;
    _actionMusicLevel = time > 0 ? MoveTowards(_actionMusicLevel, target, seconds / time) : target;
    actionMusicSource->Volume = _ambienceVolume * _actionMusicLevel * ActionMusicVolume;
    const bool isHeard = _actionMusicLevel > 0;
    if (isHeard == actionMusicSource->IsPlaying()) return;
    isHeard ? actionMusicSource->Play() : actionMusicSource->Stop();
}

// ---- all of it ----

void CityAmbience::FadeAllAmbience(float volume, float duration) {
    // Two fades at once would overwrite each other's volume every frame.
    _fade.Stop();
    volume = std::max(volume, 0.f);
    if (duration <= 0)
        Apply(volume);
    else
        StartRoutine(_fade, Fade(volume, duration));
}

Routine CityAmbience::Fade(float volume, float duration) {
    // Starts from the volume of the moment, so a fade that replaces another goes on without a
    // jump.
    const float start = _ambienceVolume;
    for (float t = 0; t < 1;) {
        t += Time::Delta() / duration;
        Apply(Lerp(start, volume, t));
        co_await NextFrame();
    }
    Apply(volume);
}

/// Murmur, rain and music follow by themselves; thunder doesn't.
void CityAmbience::Apply(float volume) {
    _ambienceVolume = volume;
    for (const Source& source : _sources)
        if (source.What && source.What != PeopleMurmuringAmb && source.What != RainAmbience &&
            source.What != actionMusicSource && source.What != LightingSFX)
            source.What->Volume = source.Volume * volume;
}

}  // namespace game
