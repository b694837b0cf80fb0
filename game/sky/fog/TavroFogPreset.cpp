/*
 * Mixes two fogs into one that can be used like either of them. Lerp starts from a copy of the
 * nearer fog, then writes mixed colours and numbers over it. Fog over the sky goes through
 * SkyFogWeight, which turns switch and weight into one number, so that a fog without it counts as
 * 0.
 */
#include "game/sky/fog/TavroFogPreset.h"

namespace game {

constexpr float LeastSkyFog = 0.001f;

float FOGPreset::SkyFogWeight() const {
    if (!enableSkyboxFog) return 0;
    return skyboxFogBlendWeight > 0 ? skyboxFogBlendWeight : 1;
}

FOGPreset TavroFogPreset::Lerp(const FOGPreset& a, const FOGPreset& b, float t) {
    t = Clamp01(t);
    // At exactly 0.5 this is still a. Whatever is not overwritten below, such as
    // enableDirectionalFog, jumps here.
    FOGPreset fog = t > 0.5f ? b : a;
    fog.fogColorStart = engine::Lerp(a.fogColorStart, b.fogColorStart, t);
    fog.fogColorEnd = engine::Lerp(a.fogColorEnd, b.fogColorEnd, t);
    fog.directionalColor = engine::Lerp(a.directionalColor, b.directionalColor, t);
    const auto blend = [&](std::initializer_list<float FOGPreset::*> fields) {
        for (float FOGPreset::*field : fields) fog.*field = engine::Lerp(a.*field, b.*field, t);
    };
    blend({&FOGPreset::fogDistanceStart, &FOGPreset::fogDistanceEnd, &FOGPreset::fogDistanceFalloff,
           &FOGPreset::fogColorDuo, &FOGPreset::directionalIntensity, &FOGPreset::directionalFalloff,
           &FOGPreset::fogHeightStart, &FOGPreset::fogHeightEnd, &FOGPreset::fogHeightFalloff,
           &FOGPreset::fogHeightFadeOffset, &FOGPreset::fogLayersMode, &FOGPreset::skyboxFogFill});

    // Where only one of them veils the sky, its veil comes or goes without changing its shape.
    const auto shape = {&FOGPreset::skyboxFogOffset, &FOGPreset::skyboxFogHeight, &FOGPreset::skyboxFogFalloff,
                        &FOGPreset::skyboxFogBottom, &FOGPreset::skyboxFogIntensity};
    if (a.enableSkyboxFog == b.enableSkyboxFog)
        blend(shape);
    else
        for (float FOGPreset::*field : shape) fog.*field = (a.enableSkyboxFog ? a : b).*field;
    fog.skyboxFogBlendWeight = engine::Lerp(a.SkyFogWeight(), b.SkyFogWeight(), t);
    // Worked out anew, since the copied switch may be wrong: with a off, b on at weight 1 and t =
    // 0.25, the weight is 0.25 although a was copied. A weight of 0 must also switch it off, or
    // SkyFogWeight would read it as 1.
    fog.enableSkyboxFog = fog.skyboxFogBlendWeight > LeastSkyFog;
    return fog;
}

}  // namespace game
