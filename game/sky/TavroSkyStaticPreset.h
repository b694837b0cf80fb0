#pragma once
#include "engine/core/Maths.h"
#include "game/sky/fog/TavroFogPreset.h"

namespace game {

/// A sky that stands still, for sequences and places that need a look of their own.
class TavroSkyStaticPreset : public DataAsset {
public:
    float Hour = 0;
    float CloudCoverageMultiplier = 1;
    bool OverrideCloudColor = false;
    Color CloudLightColor, CloudDarkColor;
    bool OverrideLighting = false;
    Color AmbientColor, SunColor;
    float SunIntensity = 1;
    bool Rain = false;
    bool ManualLightining = false;  ///< While it rains, lightning comes only when somebody calls for it.
    Vec3 RainVelocity{0, -15, 0};   ///< Metres per second.
    bool OverrideFog = false;
    std::shared_ptr<TavroFogPreset> FogPreset;
};

}  // namespace game
