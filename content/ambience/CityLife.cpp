/*
 * Keeps a clock for each row of the table Events and, when one runs out, plays that sound once at
 * a random fitting place around the camera or at its fixed place. OnStarted fills _next with one
 * time per row, and OnFrame uses the same index for both, so they must match. An event passes the
 * hour, the traffic, the search for a place and the reach before it is heard. Those with a speed
 * get a FliesPast, which carries them on from there.
 */
#include "content/ambience/Ambience.h"
#include "content/city/CityMap.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/population/CityAliveManager.h"

#include <algorithm>
#include <cmath>

namespace content {

using engine::AudioSource, engine::Random, engine::Ref;

namespace {

// Rows of the table keep pointers to these two, so they must live as long as it does.
constexpr Vec3 Chapel{-825, 14, -825}, Ships{560, 6, -1300};

bool IsGreen(Vec3 place) {
    const Use use = CityMap::UseOf(CityMap::ChunkAt(place));
    return std::max(std::fabs(place.x), std::fabs(place.z)) < CityMap::Edge && use != Use::Built && use != Use::Harbour;
}
// Whatever lies within the edge and is not green, so the harbour counts as street too.
bool IsStreet(Vec3 place) {
    return std::max(std::fabs(place.x), std::fabs(place.z)) < CityMap::Edge && !IsGreen(place);
}
// From 40 m inland to 80 m out at sea, as the distance is negative there: 30 gives 50 and fits,
// -90 gives 70 and does not.
bool IsWater(Vec3 place) { return std::fabs(CityMap::ShoreDistance({place.x, place.z}) + 20) < 60; }
bool IsGarden(Vec3 place) { return IsStreet(place) && CityMap::DistrictAt(place) == District::Gardens; }
bool IsAnywhere(Vec3) { return true; }

bool HasTraffic() {
    const auto city = game::CityAliveManager::Instance();
    return city && city->TrafficSpawner.SpawnedCount() > 0;
}

struct Event {
    const char* Sound;
    Vec2 Every;    ///< Seconds from one to the next, as far as there is a place for it.
    Vec2 Away;     ///< Metres from the ears,
    float Height;  ///< and above the ground.
    float Volume;
    float Reach;  ///< Metres until it is silent.
    bool (*Fits)(Vec3 place);
    // x is the chance by day, y by night; OnFrame picks one with IsNight() as the index.
    Vec2 Night{1, 1};          ///< How often by day and by night, in parts of the usual.
    float Speed = 0;           ///< m/s; in streets along the avenue.
    const Vec3* At = nullptr;  ///< It has but one place.
    bool StandsIn = false;     ///< For traffic, until there is some.
};
// clang-format off
constexpr Event Events[] = {
    {"life/car",    {0.8f, 3.4f}, {35, 190}, 1, 1, 250,  IsStreet, {1, 0.35f}, 13, nullptr, true},
    {"life/horn",   {16, 50},    {90, 260},  2,   0.55f, 520,  IsStreet, {1, 0.35f}},
    {"life/street", {4, 13},    {25, 120},  1,   0.4f,  260,  IsStreet, {1, 0.3f}, 0, nullptr, true},
    {"life/siren",  {45, 130},  {160, 330}, 2,   0.5f,  620,  IsStreet, {1, 0.8f}, 15},
    {"life/clank",  {14, 45},   {70, 220},  3,   0.4f,  450,  IsStreet, {1, 0.2f}},
    {"life/dog",    {25, 80},   {60, 200},  1,   0.35f, 380,  IsGarden, {0.6f, 1}},
    {"life/plane",  {70, 170},  {100, 500}, 520, 0.5f,  1500, IsAnywhere, {1, 0.5f}, 75},
    {"life/bird",   {1, 4.5f},  {8, 60},    6,   0.3f,  130,  IsGreen,  {1, 0}},
    {"life/bird",   {4, 13},    {10, 60},   6,   0.26f, 130,  IsStreet, {1, 0}},        // in the trees along the avenues
    {"life/pigeon", {8, 26},    {8, 40},    9,   0.25f, 90,   IsStreet, {1, 0}},
    {"life/owl",    {16, 50},   {40, 120},  9,   0.4f,  260,  IsGreen,  {0, 1}},
    {"life/gull",   {2.5f, 9},  {15, 130},  16,  0.5f,  300,  IsWater,  {1, 0.08f}, 8},
    {"life/bell",   {150, 300}, {0, 900},   0,   0.8f,  1000, IsAnywhere, {1, 0.5f}, 0, &Chapel},
    {"life/ship",   {50, 140},  {0, 1300},  0,   0.9f,  1400, IsAnywhere, {1, 0.7f}, 0, &Ships},
    {"life/clank",  {6, 18},    {0, 260},   0,   0.45f, 300,  IsAnywhere, {1, 0.5f}, 0, &Ships},
};
// clang-format on

/// The nearest avenue that runs north, or east.
void OntoAvenue(Vec3& place) {
    // By even chance one coordinate goes to the nearest multiple of a chunk and the other stays,
    // so things are spread along the avenue. This can shift a place by half a chunk, out of the
    // range Away; OnFrame therefore checks the reach afterwards.
    float& across = Random::Range(0, 2) == 0 ? place.x : place.z;
    across = std::round(across / CityMap::Chunk) * CityMap::Chunk;
}
// The exact comparison works since OntoAvenue has put one coordinate on a whole multiple. A place
// where neither is one counts as running east.
bool RunsNorth(Vec3 place) { return std::fmod(std::fabs(place.x), CityMap::Chunk) == 0; }

/// None when it finds no fitting place there.
std::optional<Vec3> PlaceFor(const Event& event, Vec3 ears) {
    constexpr int Tries = 5;
    // With a fixed place, Away.y is how near the ears must be, and Fits and Height are not asked.
    // The bell is heard from less than 900 m.
    if (event.At) return engine::Distance(ears, *event.At) < event.Away.y ? std::optional(*event.At) : std::nullopt;
    for (int i = 0; i < Tries; ++i) {
        const float angle = Random::Range(0.f, 2 * engine::Pi);
        Vec3 place = ears + Vec3(std::sin(angle), 0, std::cos(angle)) * Random::Range(event.Away);
        // The height is that of the event, whatever the height of the ears; the distance in Away
        // is thus measured on the map.
        place.y = event.Height;
        if (event.Speed > 0 && event.Fits == IsStreet) OntoAvenue(place);
        if (event.Fits(place)) return place;
    }
    return {};
}

}  // namespace

void CityLife::OnStarted() {
    // The first of each comes at any moment up to its longest pause, so that they do not all sound
    // at once in the beginning.
    for (const Event& event : Events) _next.push_back(engine::Time::Now() + Random::Range(0.f, event.Every.y));
}

void CityLife::OnFrame() {
    const Ref<engine::Camera> camera = engine::Camera::Main();
    const Ref<game::CityAmbience> city = game::CityAmbience::Instance();
    if (!camera || !city || city->AmbienceVolume() <= 0) return;
    for (size_t i = 0; i < _next.size(); ++i) {
        if (engine::Time::Now() < _next[i]) continue;
        const Event& event = Events[i];
        // Set before the checks that may drop the event. One that fails waits for a whole new
        // pause and does not search for a place again in the next frame.
        _next[i] = engine::Time::Now() + Random::Range(event.Every);
        // A share of 0.35 lets about one in three through. With 0 none passes, as no draw is below
        // it: the owl is silent by day.
        if (Random::Range(0.f, 1.f) >= event.Night[city->IsNight()] || (event.StandsIn && HasTraffic())) continue;
        const Vec3 ears = camera->Object()->Position();
        const std::optional<Vec3> place = PlaceFor(event, ears);
        // Here height counts. From 300 m up a pigeon at 9 m is at least 291 m away, more than its
        // reach of 90, and no source is made for it.
        if (!place || engine::Distance(*place, ears) > event.Reach) continue;
        const auto clip = engine::Resources::Load<engine::Sound>(std::string("sounds/") + event.Sound)->Next();
        const Ref<AudioSource> source =
            game::AudioPlayer::PlayAudio(clip, *place, event.Volume * city->AmbienceVolume(),
                                         Random::Range(0.94f, 1.06f), event.Reach * 0.1f, event.Reach);
        if (!source) continue;
        source->Spread = 25;  // from where it is, with the walls around it
        if (event.Speed > 0) {
            // In streets things move along their avenue, either way: 0 or 180 degrees on one that
            // runs north, 90 or 270 on one that runs east. Gulls and planes may take any
            // direction.
            const float turn = event.Fits != IsStreet
                                   ? Random::Range(0.f, 360.f)
                                   : 180.f * float(Random::Range(0, 2)) + (RunsNorth(*place) ? 0 : 90);
            source->Object()->Add<FliesPast>()->Velocity =
                engine::AngleAxis(turn, engine::Up) * engine::Forward * event.Speed;
        }
    }
}

void FliesPast::OnFrame() { Object()->Translate(Velocity * engine::Time::Delta()); }

}  // namespace content
