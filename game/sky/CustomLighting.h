#pragma once
#include "engine/core/Random.h"
#include "engine/render/Material.h"
#include "engine/scene/Resources.h"
#include "game/Game.h"

namespace game {

/// The light of a scene whose hour never changes. `CityLighting` applies sky, ambient light, sun, flare and lights; the
/// rest is there for content.
class CustomLighting : public DataAsset {
public:
    std::shared_ptr<Material> Skybox;
    Color AmbientColor, SunColor;
    Vec3 SunRotation{0};  ///< Degrees.
    float SunIntensity = 0.8f;
    std::shared_ptr<Material> Flare;  ///< None: the sun has no flare.
    Vec3 FlareOffset{0};              ///< Degrees off the sun.
    Color FlareColor;
    float FlareBrightness = 0;
    Color FogColor;
    Int2 FogDistance{-100, 1300};
    float HeightFogIntensity = 0.8f, HeightFogOpacity = 0.6f;
    Int2 HightFogDistance{60, 150};
    Color DirectionalFogColor;
    Vec3 DirectionalFogDir{0};
    float DirectionalFallOff = 1;
    float NightWindowEmission = 0;
    bool Puddles = false;
    float _PuddleStrength = 0, _PuddleSize = 0;
    bool Snow = false, Rain = false, Lights = false;
    Color TreeColor, TreeColorVariation;
    std::shared_ptr<const Texture> Sprite_Sky, Sprite_Buildings, Sprite_Icon;
    int ExtraEffects_Index = -1;
    Int2 Temperature{0};  ///< Degrees; the second one is never reached.

    int GetTemeprature() const { return Random::Range(Temperature.x, Temperature.y); }
};

}  // namespace game
