// What the city sounds like, and which part of it comes from where.
#include "content/ambience/Ambience.h"

#include "content/city/CityMap.h"
#include "content/scenes/game/GameScene.h"
#include "engine/core/Text.h"

namespace content {

using engine::AudioSource, engine::NewObject;
using game::CityAmbience, game::ShapeAudioArea3D;

namespace {

Ref<AudioSource> AddSource(const Ref<SceneObject>& parent, const char* sound, bool loop = true) {
    const Ref<AudioSource> source = NewObject(sound, parent)->Add<AudioSource>();
    source->Resource = engine::Resources::Load<engine::Sound>(std::string("sounds/") + sound);
    source->Loop = loop;
    // With Doppler left on, the pitch of placed sounds would bend whenever he flies past.
    source->DopplerLevel = 0;
    return source;
}

struct Region {
    const char *ByDay, *AtNight;
    Vec2 From, To;  ///< Metres on the map.
    float Reach;    ///< Metres outside it until nothing is heard.
    float Volume = 1;
};
// The first one is a square of 276 m with its middle at (-300, 450), heard up to 85 m beyond its
// edge. The harbour has one sound for day and night.
constexpr Region Regions[] = {
    {"air/park-day", "air/park-night", {-438, 312}, {-162, 588}, 85},
    {"air/park-day", "air/park-night", {-1038, 762}, {-762, 1038}, 85},
    {"air/park-day", "air/park-night", {612, -738}, {738, -612}, 60},
    {"air/park-day", "air/park-night", {462, 762}, {588, 888}, 60},
    {"air/park-day", "air/park-night", {-888, -888}, {-762, -762}, 60},
    {"air/park-day", "air/park-night", {15, -135}, {135, -15}, 45, 0.5f},  // the trees of the square
    {"air/harbour", "air/harbour", {290, -1300}, {910, -1212}, 130},
};

// Draws the region's outline and hangs both of its sounds, for day and night, under the one
// object. The four corners follow each other round the rectangle; in another order the outline
// would cross itself.
Ref<ShapeAudioArea3D> AddRegion(const Ref<SceneObject>& parent, const Region& region) {
    const Ref<ShapeAudioArea3D> area = NewObject(region.ByDay, parent)->Add<ShapeAudioArea3D>();
    area->mainShape.points = {{region.From.x, 0, region.From.y},
                              {region.To.x, 0, region.From.y},
                              {region.To.x, 0, region.To.y},
                              {region.From.x, 0, region.To.y}};
    for (const char* sound : {region.ByDay, region.AtNight}) {
        const Ref<AudioSource> source = AddSource(area->Object(), sound);
        source->Positional = true;
        source->MinDistance = 9;
        source->MaxDistance = region.Reach;
        source->Spread = 60;
        source->Volume = region.Volume;
        // The first sound in the list becomes the area's emitter, here the one by day; the second
        // stays a child beside it.
        if (!area->audioEmitter) area->audioEmitter = source;
    }
    return area;
}

}  // namespace

void AddAmbience() {
    // Four beats at 146 a minute: 240 / 146, about 1.64 seconds. The ambience and the louder
    // layers both get this value, so that they count the same bars.
    constexpr float Bar = 4 * 60 / 146.f;  // of the music of the pursuit
    const Ref<SceneObject> object = NewObject("ambience");
    std::vector<Ref<ShapeAudioArea3D>> areas;
    for (const Region& region : Regions) areas.push_back(AddRegion(object, region));

    const Ref<AudioSource> murmur = AddSource(object, "air/murmur");
    // It plays from the start, but at volume 0 as set below, so whoever makes it heard has only to
    // raise the volume.
    murmur->Positional = murmur->PlayWhenEnabled = true;
    murmur->MinDistance = 10;
    murmur->MaxDistance = 70;
    murmur->Spread = 60;
    // The thunder isn't looped, as a clap is heard once.
    const Ref<AudioSource> rain = AddSource(object, "air/rain-around"),
                           thunder = AddSource(object, "air/thunder", false),
                           music = AddSource(object, "music/pursuit-1");
    for (const Ref<AudioSource>& source : {murmur, rain, music}) source->Volume = 0;

    const auto city = object->Add<CityAmbience>();
    city->NightSwitch_AudioArea = areas;
    city->PeopleMurmuringAmb = murmur;
    city->RainAmbience = rain;
    city->LightingSFX = thunder;
    city->LightningDistance = {250, 3000};
    // Loads thunder-1 to thunder-5; a further one needs the bound raised as well.
    for (int i = 1; i <= 5; ++i)
        city->Thunders.push_back(engine::Resources::Load<engine::Sound>(engine::Concat("sounds/air/thunder-", i)));
    city->actionMusicSource = music;
    city->ActionMusicFadeIn = 0.08f;  // its first beat must be heard
    city->ActionMusicBeat = Bar;

    // Made after the city's ambience, to which it points; its two sources hang under its own
    // object.
    const auto layers = NewObject("louder music")->Add<ActionLayers>();
    layers->Ambience = city;
    layers->Bar = Bar;
    for (const char* layer : {"music/pursuit-2", "music/pursuit-3"})
        layers->Layers.push_back(AddSource(layers->Object(), layer));

    const Ref<SceneObject> air = NewObject("air of the city");
    air->Add<CityAir>();
    air->Add<CityMusic>();
    air->Add<CityLife>();
    air->Add<Acoustics>();
    air->Add<Sirens>();
}

}  // namespace content
