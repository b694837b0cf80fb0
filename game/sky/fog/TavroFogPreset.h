#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Resources.h"
#include "game/Game.h"

namespace game {

/// One kind of fog. Distances and heights in metres, colours as amounts of light.
struct FOGPreset {
    Color fogColorStart, fogColorEnd;  ///< Of thin and of thick fog.
    float fogDistanceStart = 0, fogDistanceEnd = 16667;
    float fogDistanceFalloff = 3;  ///< How early most of it is reached.
    float fogColorDuo = 0;         ///< How much of the second colour there is, 0..1.

    bool enableDirectionalFog = false;  ///< It shines towards the sun.
    Color directionalColor;
    float directionalIntensity = 1, directionalFalloff = 8;

    float fogHeightStart = 0, fogHeightEnd = 900;  ///< Between them it thins out.
    float fogHeightFalloff = 3;
    float fogHeightFadeOffset = 0;
    float fogLayersMode = 0;  ///< 0: height thins the distance fog. 1: a layer of its own lies below.

    bool enableSkyboxFog = false;  ///< It veils the sky, from the horizon upward. The following are shares of the sky:
    float skyboxFogOffset = 0;     ///< how far it is moved up,
    float skyboxFogHeight = 0.3f;  ///< how high it reaches,
    float skyboxFogFalloff = 1;    ///< how early it thins out,
    float skyboxFogBottom = 0;     ///< how far up it is whole.
    float skyboxFogFill = 0;       ///< How much of it lies over the whole sky.
    float skyboxFogIntensity = 1;
    float skyboxFogBlendWeight = 0;  ///< 0 counts as 1 while it is enabled.

    float SkyFogWeight() const;
};

/// A fog that sky and zones can ask for.
class TavroFogPreset : public DataAsset {
public:
    FOGPreset data;

    /// Switches change in the middle; fog over the sky comes and goes softly.
    static FOGPreset Lerp(const FOGPreset& a, const FOGPreset& b, float t);
};

}  // namespace game
