/*
 * Plays a tune by day or night in calm stretches and fades it by what else goes on. OnStarted
 * makes the one source, and OnFrame chooses a tune once the time in _next has come, then moves
 * _level between 0 and 1 until the tune ends or is stopped. Films, fights, a quest bar and the
 * last minute push _next further away.
 */
#include "content/ambience/Ambience.h"
#include "content/story/chapter7/LastMinute.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "game/hud/GameplayHUD.h"

#include <algorithm>

namespace content {

using engine::AudioSource, engine::Ref, engine::Time;

/// Whoever needs him in a hurry, races him or is hard to beat has a bar at the top of the picture.
static bool HasBar() {
    const Ref<game::GameplayHUD> hud = game::GameplayHUD::Instance();
    return hud && hud->QuestTopBar && !hud->QuestTopBar->Children().empty();
}

static bool IsQuiet(const game::CityAmbience& city) {
    const bool isFilm = city.AmbienceVolume() <= 0, isFight = city.ForceMuteActionMusic || city.ShouldPlayActionMusic();
    return !isFilm && !isFight && !HasBar() && !IsLastMinute();
}

void CityMusic::OnStarted() {
    _source = engine::NewObject("music of the city", Object())->Add<AudioSource>();
    _source->Volume = 0;
}

void CityMusic::OnFrame() {
    constexpr float Loud = 0.4f, Comes = 3, Ends = 5, GivesWay = 1;  // volume, seconds
    constexpr double Calm = 12;                                      // seconds after all that
    constexpr engine::Vec2 Apart{150, 240};                          // seconds from one beginning to the next
    const Ref<game::CityAmbience> city = game::CityAmbience::Instance();
    if (!city) return;
    const bool isFree = IsQuiet(*city);
    // Repeated in each disturbed frame, so 12 s of calm must pass before a tune can begin. The max
    // keeps a longer wait that is already running.
    if (!isFree) _next = std::max(_next, Time::Now() + Calm);
    if (!_source->IsPlaying()) {
        if (Time::Now() < _next) return;
        _next = Time::Now() + engine::Random::Range(Apart);
        _level = 0;
        const char* const tune = city->IsNight() ? "sounds/music/city-night" : "sounds/music/city-day";
        _source->Resource = engine::Resources::Load<engine::Sound>(tune);
        _source->Play();
    }
    const std::shared_ptr<engine::SoundClip> clip = _source->Clip();
    // The length counts only once the clip is loaded; until then the tune is not taken to be
    // ending.
    const bool isEnding = clip && clip->IsLoaded() && _source->ClipTime() > clip->Length() - Ends;
    const float within = !isFree ? GivesWay : isEnding ? Ends : Comes;
    _level = engine::MoveTowards(_level, isFree && !isEnding, Time::Delta() / within);
    _source->Volume = Loud * _level * city->AmbienceVolume();
    // It stops when it has faded out, not at once. If calm returns within that second, the same
    // tune swells again.
    if (!isFree && _level <= 0) _source->Stop();
}

}  // namespace content
