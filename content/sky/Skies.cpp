// Skies that stand still, for sequences and chapters: `Resources::Load<TavroSkyStaticPreset>("skies/Storm")`.
#include "content/Offered.h"
#include "game/sky/TavroSkyStaticPreset.h"

namespace content {

namespace {

using engine::Color, engine::Vec3;

std::shared_ptr<game::TavroSkyStaticPreset> SkyAt(float hour) {
    const auto sky = std::make_shared<game::TavroSkyStaticPreset>();
    sky->Hour = hour;
    return sky;
}

/// Gusts whip the rain along; lightning comes by itself.
std::shared_ptr<engine::DataAsset> MakeStorm() {
    const auto sky = SkyAt(18.6f);
    sky->Rain = true;
    sky->RainVelocity = {11, -19, 5};
    sky->OverrideFog = true;
    sky->FogPreset = std::make_shared<game::TavroFogPreset>();
    sky->FogPreset->data.fogColorStart = {0.045f, 0.055f, 0.085f};
    sky->FogPreset->data.fogDistanceEnd = 3600;
    return sky;
}

/// The same even light at any time of day: rooms without windows.
std::shared_ptr<engine::DataAsset> MakeLaboratory() {
    const auto sky = SkyAt(12);
    sky->OverrideLighting = true;
    sky->AmbientColor = {0.34f, 0.40f, 0.46f};
    sky->SunColor = {0.85f, 0.92f, 1};
    sky->SunIntensity = 0.6f;
    return sky;
}

/// As dark as a stage: films hang their own lamps.
std::shared_ptr<engine::DataAsset> MakeStage() {
    const auto sky = SkyAt(12);
    sky->OverrideLighting = sky->OverrideFog = true;
    sky->AmbientColor = {0.012f, 0.018f, 0.028f};
    sky->SunIntensity = 0;
    sky->FogPreset = std::make_shared<game::TavroFogPreset>();
    sky->FogPreset->data.fogColorStart = {0.012f, 0.03f, 0.04f};
    sky->FogPreset->data.fogDistanceEnd = 60;
    return sky;
}

/// The same for rooms: no haze before the far wall.
std::shared_ptr<engine::DataAsset> MakeIndoors() {
    const auto sky = SkyAt(5);
    sky->OverrideLighting = sky->OverrideFog = true;
    sky->AmbientColor = {0.004f, 0.004f, 0.006f};
    sky->SunIntensity = 0;
    sky->FogPreset = std::make_shared<game::TavroFogPreset>();
    sky->FogPreset->data.fogColorStart = {0.02f, 0.02f, 0.025f};
    sky->FogPreset->data.fogDistanceEnd = 900;
    return sky;
}

/// Late gold that faces can stand.
std::shared_ptr<engine::DataAsset> MakeSoftEvening() {
    const auto sky = SkyAt(16.5f);
    sky->OverrideLighting = true;
    sky->AmbientColor = {0.25f, 0.28f, 0.40f};
    sky->SunColor = {1.12f, 0.80f, 0.55f};
    return sky;
}

/// Above the air the evening sun is white.
std::shared_ptr<engine::DataAsset> MakeSpace() {
    const auto sky = SkyAt(16.5f);
    sky->OverrideLighting = true;
    sky->AmbientColor = {0.10f, 0.14f, 0.26f};
    sky->SunColor = {1, 0.95f, 0.88f};
    sky->SunIntensity = 0.7f;
    return sky;
}

const Offered Storm{"skies/Storm", MakeStorm}, Laboratory{"skies/Laboratory", MakeLaboratory},
    Stage{"skies/Stage", MakeStage}, Indoors{"skies/Indoors", MakeIndoors}, Space{"skies/Space", MakeSpace},
    SoftEvening{"skies/SoftEvening", MakeSoftEvening};

/// Hours at which films play.
const Offered FilmHours[] = {
    {"skies/BeforeSunrise", [] { return SkyAt(4.9f); }},  // the last dark: a little light in the east, and stars
    {"skies/Sunrise", [] { return SkyAt(7); }},           // long shadows, a pink sky
    {"skies/EarlyMorning", [] { return SkyAt(8); }},      // the last of the pink
    {"skies/Morning", [] { return SkyAt(9); }},           // the sun looks over the roofs
    {"skies/Noon", [] { return SkyAt(12); }},
    {"skies/Afternoon", [] { return SkyAt(15); }},
    {"skies/Evening", [] { return SkyAt(16.5f); }},  // late gold light
    {"skies/Sunset", [] { return SkyAt(17.3f); }},   // everything burns in it
    {"skies/Dusk", [] { return SkyAt(18.3f); }},     // the sea is still light, windows are lit
    {"skies/Night", [] { return SkyAt(22); }},
};

}  // namespace
}  // namespace content
