#pragma once
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/render/LensFlare.h"
#include "engine/render/Light.h"
#include "engine/scene/OnlyOne.h"
#include "engine/scene/SceneObject.h"
#include "game/sky/TavroSkyPreset.h"
#include "game/sky/TavroSkyStaticPreset.h"

namespace engine {
class Camera;
}

namespace game {

class CityLights;
class GPURainEmitter;
class TAVROFog;

/// The sky of the game: the hour, sun and moon, light and air, rain and lightning, and the way up into space.
/// It does nothing without `preset` and `skyMaterial`, and there is no rain without `RainEmitter`.
class TavroSkyControl : public Component, public OnlyOne<TavroSkyControl> {
public:
    // ---- the hour ----

    std::shared_ptr<TavroSkyPreset> preset;
    std::shared_ptr<TavroSkyStaticPreset> staticPreset;  ///< While there is one, the sky stands still.
    bool automatic = true;                               ///< The hour goes on by itself, and it rains now and then.
    float speed = 5;
    float timeline = 6;                 ///< The hour, 0..24.
    float latitude = 0, longitude = 0;  ///< Degrees; they say where the sun rises and how high it comes.
    float utc = 0;                      ///< Hours by which the sun is early.
    float dayCycle = 30;                ///< Minutes of a day at speed 1; 0: the hour stands still.
    bool setTimeByCurve = false;        ///< The preset makes some hours longer than others.

    // ---- what the scene has ----

    Ref<Transform> sunTransform, moonTransform;  ///< They shine along their z axis.
    Ref<Transform> lightTransform;               ///< Follows the one that is up.
    Ref<Light> directionalLight;                 ///< None: the one on `lightTransform`.
    Ref<LensFlare> sunFlare;
    std::shared_ptr<Material> skyMaterial;
    Ref<CityLights> cityLights;
    Ref<TAVROFog> fog;

    // ---- sun, moon and stars ----

    std::shared_ptr<const Texture> sunTexture, moonTexture;  ///< White discs if there is none.
    std::shared_ptr<const Texture> starfieldTexture;         ///< A cube.
    float sunDiskSize = 0.5f;                                ///< 0..1.
    Vec2 moonDiskSize{0.5f, 1};                              ///< The same, from the ground and from space.
    float ambientIntensity = 1;

    // ---- the way into space; each range of heights in metres, the lower first ----

    Vec2 SpaceAtmosphereBlend{0};       ///< The air thins out.
    Vec2 SpaceFogBlend{0};              ///< The fog of space comes.
    Vec2 SpaceLightingBlend{0};         ///< Its light comes.
    float SpaceLightingBlendValue = 0;  ///< How much of that there is.
    Color SpaceAmbienceColor;
    Color SpaceFogColor;      ///< By day.
    Vec2 SpaceFlareBlend{0};  ///< The sun's flare goes.
    Vec2 EarthSizeBlend{0};
    Curve EartSizeCurve;      ///< How small the earth is along that range, 0..1.
    float SpaceCullZone = 0;  ///< The city is hidden above.

    // ---- rain ----

    bool Rain = false;     ///< It shall rain.
    float RainWeight = 0;  ///< How much it does, 0..1.
    Ref<GPURainEmitter> RainEmitter;
    Curve RainParticleMultiplier;                   ///< Share of its drops by that weight.
    Vec2 RainFogDistance{0};                        ///< Where fog begins and ends.
    Color RainFogColor;                             ///< By day.
    float RainFlareFade = 1;                        ///< How much of the sun's flare rain takes away.
    Vec2 LightiningCooldown{10, 30};                ///< Shortest and longest time between two lightnings, in seconds.
    bool RandomRainControl = false;                 ///< It rains now and then while the hour goes on in free mode:
    Vec2 RandomRainInterval{300, 600};              ///< seconds without,
    Vec2 RandomRainDuration{120, 180};              ///< and with rain.
    float CloudHeightForRain = 200;                 ///< Metres; no rain above,
    float RainAmbienceFadeBand = 100;               ///< and less within so many below.
    std::shared_ptr<const Texture> miscMapTexture;  ///< Where puddles lie. None: as the loaded textures say.
    float PuddleStrength = 0.7f;
    float PuddleFresnel = 0.2f;  ///< What a puddle mirrors straight from above.
    float PuddleScale = 0.01f;   ///< Pictures of them per metre.

    // ---- for everybody ----

    static bool InSpace() { return Instance() && Instance()->_inSpace; }  ///< The camera has left the air.
    static inline Event<bool> OnSpaceStateChanged;
    static void SetStaticPreset(std::shared_ptr<TavroSkyStaticPreset> preset);  ///< None: the hour counts again.
    static void SetTimeOfDay(float hour);                                       ///< Ends a static preset.
    void _SetStaticPreset(std::shared_ptr<TavroSkyStaticPreset> preset) { staticPreset = std::move(preset); }
    void _SetTimeOfDay(float hour);
    void TriggerLightining();  ///< Up to three flashes; none above the clouds and indoors.
    Event<bool> OnLightining;  ///< A flash begins, or ends.

    bool IsDaytime() const { return _isDaytime; }               ///< The sun is up.
    float TimeByCurve() const { return _timeByCurve; }          ///< The hour as the preset bends it.
    float TimelineNormalized() const { return _skyHour / 24; }  ///< How much of the shown day is over.
    Color CLOUD_LIGHT_COLOR() const { return _cloudLightColor; }
    Color CLOUD_DARK_COLOR() const { return _cloudDarkColor; }
    bool IsAboveCloudHeight() const;

private:
    void OnEnabled() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroyed() override;

    void AdvanceTime();
    void TurnSunAndMoon();
    void UpdateSkyLighting();
    void UpdateSkyMaterial();
    void UpdateCloudColors();
    void UpdateRain();
    void UpdateAutomaticLightning();
    void RandomRainCycle();
    float RainHeightFade() const;
    void UpdateSpaceBlend();
    void SwitchSpace(bool inSpace);
    void FollowStaticPreset();
    float GreyShare() const;  ///< How bright greys are at this hour.
    Routine Lightning();

    Fresh<std::shared_ptr<TavroSkyStaticPreset>> _appliedStaticPreset;
    Ref<Camera> _camera;
    float _skyHeight = 0;  // of the camera, for which the sky is made
    bool _isDaytime = true;
    float _timeByCurve = 6, _skyHour = 6;
    Vec3 _sunDirection{0, -1, 0}, _moonDirection{0, 1, 0};  // in this object; the way that their light goes
    Color _cloudLightColor, _cloudDarkColor;
    float _nightWeight = 0;
    bool _cityLightsOn = false;
    bool _inSpace = false;

    int _baseRainParticleCount = 0;
    float _rainCycleTimer = 0;
    bool _rainCycleRaining = false, _rainCycleActive = false;
    bool _manualLightningOnly = false;
    float _lightningIntensity = 0, _lightningTimer = 0;
    RoutineHandle _lightning;
};

}  // namespace game
