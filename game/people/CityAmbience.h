#pragma once
#include "engine/audio/AudioSource.h"
#include "engine/core/RoutineHandle.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"
#include "game/foundation/areas/ShapeAudioArea3D.h"
#include "game/population/AISpawner.h"

namespace game {

class CityAliveManager;

/// The sound of the city: people, rain, thunder, the hum of day and night, music while somebody fights.
class CityAmbience : public DispatchedBehaviour, public OnlyOne<CityAmbience> {
public:
    // ---- set in content; all sources lie below this object ----

    std::vector<Ref<ShapeAudioArea3D>>
        NightSwitch_AudioArea;  ///< Each has its source by day as child 0, by night as child 1.
    Ref<AudioSource> PeopleMurmuringAmb;

    Ref<AudioSource> RainAmbience;
    float RainVolume = 0.7f;
    float RainAmbienceThreshold = 0.75f;  ///< It is heard from this weight on.
    float RainFadeSpeed = 0.25f;          ///< A second; at 0 it follows at once.

    Ref<AudioSource> LightingSFX;
    float LightningVolume = 1;
    Vec2 LightningPitchRange{0.95f, 1.05f};
    /// Metres to the flash. Its thunder comes as much later, quieter with distance, and from `Thunders`, the nearest
    /// first. At 0 the source plays what it has, at once.
    Vec2 LightningDistance{0};
    std::vector<std::shared_ptr<Sound>> Thunders;

    Ref<AudioSource> actionMusicSource;
    float ActionMusicVolume = 0.5f;
    float ActionMusicFadeIn = 0.5f, ActionMusicFadeOut = 2;  ///< Seconds.
    float ActionMusicBeat = 0;  ///< Seconds; the music begins to leave on a beat. At 0 it leaves at once.
    bool ForceMuteActionMusic = false, ForcePlayActionMusic = false;

    // ---- for the rest of the game ----

    static void RequestActionMusic();
    static void ReleaseActionMusic();
    bool ShouldPlayActionMusic() const;

    void SetRainWeight(float weight, float heightFade);
    void PlayLightning();
    void SwitchNight(bool night);
    /// Everything but thunder; 0 is silence.
    void FadeAllAmbience(float volume, float duration);
    /// Of people who run away, if enough of them can.
    void TryCrowdScream(float radius);

    float AmbienceVolume() const { return _ambienceVolume; }
    bool IsNight() const { return _isNight; }
    int ActionMusicRequests() const { return _actionMusicRequests; }

private:
    void OnCreated() override;
    void OnStarted() override;
    void UpdateMe() override;
    void UpdateMurmur(float seconds);
    void UpdateRain(float seconds);
    void UpdateActionMusic(float seconds);
    void Apply(float volume);
    Routine Fade(float volume, float duration);

    struct Source {
        Ref<AudioSource> What;
        float Volume;
    };
    Ref<CityAliveManager> _cityAlive;
    std::vector<Source> _sources;
    float _ambienceVolume = 1;
    RoutineHandle _fade;
    Vec3 _murmurTarget{0}, _murmurPosition{0};
    float _rainWeight = 0, _rainHeightFade = 1;
    int _actionMusicRequests = 0;
    float _actionMusicLevel = 0;
    bool _isLeaving = false;
    double _nextCrowdScream = 0;
    bool _isNight = false;
};

}  // namespace game
