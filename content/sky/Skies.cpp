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

/// Everything burns in the last light.
std::shared_ptr<engine::DataAsset> MakeSunset() { return SkyAt(17.3f); }

/// Long shadows, a pink sky.
std::shared_ptr<engine::DataAsset> MakeSunrise() { return SkyAt(7); }

const Offered Sunrise{"skies/Sunrise", MakeSunrise}, Storm{"skies/Storm", MakeStorm},
    Laboratory{"skies/Laboratory", MakeLaboratory}, Sunset{"skies/Sunset", MakeSunset};

}  // namespace
}  // namespace content
