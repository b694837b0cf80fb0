/*
 * Plays one looping source for each bed of sound and mixes them by where the main camera is, by
 * the hour and by the rain. OnStarted makes the sources from the table Beds, and OnLateFrame pairs
 * them with it by index, so both must keep the same order. The surroundings are looked up about
 * ten times a second, while volumes glide towards their goals in every frame. A bed too soft to be
 * heard is stopped until it is wanted again.
 */
#include "content/ambience/Ambience.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <cmath>

namespace content {

using engine::SmoothStep, engine::Ref;

namespace {

constexpr float WindGrows = 320, SpaceBegins = 1500, SpaceIsAllAround = 2300;  // metres up

// How much air is left: 1 up to 1500 m, 0.5 at 1900 m, 0 from 2300 m on. Beds multiplied by it
// fall silent in space, and "air/space" takes the rest.
float Air(float height) { return 1 - SmoothStep(0, 1, (height - SpaceBegins) / (SpaceIsAllAround - SpaceBegins)); }
// A trace of 0.05 remains at the ground. The power below 1 lets wind grow quickly at first: about
// 0.24 at 32 m, 0.64 at 160 m, and all of it from 320 m until the air thins.
float Wind(const Surroundings& s) {
    return (0.05f + 0.95f * std::pow(engine::Clamp01(s.Height / WindGrows), 0.7f)) * Air(s.Height);
}

struct Bed {
    const char* Sound;
    float (*Share)(const Surroundings& here, float night, float rain);
    float Reach = 0;  ///< Metres; it comes from the water line. 0: from all around.
};

// clang-format off
/// Loudness is that of the clips: 1 is what one hears in the middle of it.
constexpr Bed Beds[] = {
    {"air/city-day",     [](const Surroundings& s, float night, float) {
        return s.City * (1 - night) * Air(s.Height); }},
    {"air/city-night",   [](const Surroundings& s, float night, float) { return s.City * night * Air(s.Height); }},
    {"air/street-day",   [](const Surroundings& s, float night, float) { return s.Avenue * (1 - night); }},
    {"air/street-night", [](const Surroundings& s, float night, float) { return s.Avenue * night; }},
    {"air/side-street",  [](const Surroundings& s, float night, float) { return s.Walls * (1 - 0.3f * night); }},
    {"air/roof",         [](const Surroundings& s, float night, float) { return s.Roof * (1 - 0.3f * night); }},
    {"air/high",         [](const Surroundings& s, float, float) { return Wind(s); }},
    {"air/space",        [](const Surroundings& s, float, float) { return 1 - Air(s.Height); }},
    {"air/sea",          [](const Surroundings& s, float, float) {
        // Silent from 10 m inland, half at 35 m out at sea, full from 80 m out. At a height of 110
        // m about 37% of that is left.
        return SmoothStep(0, 1, (10 - s.Shore) / 90) * std::exp(-s.Height / 110); }},
    {"air/surf",         [](const Surroundings& s, float, float) { return 1 - 0.9f * s.Quay; }, 190},
    // The wash of a whole quarter belongs to the weather; these are near.
    {"air/rain",         [](const Surroundings& s, float, float rain) {
        return rain * std::exp(-s.Height / 22) * (1 - 0.8f * s.Roof); }},
    {"air/rain-roofs",   [](const Surroundings& s, float, float rain) {
        // On a roof the factor 1 - Roof takes the height out of the fading, so that rain on a high
        // tower is as loud as on a low one. Elsewhere it fades within some 40 m.
        return rain * std::max({s.Roof, 0.8f * s.Walls, 0.3f * s.Avenue}) * std::exp(-s.Height * (1 - s.Roof) / 40); }},
};
// clang-format on

}  // namespace

void CityAir::OnStarted() {
    for (const Bed& bed : Beds) {
        const Ref<engine::AudioSource> source = engine::NewObject(bed.Sound, Object())->Add<engine::AudioSource>();
        source->Resource = engine::Resources::Load<engine::Sound>(std::string("sounds/") + bed.Sound);
        source->Loop = true;
        source->Volume = 0;
        source->DopplerLevel = 0;
        source->Positional = bed.Reach > 0;
        source->MinDistance = 14;
        source->MaxDistance = bed.Reach;
        source->Spread = 70;
        // The last value is where the sine of its pitch begins, somewhere in about one full turn,
        // so the beds do not waver in step.
        _beds.push_back({source, 0, engine::Random::Range(0.f, 6.f)});
    }
}

void CityAir::OnLateFrame() {
    constexpr double LooksEvery = 0.1;
    constexpr float Follows = 0.6f, NightFalls = 4, Silence = 0.002f;  // seconds, seconds, volume
    constexpr float Wavers = 0.012f;                                   // of its pitch: no two rounds are alike
    const Ref<engine::Camera> camera = engine::Camera::Main();
    const Ref<game::CityAmbience> city = game::CityAmbience::Instance();
    if (!camera || !city) return;
    // Zero means that nobody has looked yet. It must be read before the look below sets it; in
    // that first frame volumes and night jump to their goals instead of fading in.
    const bool isFirst = _nextLook == 0;
    if (engine::Time::Now() >= _nextLook) {
        _here = Surroundings::At(camera->Object()->Position());
        for (size_t i = 0; i < _beds.size(); ++i)
            if (Beds[i].Reach > 0) _beds[i].Source->Object()->SetPosition(NearestShore(_here.Place));
        _nextLook = engine::Time::Now() + LooksEvery;
    }
    // The exponential makes the glide independent of the frame rate: after 0.6 s about 63% of the
    // way is done, however many frames that took.
    const float seconds = engine::Time::Delta(), share = isFirst ? 1 : 1 - std::exp(-seconds / Follows);
    _night = isFirst ? city->IsNight() : engine::MoveTowards(_night, city->IsNight(), seconds / NightFalls);
    // The weather's own rain sound tells how hard it rains, as a part of its full volume. Without
    // that source it is dry.
    const float rain = city->RainAmbience ? city->RainAmbience->Volume / city->RainVolume : 0;

    for (size_t i = 0; i < _beds.size(); ++i) {
        const Bed& bed = Beds[i];
        Heard& heard = _beds[i];
        engine::AudioSource& source = *heard.Source;
        heard.Volume += (bed.Share(_here, _night, rain) - heard.Volume) * share;
        source.Volume = heard.Volume * city->AmbienceVolume();
        // Each bed has its own pace: the first takes about 57 s for one round, the twelfth about
        // 21 s.
        heard.Sways += double(seconds) * (0.11 + 0.017 * double(i));
        source.Pitch = 1 + Wavers * float(std::sin(heard.Sways));
        const bool isHeard = source.Volume > Silence;
        // Play and Stop are called at changes alone; calling Play each frame could start the clip
        // over.
        if (isHeard == source.IsPlaying()) continue;
        if (isHeard) {
            source.SetClipTime(engine::Random::Range(0.f, 9.f));
            source.Play();
        } else {
            source.Stop();
        }
    }
}

}  // namespace content
