/*
 * Works out one fog for the camera's position and writes it to the environment and the shaders.
 * Late in the frame it starts from a copy of the preset, or of the override preset, then blends in
 * the zones and at last space. Zones enter and leave a static list shared by all objects of this
 * class, and the computation sorts that list in place.
 */
#include "game/sky/fog/TAVROFog.h"

#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "game/sky/fog/TAVROFogZone.h"

#include <algorithm>

namespace game {

void TAVROFog::RegisterZone(const Ref<TAVROFogZone>& zone) {
    // A zone listed twice would be blended in twice and come out too strong.
    if (std::ranges::find(activeZones, zone) == activeZones.end()) activeZones.push_back(zone);
}

void TAVROFog::UnregisterZone(const Ref<TAVROFogZone>& zone) { std::erase(activeZones, zone); }

void TAVROFog::OnLateFrame() {
    if (!mainCamera) mainCamera = Camera::Main();
    if (preset && mainCamera) Apply(ComputeEffectivePreset(mainCamera->Object()->Position()));
}

FOGPreset TAVROFog::ComputeEffectivePreset(Vec3 cameraPosition) const {
    FOGPreset fog = overridePreset ? overridePreset->data : preset->data;
    if (!overridePreset) {
        // With a start of 100, an override of 20 and a blend of 0.5, fog begins at 60. `fog` is a
        // copy, so the preset itself keeps its distances.
        fog.fogDistanceStart = Lerp(fog.fogDistanceStart, _overrideFogDistance.x, _overrideFogDistance.z);
        fog.fogDistanceEnd = Lerp(fog.fogDistanceEnd, _overrideFogDistance.y, _overrideFogDistance.z);
    }

    // The strongest zone comes last, over the others.
    std::ranges::stable_sort(activeZones, {},
                             [&](const Ref<TAVROFogZone>& zone) { return zone ? zone->GetWeight(cameraPosition) : 0; });
    // Each blend covers what came before it: a last zone of weight 1 leaves nothing of the others.
    // Empty references were sorted with weight 0 and are passed over here.
    for (const Ref<TAVROFogZone>& zone : activeZones)
        if (zone && zone->preset) fog = TavroFogPreset::Lerp(fog, zone->preset->data, zone->GetWeight(cameraPosition));

    // Space comes last, so at weight 1 it replaces even the zones and an override preset.
    return spacePreset && spaceWeight > 0 ? TavroFogPreset::Lerp(fog, spacePreset->data, spaceWeight) : fog;
}

void TAVROFog::Apply(const FOGPreset& fog) const {
    Fog& air = Environment::Current.Fog;
    air.On = globalFogIntensity > 0;
    air.ColorStart = fog.fogColorStart;
    air.ColorEnd = fog.fogColorEnd;
    air.ColorDuo = fog.fogColorDuo;
    air.DistanceStart = fog.fogDistanceStart;
    air.DistanceEnd = fog.fogDistanceEnd;
    air.DistanceFalloff = fog.fogDistanceFalloff * globalFogIntensity;
    // The light shines along its forward axis, so the negative points towards it.
    air.Direction = mainDirectional ? -mainDirectional->Object()->Forward() : Up;
    air.DirectionalColor = fog.directionalColor;
    air.DirectionalIntensity = fog.enableDirectionalFog ? fog.directionalIntensity : 0;
    air.DirectionalFalloff = fog.directionalFalloff;
    air.HeightStart = fog.fogHeightStart;
    air.HeightEnd = fog.fogHeightEnd;
    air.HeightFalloff = fog.fogHeightFalloff;
    air.HeightFadeOffset = fog.fogHeightFadeOffset;
    air.LayersMode = fog.fogLayersMode;

    static const KeywordId skyFog("SKY_FOG");
    static const PropertyId shape("SkyFog"), weight("SkyFogWeight");
    // The keyword is set before the early return, so that a preset without sky fog also switches
    // it off. It needs `air.On` from above.
    Shader::SetKeyword(skyFog, fog.enableSkyboxFog && air.On);
    if (!fog.enableSkyboxFog) return;
    Shader::Globals().Set(shape,
                          Vec4(fog.skyboxFogOffset, fog.skyboxFogHeight, fog.skyboxFogFalloff, fog.skyboxFogBottom));
    Shader::Globals().Set(weight, Vec2(fog.SkyFogWeight() * fog.skyboxFogIntensity, fog.skyboxFogFill));
}

}  // namespace game
