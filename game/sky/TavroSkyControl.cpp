/*
 * Drives the sky from one hour: time gives the sun's direction and the night's weight, and these
 * with the preset's curves, the rain and the camera's height set light, fog, sky material, cloud
 * colours and shader globals. A static preset can replace the hour, the lighting, the cloud
 * colours, the fog and the rain. The steps of OnFrame hand results on through members, so their
 * order matters. OnLateFrame repeats them if the camera or the static preset has jumped since, and
 * height also decides when the city is culled for space.
 */
#include "game/sky/TavroSkyControl.h"

#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "game/city/WorldManager.h"
#include "game/city/drawing/GPURendererManager.h"
#include "game/sky/Atmosphere.h"
#include "game/sky/CityLights.h"
#include "game/sky/fog/TAVROFog.h"
#include "game/sky/weather/GPURainEmitter.h"

#include <algorithm>
#include <cmath>

namespace game {

namespace {

const PropertyId Zenith("Zenith"), Night("Night"), RainDarkening("RainDarkening"), Air("Air"),
    StarIntensity("StarIntensity");
const KeywordId NightSky("NIGHT_SKY"), Space("SPACE");

float PartOf(Vec2 range, float value) { return engine::InverseLerp(range.x, range.y, value); }

/// Where the sun's light goes at an hour: it rises at 6 and is highest at 12.
Quat SunRotation(float hour, float latitude, float longitude) {
    // Fifteen degrees an hour: hour 6 gives a pitch of 0, level with the horizon, and hour 12
    // gives 90, straight down before the latitude tilts it.
    return FromEuler(0, longitude, latitude) * FromEuler(hour * 15 - 90, 180, 0);
}

}  // namespace

void TavroSkyControl::SetStaticPreset(std::shared_ptr<TavroSkyStaticPreset> preset) {
    if (Instance()) Instance()->_SetStaticPreset(std::move(preset));
}

void TavroSkyControl::SetTimeOfDay(float hour) {
    if (Instance()) Instance()->_SetTimeOfDay(hour);
}

void TavroSkyControl::_SetTimeOfDay(float hour) {
    // A static preset would win over the timeline in AdvanceTime, so it has to go for the new hour
    // to show.
    staticPreset = nullptr;
    // 25 becomes 1, and -1 becomes 23.
    timeline = Repeat(hour, 24);
}

void TavroSkyControl::OnEnabled() {
    // A light set by content is kept; otherwise the one on the turned transform is taken.
    if (!directionalLight && lightTransform) directionalLight = lightTransform->Get<Light>();
    if (!skyMaterial) return;
    static const PropertyId sunPicture("SunPicture"), moonPicture("MoonPicture"), stars("Stars");
    if (sunTexture) skyMaterial->Set(sunPicture, sunTexture);
    if (moonTexture) skyMaterial->Set(moonPicture, moonTexture);
    if (starfieldTexture) skyMaterial->Set(stars, starfieldTexture);
    Environment::Current.Sky = skyMaterial;
}

void TavroSkyControl::OnStarted() {
    if (RainEmitter) _baseRainParticleCount = RainEmitter->particleCount;
    // UpdateSkyLighting calls SetLights only on a change, so the city must start in the state that
    // the flag holds.
    if (CityLights::Instance()) CityLights::Instance()->SetLights(_cityLightsOn);
    GPURendererManager::SET_CULL(false);  // the last game may have ended in space
}

void TavroSkyControl::OnDestroyed() {
    // The cull is a global switch and would outlast this object.
    if (_inSpace) GPURendererManager::SET_CULL(false);
}

void TavroSkyControl::OnFrame() {
    if (!preset || !skyMaterial) return;
    _camera = Camera::Main();
    FollowStaticPreset();  // first: its rain and its night belong to the first picture
    // Sets the hour and the night's weight that all following steps read. The sun must be turned
    // before the sky material takes its direction, and the space blend comes last because it
    // scales the flare that UpdateSkyLighting has set.
    AdvanceTime();
    TurnSunAndMoon();
    UpdateSkyLighting();
    UpdateSkyMaterial();
    UpdateRain();
    UpdateSpaceBlend();
}

/// A film has cut to another hour, or from space into the streets: not one picture may show the old sky.
void TavroSkyControl::OnLateFrame() {
    constexpr float Cut = 300;  // metres that nobody flies in a frame
    if (!preset || !skyMaterial || !_camera) return;
    const float height = _camera->Object()->Position().y;
    // Compared with the height that UpdateSpaceBlend last stored, so a jump is noticed once and
    // not again.
    const bool hasJumped = std::abs(height - _skyHeight) > Cut;
    if (!hasJumped && staticPreset == *_appliedStaticPreset) return;
    // Needed ahead of OnFrame, whose lighting step reads the space share before OnFrame reaches
    // its own blend.
    UpdateSpaceBlend();
    OnFrame();
}

void TavroSkyControl::AdvanceTime() {
    constexpr float DaysToHoursPerSecond = 24 / 60.f;
    // dayCycle is the length of a day in minutes: at 10 and speed 1 the clock gains 0.04 hours a
    // second, 24 hours in 600 seconds. Zero stops the clock.
    if (automatic && dayCycle > 0) timeline += DaysToHoursPerSecond / dayCycle * Time::Delta() * speed;
    // Keeps the remainder, so 24.1 becomes 0.1. One subtraction is enough while a single step
    // stays below a day.
    if (timeline >= 24) timeline -= 24;
    // The timeline runs on beneath a static preset, and its hour counts again once the preset is
    // cleared.
    const float hour = staticPreset ? staticPreset->Hour : timeline;
    _timeByCurve = preset->dayLengthCurve.At(hour);
    _skyHour = setTimeByCurve ? _timeByCurve : hour;
    _nightWeight = preset->nightIntensityCurve.At(_skyHour);
}

void TavroSkyControl::TurnSunAndMoon() {
    // The offset moves only the sun and moon; the curves read the hour without it.
    const Quat sun = SunRotation(utc + _skyHour, latitude, longitude);
    _sunDirection = sun * Forward;
    _moonDirection = -_sunDirection;
    if (sunTransform) sunTransform->SetLocalRotation(sun);
    // The sun's own up direction fixes the roll, so the moon's disk turns evenly with the sky.
    if (moonTransform) moonTransform->SetLocalRotation(LookRotation(_moonDirection, sun * Up));
    // The direction is the one light travels in, so pointing down means that the sun is above the
    // horizon. One light serves both, and changes to the moon when the sun has set.
    _isDaytime = _sunDirection.y <= 0;
    if (lightTransform) lightTransform->SetLocalRotation(LookRotation(_isDaytime ? _sunDirection : _moonDirection));
}

void TavroSkyControl::UpdateSkyLighting() {
    constexpr float RainDimsSun = 0.3f, RainGreysAmbient = 0.5f, RainGreysFog = 0.8f;
    const float day = TimelineNormalized(), space = SpaceLightingBlendValue;
    const bool isFixed = staticPreset && staticPreset->OverrideLighting;

    if (directionalLight) {
        // Full rain takes 0.3 off: a curve value of 1 leaves 0.7, and one of 0.2 stops at 0.
        const float sun = std::max(0.f, preset->lightIntensityCurve.At(_skyHour) - RainDimsSun * RainWeight);
        constexpr float Least = 1e-4f;  // one that is out would also switch off the shadows in every program
        directionalLight->Intensity =
            std::max(Least, (isFixed ? staticPreset->SunIntensity : _lightningIntensity + sun) * (1 - space));
        constexpr Color Lightning{0.82f, 0.9f, 1};
        // The tint follows lightning's share of the whole: a flash as strong as the sun gives
        // about half. Least keeps the division valid when both are 0.
        directionalLight->Color = isFixed ? staticPreset->SunColor
                                          : Lerp(preset->lightGradientColor.At(day), Lightning,
                                                 _lightningIntensity / (_lightningIntensity + sun + Least));
    }
    // Rain greys the gradient's light by up to half, then space fades the result to its own
    // colour. A fixed ambient colour bypasses gradient, rain and ambientIntensity, but not space.
    const auto ambient = [&](const Gradient& gradient, float spaceShare) {
        constexpr Color Grey{0.2f, 0.2f, 0.2f};
        const Color light = Lerp(gradient.At(day), Grey * GreyShare(), RainGreysAmbient * RainWeight);
        return Lerp(isFixed ? staticPreset->AmbientColor : light * ambientIntensity, SpaceAmbienceColor * spaceShare,
                    space);
    };
    Environment& air = Environment::Current;
    air.Ambient = Environment::AmbientKind::ThreeColors;
    air.AmbientSky = ambient(preset->ambientSkyGradientColor, 1);
    air.AmbientEquator = ambient(preset->ambientEquatorGradientColor, 0.7f);
    air.AmbientGround = ambient(preset->ambientGroundGradientColor, 0.5f);

    if (fog && fog->preset) {
        // A reference into the preset itself, so the colours written here stay in it until the
        // next frame overwrites them.
        FOGPreset& base = fog->preset->data;
        base.fogColorStart =
            Lerp(preset->fogGradientColor.At(day), RainFogColor * GreyShare(), RainGreysFog * RainWeight);
        if (fog->spacePreset)
            fog->spacePreset->data.fogColorStart = fog->spacePreset->data.fogColorEnd = SpaceFogColor * GreyShare();
        fog->SetOverrideFogDistance(RainFogDistance.x, RainFogDistance.y, RainWeight);
    }
    // Assigned afresh each time, which lets UpdateSpaceBlend multiply it without the factor piling
    // up over frames.
    if (sunFlare) sunFlare->Brightness = (1 - _nightWeight) * (1 - RainFlareFade * Clamp01(RainWeight));
    // Acts only when the night's weight crosses one half. While no CityLights exists the flag
    // stays as it is, so the switch is made up for once there is one.
    if (cityLights && CityLights::Instance() && (_nightWeight > 0.5f) != _cityLightsOn) {
        _cityLightsOn = !_cityLightsOn;
        CityLights::Instance()->SetLights(_cityLightsOn);
    }
}

void TavroSkyControl::UpdateSkyMaterial() {
    const float day = TimelineNormalized();
    // Filled by position: the order must match the fields of Atmosphere.
    const Atmosphere air{preset->rayleighCurve.At(_skyHour),   preset->krCurve.At(_skyHour),
                         preset->mieCurve.At(_skyHour),        preset->kmCurve.At(_skyHour),
                         preset->scatteringCurve.At(_skyHour), preset->sunIntensityCurve.At(_skyHour),
                         preset->exposureCurve.At(_skyHour)};

    // What walls, water and wet streets mirror as well.
    constexpr float RainDarkens = 0.75f;
    const float rain = RainDarkens * RainWeight;
    ShaderValues& globals = Shader::Globals();
    const Color zenith = preset->rayleighGradientColor.At(day) * Color::From(Vec4(air.Zenith(), 1));
    // At full rain the colour is three quarters of the way to a grey dimmed to 0.625.
    globals.Set(Zenith, Lerp(zenith, RainFogColor * (GreyShare() * (1 - RainDarkens / 2)), rain));
    globals.Set(Night, _nightWeight);
    globals.Set(RainDarkening, rain);
    static const PropertyId lampLight("LampLight"), windowLight("WindowLight"), litWindows("LitWindows");
    const Color windows = preset->windowGradientColor.At(day);
    globals.Set(lampLight, preset->lampGradientColor.At(day));
    globals.Set(windowLight, windows);
    // The alpha of the window gradient is no opacity but a number of its own for the shaders.
    globals.Set(litWindows, windows.a);
    if (fog && fog->preset) {
        FOGPreset& base = fog->preset->data;
        base.enableDirectionalFog = true;
        // The glow around the sun is gone once the rain's weight reaches 1.
        base.directionalColor =
            preset->mieGradientColor.At(day) * Color::From(Vec4(air.Glow(), 1)) * (1 - Clamp01(RainWeight));
    }

    static const PropertyId toSun("ToSun"), toMoon("ToMoon"), sunSize("SunSize"), moonDisk("MoonDisk"),
        moonGlow("MoonGlow"), moonGlowRange("MoonGlowRange"), moonFrame("MoonFrame"), starFrame("StarFrame");
    // The stored directions lead away from the disks, in this object's space. The shader gets them
    // in world space and reversed, towards the disks.
    skyMaterial->Set(toSun, -Object()->DirectionToWorld(_sunDirection));
    skyMaterial->Set(toMoon, -Object()->DirectionToWorld(_moonDirection));
    // Runs backwards: a size of 0 sends 5 and a size of 1 sends 1. The moon's glow range below
    // does the same, from 150 to 5.
    skyMaterial->Set(sunSize, 5 - 4 * Clamp01(sunDiskSize));
    skyMaterial->Set(moonDisk, preset->moonDiskGradientColor.At(day));
    skyMaterial->Set(moonGlow, preset->moonBrightGradientColor.At(day));
    skyMaterial->Set(moonGlowRange, 150 - 145 * Clamp01(preset->moonBrightRangeCurve.At(_skyHour)));
    // The inverse takes the shader from world space into the moon's frame. The stars get the
    // sun's, so they turn with the hour.
    if (moonTransform) skyMaterial->Set(moonFrame, glm::inverse(moonTransform->ToWorldMatrix()));
    if (sunTransform) skyMaterial->Set(starFrame, glm::inverse(sunTransform->ToWorldMatrix()));
    UpdateCloudColors();
}

void TavroSkyControl::UpdateCloudColors() {
    constexpr float RainGreysClouds = 0.8f, ShadeOfRain = 0.75f;
    // Fixed cloud colours are taken as they are, without the rain's grey.
    if (staticPreset && staticPreset->OverrideCloudColor) {
        _cloudLightColor = staticPreset->CloudLightColor;
        _cloudDarkColor = staticPreset->CloudDarkColor;
        return;
    }
    const float day = TimelineNormalized(), rain = RainGreysClouds * RainWeight;
    const Color grey = RainFogColor * GreyShare();
    _cloudLightColor = Lerp(preset->cloudLightGradientColor.At(day), grey, rain);
    _cloudDarkColor = Lerp(preset->cloudDarkGradientColor.At(day), grey * ShadeOfRain, rain);
}

float TavroSkyControl::GreyShare() const {
    constexpr float AtNight = 0.06f;
    // Rain and fog greys would shine at night if they kept their daytime brightness. Half a night
    // gives 0.53.
    return Lerp(1, AtNight, _nightWeight);
}

void TavroSkyControl::FollowStaticPreset() {
    // Runs only when the preset changes, so rain started by other means in between isn't reset
    // every frame.
    if (staticPreset == *_appliedStaticPreset) return;
    _appliedStaticPreset = staticPreset;
    if (fog && fog->preset)
        fog->overridePreset = staticPreset && staticPreset->OverrideFog ? staticPreset->FogPreset : nullptr;
    // Leaving a static preset comes through here as well, and ends its rain at once, without a
    // fade.
    Rain = staticPreset && staticPreset->Rain;
    RainWeight = Rain ? 1 : 0;
    _rainCycleRaining = _rainCycleActive = false;  // a shower that it ends must not end its own rain
    _manualLightningOnly = Rain && staticPreset->ManualLightining;
    if (RainEmitter) RainEmitter->SetOverrideWindVelocity(Rain ? staticPreset->RainVelocity : Vec3(0));
}

// ---- the way into space ----

void TavroSkyControl::UpdateSpaceBlend() {
    if (!_camera) return;
    // Remembered for OnLateFrame, which measures jumps from it.
    const float height = _skyHeight = _camera->Object()->Position().y;
    if (fog) fog->spaceWeight = PartOf(SpaceFogBlend, height);
    SpaceLightingBlendValue = PartOf(SpaceLightingBlend, height);

    static const PropertyId moonSize("MoonSize"), earthSize("EarthSize");
    const float earth = PartOf(EarthSizeBlend, height);
    // Counts only a moon well up: at 30 degrees above the horizon the product is 0.5 and the
    // result 0, at 0.75 it is 0.5, and overhead it is 1.
    const float moonAbove = Clamp01(glm::dot(Object()->DirectionToWorld(_moonDirection), -Up) - 0.5f) * 2;
    const float atmosphere = 1 - PartOf(SpaceAtmosphereBlend, height);
    Shader::Globals().Set(Air, atmosphere);
    skyMaterial->Set(moonSize, Lerp(moonDiskSize.x, moonDiskSize.y, earth * moonAbove));
    skyMaterial->Set(earthSize, 2 * EartSizeCurve.At(earth));
    // Stars come out by day too as the air thins: with 0.2 of the atmosphere left they have at
    // least 0.8.
    const float stars = std::max(preset->starfieldIntensityCurve.At(_skyHour), 1 - atmosphere);
    skyMaterial->Set(StarIntensity, stars);
    skyMaterial->SetKeyword(NightSky, stars > 0);
    skyMaterial->SetKeyword(Space, atmosphere < 1);
    if (sunFlare) sunFlare->Brightness *= 1 - PartOf(SpaceFlareBlend, height);

    constexpr float Margin = 50;  // metres, so that nobody flickers between the two
    // With a zone of 1000 the switch to space comes above 1050 and the way back below 950.
    if (_inSpace ? height < SpaceCullZone - Margin : height > SpaceCullZone + Margin) SwitchSpace(!_inSpace);
}

void TavroSkyControl::SwitchSpace(bool inSpace) {
    _inSpace = inSpace;
    if (WorldManager::Instance()) WorldManager::Instance()->SetCullCity(inSpace);
    GPURendererManager::SET_CULL(inSpace);
    // Comes last, so that listeners find the city and the renderers already switched.
    OnSpaceStateChanged(inSpace);
}

}  // namespace game
