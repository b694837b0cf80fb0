/*
 * Builds the sky as one scene object whose children carry the lights, fog, clouds, rain and city
 * lamps, all tied to one TavroSkyControl. AddSky creates that control, sets its hour and hands it
 * to the helpers in turn. Their order counts: the fog takes its Light from the sun object and the
 * clouds take directionalLight, so AddSunAndMoon has to run before both. Snow and the camera's
 * colours stand outside this tree.
 */
#include "content/sky/Sky.h"

#include "content/sky/CloudBowl.h"
#include "content/sky/Hours.h"
#include "content/sky/SkyPictures.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "game/sky/CityLighting.h"
#include "game/sky/CityLights.h"
#include "game/sky/CloudSpawner.h"
#include "game/sky/clouds/TavroCloudControl.h"
#include "game/sky/fog/TAVROFog.h"
#include "game/sky/weather/GPUParticleEmitter.h"
#include "game/sky/weather/GPURainEmitter.h"
#include "game/view/effects/CameraEffectsManager.h"
#include "game/view/effects/TAVROGraphicsEnhancer.h"

namespace content {

namespace {

using engine::Color, engine::Curve, engine::Light, engine::Material, engine::Mesh, engine::MeshData, engine::NewObject,
    engine::Ref, engine::SceneObject, engine::Vec2, engine::Vec3, engine::Vec4;

// The borders of space are written as distances from this height, so moving it moves fog, light,
// earth and the heaps' TopBlend together. The start of the edge fog, 1300, and the cloud heights
// are plain numbers and stay where they are.
constexpr float SpaceBegins = 2000;  // metres

// ---- sun, moon and air ----

void AddSunAndMoon(game::TavroSkyControl& sky) {
    SceneObject* const here = sky.Object();
    sky.sunTransform = NewObject("sun", here);
    sky.sunTransform->Add<Light>()->Intensity = 0;  // tells the fog where to shine, also at dusk
    sky.sunFlare = sky.sunTransform->Add<engine::LensFlare>();
    sky.moonTransform = NewObject("moon", here);
    sky.lightTransform = NewObject("light", here);
    // The Light on the sun object has intensity 0 and only points; this second one is what the
    // clouds get as their light.
    sky.directionalLight = sky.lightTransform->Add<Light>();

    // It rises in the east-south-east; at noon it stands aslant to the avenues, so that they get light.
    sky.latitude = -43;
    sky.longitude = 113;
    sky.moonTexture = MoonPicture();
    sky.starfieldTexture = MilkyWay();
    sky.skyMaterial = Material::Create("CitySky");
}

std::shared_ptr<game::TavroFogPreset> ClearAir() {
    const auto fog = std::make_shared<game::TavroFogPreset>();
    fog->Name = "clear air";
    fog->data.fogDistanceEnd = 18500;
    return fog;
}

/// Hides the ground while the city goes, and is the blue edge of the earth from above. What flies up there stays clear.
std::shared_ptr<game::TavroFogPreset> EdgeOfTheAir() {
    const auto fog = std::make_shared<game::TavroFogPreset>();
    fog->Name = "edge of the air";
    fog->data.fogDistanceStart = 1300;
    // That is 1850. With SpaceBegins at 1450 or less the fog would end at or before its start of
    // 1300.
    fog->data.fogDistanceEnd = SpaceBegins - 150;
    fog->data.fogHeightEnd = 60000;
    return fog;
}

void AddFog(game::TavroSkyControl& sky) {
    sky.fog = NewObject("fog", sky.Object())->Add<game::TAVROFog>();
    sky.fog->preset = ClearAir();
    sky.fog->spacePreset = EdgeOfTheAir();
    sky.fog->mainDirectional = sky.sunTransform->Get<Light>();
}

// With SpaceBegins at 2000 the changes follow each other on the way up: atmosphere from 1000 to
// 2500, fog from 1400 to 1950, earth from 1900 to 10000, lighting from 2000 to 6000, flare from
// 5000 to 8000. Each begins before the one ahead of it has ended.
void SetSpace(game::TavroSkyControl& sky) {
    sky.SpaceAtmosphereBlend = {SpaceBegins - 1000, SpaceBegins + 500};  // whoever flies up sees that he gets there
    sky.SpaceFogBlend = {SpaceBegins - 600, SpaceBegins - 50};
    sky.SpaceLightingBlend = {SpaceBegins, SpaceBegins + 4000};
    sky.SpaceAmbienceColor = {0.10f, 0.14f, 0.22f};
    sky.SpaceFogColor = {0.16f, 0.40f, 0.85f};
    sky.SpaceFlareBlend = {SpaceBegins + 3000, SpaceBegins + 6000};
    sky.EarthSizeBlend = {SpaceBegins - 100, SpaceBegins + 8000};
    sky.EartSizeCurve = {{0, 0.985f}, {1, 0.6f}};
    sky.SpaceCullZone = SpaceBegins - 50;
}

// ---- clouds ----

Ref<engine::MeshRenderer> AddCloudLayer(SceneObject& parent, const char* name, float radius) {
    const auto layer = NewObject(name, &parent)->Add<engine::MeshRenderer>();
    layer->Mesh = CloudBowl();
    layer->Materials = {Material::Create("CloudLayer")};
    layer->CastShadows = engine::Shadows::Off;
    layer->ReceiveShadows = false;
    layer->IsEndless = true;
    layer->Object()->SetLocalScale(radius);
    return layer;
}

std::shared_ptr<Mesh> Square() {
    MeshData square;
    square.Positions = {{-0.5f, -0.5f, 0}, {0.5f, -0.5f, 0}, {0.5f, 0.5f, 0}, {-0.5f, 0.5f, 0}};
    square.Uvs = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    // Two triangles along the diagonal from corner 0 to corner 2, both clockwise seen from
    // positive z. They must turn the same way, or one half would face backwards.
    square.Corners = {0, 2, 1, 2, 0, 3};
    return Mesh::Create(std::move(square), "cloud");
}

void AddClouds(game::TavroSkyControl& sky) {
    const auto clouds = NewObject("clouds", sky.Object())->Add<game::TavroCloudControl>();
    clouds->Sky = &sky;
    clouds->DirectionalLight = sky.directionalLight;
    clouds->CloudMaxHeight = 420;
    clouds->CloudBlendMargin = 200;
    clouds->SkyClouds.CloudMesh = AddCloudLayer(*clouds->Object(), "streaks", 4000);
    clouds->SkyClouds.TopCloudCoverage = 0.75f;
    clouds->SkyClouds.HorizonCloudCoverage = 0.9f;
    clouds->SkyClouds.OffsetScale = 0.00006f;

    // One rises through these, and looks down on them.
    clouds->AtmosphereClouds.CloudMesh = AddCloudLayer(*clouds->Object(), "carpet", 9000);
    clouds->AtmosphereClouds.CloudMesh->Materials.front()->SetKeyword("FLAT", true);
    // Replaces the even scale from AddCloudLayer: the width stays 9000, but at a height of 60 the
    // bowl is 150 times flatter, a carpet and no longer a dome.
    clouds->AtmosphereClouds.CloudTransform()->SetLocalScale({9000, 60, 9000});
    clouds->AtmosphereClouds.OffsetScale = 0.00026f;
    clouds->AtmosphereClouds.UpdateSunDir = false;

    const auto field = clouds->Object()->Add<game::CloudSpawner>();
    field->sky = &sky;
    field->CloudControl = clouds;
    const auto heaps = Material::Create("CloudPuff", "heaps");
    heaps->Set("Heaps", CloudHeaps());
    // Copied after the picture is set, so both materials show the same heaps. FINE goes on the
    // copy alone, and the low clouds keep the material without it.
    const auto fine = heaps->Copy();
    fine->SetKeyword("FINE", true);
    field->presets = {{"high", Square(), fine}, {"low", Square(), heaps}};
    field->cloudCount = 90;
    field->MinimumHeight = 560;
    field->MaximumHeight = 980;
    field->TopBlend = {SpaceBegins, SpaceBegins + 130};  // they lie below until the earth is round
    field->areaSize = {1500, 0, 1500};
    field->minScale = {190, 110, 190};
    field->maxScale = {420, 210, 420};
    field->startSizeMultiplier = 0.55f;
    field->forwardOffset = 700;
    field->cullBehindDistance = 200;
    field->opacity = 0.96f;
}

// ---- weather and lamps ----

void AddRain(game::TavroSkyControl& sky) {
    sky.RainEmitter = NewObject("rain", sky.Object())->Add<game::GPURainEmitter>();
    sky.RainEmitter->rainMaterial = Material::Create("Rain");
    sky.RainEmitter->particleCount = 4500;
    sky.RainEmitter->emitterSize = {26, 16, 26};
    // At 17 down, a drop crosses the 16 of the box in just under a second; 2.5 and 1.5 sideways
    // slant it by about ten degrees.
    sky.RainEmitter->windVelocity = {2.5f, -17, 1.5f};
    sky.RainParticleMultiplier = Curve::Linear(0, 0, 1, 1);
    sky.RandomRainControl = true;
    sky.RainFogDistance = {0, 4200};
    sky.RainFogColor = {0.30f, 0.35f, 0.42f};
    // The same 420 as CloudMaxHeight in AddClouds. Nothing links the two numbers, so whoever moves
    // the clouds has to change both.
    sky.CloudHeightForRain = 420;
    sky.RainAmbienceFadeBand = 150;
    sky.PuddleScale = 0.03f;
}

void AddCityLights(game::TavroSkyControl& sky) {
    sky.cityLights = NewObject("city lights", sky.Object())->Add<game::CityLights>();
    sky.cityLights->LightConeMaterial = Material::Create("LightCone");
    sky.cityLights->EmissionMaterial = {"city", "lit windows"};
}

}  // namespace

Ref<game::TavroSkyControl> AddSky(float hour) {
    const auto sky = NewObject("sky")->Add<game::TavroSkyControl>();
    sky->automatic = false;
    sky->timeline = hour;
    sky->preset = Hours();
    AddSunAndMoon(*sky);
    AddFog(*sky);
    SetSpace(*sky);
    AddClouds(*sky);
    AddRain(*sky);
    AddCityLights(*sky);
    return sky;
}

Ref<SceneObject> AddSnow() {
    // It gets no parent, so it does not go away with the sky; the caller holds the returned
    // object. At 2.2 a flake needs about seven seconds through the box.
    const auto snow = NewObject("snow")->Add<game::GPUParticleEmitter>();
    snow->particleMaterial = Material::Create("Snow");
    snow->particleCount = 4000;
    snow->emitterSize = {26, 16, 26};
    snow->fallSpeed = 2.2f;
    snow->sizeRange = {0.04f, 0.10f};
    return snow->Object();
}

std::shared_ptr<game::GraphicsEnhancerProfile> CameraColors() {
    // Made at the first call; later calls return the same profile, so a change made through one
    // pointer is seen through the others.
    static const auto colors = [] {
        const auto profile = std::make_shared<game::GraphicsEnhancerProfile>();
        profile->Name = "city";
        profile->settings = {.middleGrey = 0.16f,
                             .clampExposure = {1, 1.5f},
                             .OveralExposure = 1,
                             .Contrast = 1,
                             .Saturation = 0.16f,
                             .Gamma = 1};
        return profile;
    }();
    return colors;
}

void AddColors(SceneObject& camera) {
    camera.Add<game::TAVROGraphicsEnhancer>()->profile = CameraColors();
    const auto options = camera.Add<game::CameraEffectsManager>();
    // What the player finds when he begins changes nothing.
    options->BrightnessMinMax = {-0.6f, 0.6f};
    // Zero lies 0.24 / 0.80 = 0.3 of the way along this range, in the middle for brightness, and
    // at 0.96 / 1.20 = 0.8 for saturation. Moving one end alone shifts the place where an option
    // changes nothing.
    options->ContrastMinMax = {-0.24f, 0.56f};
    options->SaturationMinMax = {-0.96f, 0.24f};
}

}  // namespace content
